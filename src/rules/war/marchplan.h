// Whether a team of the player can go to a city, and how long it takes.
#pragma once
#include "record/names/army.h"
#include "rules/records/records.h"

struct MarchPlan {
    std::string refusal;         // reason for the player; empty if the team can go
    bool lacksSoldiers = false;  // the refusal of a team that isn't busy but has no soldiers
    std::vector<int64_t> path;  // cities that the team enters, ending with the target
    int64_t moveEndTime = 0;    // arrival at the end of the current road; 0 if the team isn't moving
    bool turnsBack = false;     // the team goes back to where it entered the current road
    bool isTeleport = false;
    bool isThere = false;  // the team is in the city and joins its defence

    int64_t RemainingSeconds() const;  // duration from now on
    int64_t EndTime() const;  // RemainingSeconds() keeps changing until this time; 0 if the team isn't moving

    static MarchPlan Of(const record::team& team, int64_t target, int64_t country);
};

// True if one of the player's teams can go to the city. The team must be rested and must not be moving. An
// empty team counts if the reserve has soldiers for it. An enemy city must not be protected, and the team for
// it must be half full or able to get more soldiers from the reserve.
bool CanAnyTeamGo(int64_t city);
