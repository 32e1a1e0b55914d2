// Rewards for the ranks by devotion after a battle.
#pragma once
#include "rules/economy/droptypes.h"

// Battles for a capital have other rewards, because they count for the entire season. `defender` is the
// country that held the city; 0 if unknown.
bool IsCapitalBattle(int64_t cityId, int64_t defender);
script::Table BattleTiers(int64_t cityId);
script::Table SeasonTiers();
// A rank without a tier gets the last one.
DropList TierDrops(const script::Table& tiers, int64_t rank);
