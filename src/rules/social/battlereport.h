// What a battle's mail tells, seen from the player's side.
#pragma once
#include "rules/economy/droptypes.h"

struct BattleResult {
    enum : int64_t { Won = 1, Lost, Draw, GaveUp };
};

struct BattleReport {
    explicit BattleReport(int64_t mailId);

    script::Table battle;  // the whole record; no table when the mail has none
    bool won = false, defended = false;
    DropList resources;            // won, or lost in a defence
    std::vector<DropList> losses;  // of each of the player's teams, as negative amounts
    DropList Fallen(const char* dead) const;  // of one whole side: "atkDead", "defDead"
    bool CanReplay() const { return battle && battle.Has("source"); }

  private:
    bool ReadLosses(const char* teams, const char* dead);
};
