// Pictures of maps and of their buildings, for panels.
#pragma once
#include <string>
#include <vector>

#include "engine/node.h"

std::vector<std::string> MapSheets(int64_t land);
std::string LandPicture(int64_t land);  // name of an icon
constexpr const char* landEnding = ".jpg";
// Shows the building as it looks when the player holds it, centered on the node. Shows nothing for buildings
// of other maps.
void ShowBuildingPicture(engine::Node& node, int64_t building);
