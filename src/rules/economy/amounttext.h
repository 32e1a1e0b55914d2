// Formats amounts for players.
#pragma once
#include <string>

std::string ShortAmountText(double value);    // 9999, 10.0K, 1.23M, 12.3B; rounded down
std::string SoldierAmountText(double value);  // 1000, 1.0K, 1.5M; rounded, for troop cards
std::string GroupedAmountText(double value);  // 1,234,567
