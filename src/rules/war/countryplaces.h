// Which country of a season a lord may choose: no one takes in more than its share.
#pragma once
#include <cstdint>

bool IsCountryDead(int64_t country);
bool HasPlace(int64_t country);
int64_t EmptiestCountry();  // of those that take lords in; 0: none does
