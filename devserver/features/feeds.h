#pragma once
#include "devserver/server.h"

namespace dev {
std::string TitleOf(Lord& lord);  // his country's, as feeds show it beside his name; "" while he is in no war
// The player asks his country and his alliance to help with a building's work.
void PostBuildingHelp(Lord& lord, const Row& homebuilding);
}  // namespace dev
