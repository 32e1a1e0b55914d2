// The posts that members of an alliance can hold in its cities, and the income from them.
#pragma once
#include <string>

#include "config/names/alliance.h"
#include "script/value.h"

script::Table WorksOfCityLevel(int64_t cityLevel);  // list of {name, income}; null for some levels
config::citypost WorkOfCityLevel(int64_t cityLevel, int64_t work);
