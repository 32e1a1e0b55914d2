// What a building gives now and with its next level, line by line: the language's words with the numbers of
// the tables.
#pragma once
#include <string>

#include "rules/city/citythings.h"

enum class BuildingInfo { Upgrade, Max, Zero };  // below its highest level, at it, not built yet
BuildingInfo InfoOf(const BuildingState& building);
std::string BuildingInfoTitle(BuildingInfo kind);
// Lines count from 1; "" where the building has nothing more to say.
std::string BuildingInfoLine(const BuildingState& building, int line);
std::string BuildingInfoLine(const BuildingState& building, int line, BuildingInfo kind);

// Buildings that appear when this one reaches the level.
std::vector<script::Table> OpenedBy(int64_t building, int64_t level);
