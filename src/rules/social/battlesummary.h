// A mail that gathers many fights: their totals, and each fight by itself.
#pragma once
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

struct SummaryTotals {
    explicit SummaryTotals(const Record& summary);
    DropList gains, losses;
};

RecordList FightsOf(const std::string& exTag);  // the newest first

struct Fight {
    explicit Fight(int64_t detailId);

    script::Table battle;      // the whole record; no table without any
    script::Table own, enemy;  // the two teams; no table when the record lacks one
    int64_t result = 0;        // BattleResult, from the player's side; 0: nobody knows
    DropList gains, losses, kills;

  private:
    bool Find(const char* side, const char* dead, const char* otherSide, const char* otherDead);
};
