// Attacks without a lord: monsters besiege villages, and countries send patrols from their garrisons.
#pragma once
#include "devserver/server.h"

namespace dev {

constexpr int64_t bossLoot = 2;  // row of "war/warnpcdrop" with the loot of the monsters' leader

void ShareBoss(Lord& winner);  // sends rewards to the winner's war team
void EndMonsterSiege(RealmView& season, Row& city);  // after the battle there

}  // namespace dev
