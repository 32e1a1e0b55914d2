// Text lines about a building's effects at its current and its next level. The wording comes from the
// language files, the numbers from the data tables.
#pragma once
#include <string>

#include "rules/city/citythings.h"

// The building is below its highest level, at its highest level, or not built yet.
enum class BuildingInfo { Upgrade, Max, Zero };
BuildingInfo InfoKindOf(const BuildingState& building);
std::string BuildingInfoTitle(BuildingInfo kind);
// `line` starts at 1. Returns "" if the building has no such line.
std::string BuildingInfoLine(const BuildingState& building, int line);
std::string BuildingInfoLine(const BuildingState& building, int line, BuildingInfo kind);

// Buildings that appear when this one reaches the level.
std::vector<config::building> BuildingsOpenedBy(int64_t building, int64_t level);
