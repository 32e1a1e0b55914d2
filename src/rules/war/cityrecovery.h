// After a battle a large city's wall and garrison come back, by a share of the whole with every full minute.
#pragma once
#include "rules/records/records.h"

// Kinds of public buildings, by what they add to their city.
namespace PUBLIC_BUILD {
enum : int { Defenders = 1, Wall = 2, Fiefs = 5 };
}

int64_t CityDefenders(int64_t city);  // teams of its garrison at full strength

struct Recovering {
    double whole, left, share;  // left: when it began
    int64_t since;

    double Now() const;
    int64_t End() const;
};
Recovering RecoveringWall(const Record& city);
Recovering RecoveringGarrison(const Record& city);  // small cities are always full
