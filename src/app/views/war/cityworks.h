// The posts that members of an alliance can hold in its cities, and the income from them.
#pragma once
#include <cstdint>

#include "config/names/alliance.h"

config::citypost WorkOfCityLevel(int64_t cityLevel, int64_t work);  // null without a post
