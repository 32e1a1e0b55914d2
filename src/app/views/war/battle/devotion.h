// Devotion: what a player has earned for the country in one battle, the player's rank in it, and the rewards
// of the ranks.
#pragma once
#include <string>

#include "record/names/battles.h"
#include "rules/records/records.h"
#include "rules/war/devotiontiers.h"

struct BattleDevotion {
    bool joined = false;
    int64_t devote = 0, rank = 0;  // rank 0: not in the ranking

    static BattleDevotion Of(int64_t battleId);
    std::string RankText() const;  // "3", "30+", or the text for no rank
};

PtrsTo<record::battledevoterank> DevotionRanks(int64_t battleId);  // of the player's country, by rank

void OpenBattleRanking(int64_t battleId, int64_t cityId, int64_t defender);
