// Devotion: what a player earned for his country in one battle, his place among its players, and what places
// bring.
#pragma once
#include <string>

#include "rules/records/records.h"
#include "rules/war/devotiontiers.h"

struct BattleDevotion {
    bool joined = false;
    int64_t devote = 0, rank = 0;  // rank 0: not among the first

    static BattleDevotion Of(int64_t battleId);
    std::string RankText() const;  // "3", "30+" or that there is none
};

RecordList DevotionRanks(int64_t battleId);  // of the player's country, in order

void OpenBattleRanking(int64_t battleId, int64_t cityId, int64_t defender);
