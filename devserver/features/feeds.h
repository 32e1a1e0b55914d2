#pragma once
#include "devserver/server.h"

namespace dev {
// The player asks his country and his alliance to help with a building's work.
void PostBuildingHelp(Lord& lord, const Row& homebuilding);
}  // namespace dev
