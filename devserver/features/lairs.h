// Monsters that rise again: so many wins a day, by fights and by sweeps.
#pragma once
#include "devserver/server.h"
#include "script/value.h"

namespace dev {

script::Table Lair(Lord& lord, int64_t building, int64_t wins);  // refuses one that can't be beaten so often now
void CountLairWins(Lord& lord, const script::Table& lair, int64_t wins);

}  // namespace dev
