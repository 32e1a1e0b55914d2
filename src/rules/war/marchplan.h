// Whether a team of the player can go to a city, and how long it takes.
#pragma once
#include "rules/records/records.h"

struct MarchPlan {
    // The refusal of a team that isn't busy but has no soldiers.
    static constexpr const char* noSoldiers = "队伍没有士兵";
    std::string refusal;        // untranslated text; empty if the team can go
    std::vector<int64_t> path;  // cities that the team enters, ending with the target
    int64_t moveEndTime = 0;    // arrival at the end of the current road; 0 if the team isn't moving
    bool turnsBack = false;     // the team goes back to where it entered the current road
    bool isTeleport = false;
    bool isThere = false;  // the team is in the city and joins its defence

    int64_t Seconds() const;  // duration from now on
    int64_t EndTime() const;  // Seconds() keeps changing until this time; 0 if the team isn't moving

    static MarchPlan Of(const Record& team, int64_t target, int64_t country);
};

// True if a rested team that isn't moving can go to the city, possibly after being filled up. Enemy cities
// must not be protected, and need a team that is half full or can be filled up.
bool CanAnyGo(int64_t city);
