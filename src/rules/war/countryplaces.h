// Which countries a lord can choose for a season. A country that has more than its share of the lords is
// closed.
#pragma once
#include <cstdint>

bool IsCountryDead(int64_t country);
bool IsCountryOpen(int64_t country);
int64_t EmptiestCountry();  // only among countries that can be chosen; 0 if none
