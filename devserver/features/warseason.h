// What the war's requests look up of the player and the season.
#pragma once
#include "devserver/economy.h"

namespace dev {

void JoinWar(Session& session, int64_t country);  // with all his teams
Row& Joiner(Session& session);                    // throws beside the war
Row& Country(Session& session);                   // of the player
script::Table Campaign(World& world);
script::Table WarTitle(World& world, int64_t title);  // none above the highest

}  // namespace dev
