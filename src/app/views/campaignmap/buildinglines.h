#pragma once
#include <string>

#include "script/value.h"

// A line of text about the effects of a building in a large war city, at `level` and (in green) at the next
// level. Returns "" after the last line.
std::string GetUpgradeInfo(const script::Table& building, int64_t level, int line);
