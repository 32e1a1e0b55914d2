#pragma once
#include <string>

#include "config/names/warmap.h"

// A line of text about the effects of a building in a large war city, at `level` and (in green) at the next
// level. Returns "" after the last line.
std::string GetUpgradeInfo(const config::warbuilding& building, int64_t level, int line);
