#pragma once
#include <string>

#include "script/value.h"

// What a building of a large war city gives at that level, and at the next one in green; "" behind the last
// line.
std::string GetUpgradeInfo(const script::Table& building, int64_t level, int line);
