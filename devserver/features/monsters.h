// Attacks without a lord: monsters besiege villages, and countries send patrols from their garrisons.
#pragma once
#include "devserver/server.h"
#include "record/names/warmap.h"

namespace dev {

constexpr int64_t bossLoot = 2;  // row of "war/warnpcdrop" with the loot of the monsters' leader

void RewardWarTeam(Lord& winner);
void EndMonsterSiege(RealmView& season, record::warcity& city);  // call it after the battle there

}  // namespace dev
