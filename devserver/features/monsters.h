// Attacks without a lord: monsters besiege villages, and the countries' garrisons go on patrol.
#pragma once
#include "devserver/server.h"

namespace dev {

constexpr int64_t bossLoot = 2;  // a row of "war/warnpcdrop": what the monsters' leader had with him

void ShareBoss(Lord& winner);                     // with his war team
void EndMonsterSiege(World& season, Row& city);  // when the battle there is over

}  // namespace dev
