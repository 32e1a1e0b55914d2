// Formats the number of lost soldiers.
#pragma once
#include <string>

std::string LossText(double count);  // 1001 becomes "1.0K"
