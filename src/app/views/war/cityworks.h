// What the members of an alliance do in its cities, and earn there.
#pragma once
#include <string>

#include "script/value.h"

script::Table CityWorks(int64_t cityLevel);  // a list of {name, income}; none for some levels
script::Table CityWork(int64_t cityLevel, int64_t work);
