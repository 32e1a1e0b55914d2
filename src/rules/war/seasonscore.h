// The player's progress in the current war level, and whether the next one is open.
#pragma once
#include "config/season.h"
#include "record/names/player.h"
#include "rules/records/records.h"

struct SeasonScore {
    int64_t score = 0, maximum = 0;  // `maximum` is 0 if the level has none
    int64_t missingPlayers = 0;      // number of players that are missing for the next war level to open
    bool nextOpen = false;
    config::warlevel level;  // may be null
    SeasonScore() = default;
    explicit SeasonScore(const record::dsplayerinfo& profile);
    std::string LevelName(const record::dsplayerinfo& profile) const;
    float Percent() const;
};

// Display name of the current season: its war level, otherwise the number of the player's season.
std::string SeasonName();
