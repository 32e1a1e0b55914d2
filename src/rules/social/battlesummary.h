// A mail that summarises many fights: the totals and each single fight.
#pragma once
#include "record/names/mail.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

struct SummaryTotals {
    explicit SummaryTotals(const Record& summary);
    DropList gains, losses;
};

PtrsTo<record::maildetail> FightsOf(const std::string& exTag);  // newest first

struct Fight {
    explicit Fight(int64_t detailId);

    script::Table battle;      // all data of the fight; null if there is none
    script::Table own, enemy;  // the two teams; null if the data lacks them
    int64_t result = 0;        // BattleResult from the player's point of view; 0 if unknown
    DropList gains, losses, kills;

  private:
    bool Find(const char* side, const char* dead, const char* otherSide, const char* otherDead);
};
