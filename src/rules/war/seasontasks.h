// The season's tasks, the player's own and those of his country.
#pragma once
#include <vector>

#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

struct SeasonTask {
    RecordPtr record;
    script::Table tmpl;
    DropList rewards, firstRewards;  // for everybody, and for the country that is first
    bool isTaken = false, canTake = false;
    bool isCountrys = false;  // what the whole country does

    bool HasTitle() const;     // high enough for the reward
    bool IsFirstOpen() const;  // no other country was first
    bool IsFirstOurs() const;
};
std::vector<SeasonTask> SeasonTasks();  // what can be taken first, then by what is left to do
bool HasSeasonTaskReward();
