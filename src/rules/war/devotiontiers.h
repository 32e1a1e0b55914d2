// Rewards for the ranks by devotion after a battle.
#pragma once
#include "rules/economy/droptypes.h"

// True for a battle for a capital. Such battles have other rewards, because they count for the entire
// season. `defender` is the country that held the city; 0 if unknown.
bool IsCapitalBattle(int64_t cityId, int64_t defender);
script::Table BattleRewardTiers(int64_t cityId);
script::Table SeasonRewardTiers();
// The rewards for a rank. A rank without a tier gets those of the last tier.
DropList TierDrops(const script::Table& tiers, int64_t rank);
