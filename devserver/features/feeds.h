#pragma once
#include "devserver/server.h"
#include "record/names/city.h"

namespace dev {
// The lord's title in the country, which feeds show beside the name; "" outside a war.
std::string TitleOf(Lord& lord);
// Asks the player's country and alliance for help with a building's upgrade.
void RequestBuildingHelp(Lord& lord, const record::homebuilding& homebuilding);
}  // namespace dev
