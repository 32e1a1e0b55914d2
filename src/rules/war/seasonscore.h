// How far the player has come in the present war level, and whether the next one is open.
#pragma once
#include "rules/records/records.h"

struct SeasonScore {
    int64_t score = 0, maximum = 0;  // 0: the level has none
    int64_t missingPlayers = 0;      // until the next war level opens
    bool nextOpen = false;
    script::Table level;  // the war level's row; may be absent
    SeasonScore() = default;
    explicit SeasonScore(const Record& profile);
    std::string LevelName(const Record& profile) const;
    float Percent() const;
};

// The running season as players call it: its war level, else which one of the player's it is.
std::string SeasonName();
