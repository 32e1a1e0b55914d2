// Contents of a battle's mail, from the player's point of view.
#pragma once
#include "rules/economy/droptypes.h"

struct BattleResult {
    enum : int64_t { Won = 1, Lost, Draw, GaveUp };
};

struct BattleReport {
    explicit BattleReport(int64_t mailId);

    script::Table battle;  // all data of the battle; null if the mail has none
    bool won = false, defended = false;
    DropList resources;                       // won, or lost in a defence
    std::vector<DropList> losses;             // one list per team of the player, with negative amounts
    DropList DeadSoldiers(const char* dead) const;  // losses of an entire side: "atkDead" or "defDead"
    bool CanReplay() const { return battle && battle.Has("source"); }

  private:
    bool ReadLosses(const char* teams, const char* dead);
};
