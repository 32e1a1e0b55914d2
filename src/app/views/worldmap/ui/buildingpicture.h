// Pictures of a land and of its buildings outside of the ground: in panels.
#pragma once
#include <string>
#include <vector>

#include "engine/node.h"

std::vector<std::string> MapSheets(int64_t land);
std::string LandPicture(int64_t land);  // an icon
constexpr const char* landEnding = ".jpg";
// The building as it looks when the player holds it, its middle at the node. Buildings of other maps show
// nothing.
void ShowBuildingPicture(engine::Node& node, int64_t building);
