// The player's treasure of the season: small boxes in cities, one after another, then a big one, then a wish
// a day.
#pragma once
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

struct WarTreasure {
    RecordPtr record;
    int64_t boxes = 0;    // in all
    int64_t current = 0;  // the small box that is due, from 1
    int64_t city = 0;     // where it lies
    bool inLessons = false;

    static WarTreasure Of();  // without a record while there is none
    explicit operator bool() const { return record != nullptr; }

    bool IsSmallTaken() const { return record->Int("smallIsGet") > 0; }
    bool ComesLater() const { return !IsSmallTaken() && city == 0; }
    int64_t NextTime() const;      // when the next small one comes; 0 while the server doesn't say
    std::string TellNext() const;
    bool IsBigTaken() const { return record->Int("bigHasGet") > 0; }
    bool HasWished() const { return record->Int("hasWish") > 0; }
    bool IsBigDue() const { return current >= boxes && IsSmallTaken(); }
    bool HasArmy() const;                      // of the player, standing in the city
    bool CanOpen() const;                      // and the city is his country's
    DropList Contents(const char* tag) const;  // "smallTreasure", "bigTreasure"
};
