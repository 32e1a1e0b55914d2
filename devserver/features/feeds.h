#pragma once
#include "devserver/server.h"

namespace dev {
// The player asks his country and his alliance to help with a building's work.
void PostBuildingHelp(Session& session, const Row& homebuilding);
}  // namespace dev
