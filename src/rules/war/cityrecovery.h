// Recovery of a large city's wall and garrison after a battle. With every full minute, a fixed share of their
// full strength returns.
#pragma once
#include "record/names/warmap.h"
#include "rules/records/records.h"

// Types of buildings in a large city, named after what they improve.
namespace CityBuilding {
enum : int64_t { Defenders = 1, Wall, Yield, Strength, Fiefs };
}

int64_t FullGarrisonSize(int64_t city);  // number of teams in a full garrison

struct Recovery {
    double whole, left, share;  // `left` is the strength at the time `since`
    int64_t since;

    double Now() const;
    int64_t EndTime() const;
};
Recovery WallRecovery(const record::warcity& city);
Recovery GarrisonRecovery(const record::warcity& city);  // small cities always have a full garrison
