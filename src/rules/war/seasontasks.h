// Tasks of the season, both for the player and for their country.
#pragma once
#include <vector>

#include "config/season.h"
#include "record/names/season.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

struct SeasonTask {
    config::seasontask tmpl;
    int64_t value = 0;  // progress
    DropList rewards, firstRewards;  // for everyone, and for the first country that completes the task
    bool isTaken = false, canTake = false;
    bool isForCountry = false;  // a task of the entire country
    int64_t firstCountry = 0;   // the first country that has completed the task; 0: none

    bool IsTitleHighEnough() const;     // true if the player's title is high enough for the reward
    bool CanBeFirst() const;  // true if no other country was first
    bool IsOwnCountryFirst() const;
};
std::vector<SeasonTask> SeasonTasks();  // claimable rewards first, claimed ones last
bool HasSeasonTaskReward();
