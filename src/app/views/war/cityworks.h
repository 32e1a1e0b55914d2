// The work of an alliance's members in its cities, and their income from it.
#pragma once
#include <string>

#include "script/value.h"

script::Table CityWorks(int64_t cityLevel);  // list of {name, income}; null for some levels
script::Table CityWork(int64_t cityLevel, int64_t work);
