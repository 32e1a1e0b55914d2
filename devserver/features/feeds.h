#pragma once
#include "devserver/server.h"

namespace dev {
std::string TitleOf(Lord& lord);  // the lord's title in the country, which feeds show beside the name; "" outside a war
// Asks the player's country and alliance for help with a building's upgrade.
void RequestBuildingHelp(Lord& lord, const Row& homebuilding);
}  // namespace dev
