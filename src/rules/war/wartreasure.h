// The player's treasure of the season: small boxes in cities, one after another, then a big one, then one
// wish per day.
#pragma once
#include "record/names/season.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

struct WarTreasure {
    PtrTo<record::wartreasure> record;
    int64_t boxes = 0;    // total number of small boxes
    int64_t current = 0;  // number of the current small box, starting at 1
    int64_t city = 0;     // city with the current small box
    bool inTutorial = false;

    static WarTreasure Of();  // `record` is null if there is no treasure
    explicit operator bool() const { return record != nullptr; }

    bool IsSmallBoxTaken() const;
    bool IsAwaitingNextBox() const { return !IsSmallBoxTaken() && city == 0; }
    int64_t NextBoxTime() const;  // time when the next small box appears; 0 if unknown
    std::string NextBoxText() const;
    bool IsBigBoxTaken() const;
    bool HasWished() const;
    bool IsBigBoxDue() const { return current >= boxes && IsSmallBoxTaken(); }
    bool HasArmy() const;                      // true if the player has an army in the city
    // True if the player can open the current small box. This needs an army in the city, which must belong
    // to the player's country, except in the tutorial.
    bool CanOpen() const;
    DropList Contents(const char* tag) const;  // `tag` is "smallTreasure" or "bigTreasure"
};
