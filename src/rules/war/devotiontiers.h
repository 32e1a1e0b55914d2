// What a place by devotion brings after a battle.
#pragma once
#include "rules/economy/droptypes.h"

// A capital's battle counts for the whole season: it has other rewards.
bool IsCapitalBattle(int64_t cityId,
                     int64_t defender);  // defender: the country that held the city; 0 unknown
script::Table BattleTiers(int64_t cityId);
script::Table SeasonTiers();
DropList TierDrops(const script::Table& tiers, int64_t rank);  // the last tier is everybody else's
