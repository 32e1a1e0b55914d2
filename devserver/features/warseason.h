// What the war's requests look up of the player and the season.
#pragma once
#include "devserver/economy.h"

namespace dev {

void JoinWar(Lord& lord, int64_t country);  // with all his teams
Row& Joiner(Lord& lord);                    // throws beside the war
Row& Country(Lord& lord);                   // of the player
script::Table Campaign(World& world);
script::Table WarTitle(World& world, int64_t title);  // none above the highest

}  // namespace dev
