// How far the player is on his way to the next war level.
#pragma once
#include "app/models/support/records.h"
#include "script/value.h"

struct WarLevelProgress {
    WarLevelProgress();  // as it is now

    RecordPtr info;     // "dsplayerinfo"; null: nothing is known
    script::Table row;  // of his war level; may be missing
    int64_t score = 0, maxScore = 0;  // 0: the level has no end
    int64_t missing = 0;              // players that must rise before the next level opens
    bool nextIsOpen = false, isFull = false;

    std::string SeasonName() const;
};
