// Can a team of the player's go to a city, and how long does it take?
#pragma once
#include "rules/records/records.h"

struct MarchPlan {
    static constexpr const char* noSoldiers = "队伍没有士兵";  // the last reason that counts
    std::string refusal;        // a source text; empty when it can go
    std::vector<int64_t> path;  // cities that it enters, the target last
    int64_t moveEndTime = 0;    // of the road on which it is now; 0 while it stands
    bool turnsBack = false;     // it leaves that road where it came from
    bool isTeleport = false;
    bool isThere = false;       // it joins the defence where it stands

    int64_t Seconds() const;  // from now on
    int64_t EndTime() const;  // until when that changes; 0 for a team that stands

    static MarchPlan Of(const Record& team, int64_t target, int64_t country);
};

// A rested team that stands, also one that has yet to be filled up; to an enemy's city none that is less than half full, and nobody while it is protected.
bool CanAnyGo(int64_t city);
