// After a battle a large city's wall and garrison come back, by a share of the whole with every full minute.
#pragma once
#include "rules/records/records.h"

struct Recovering {
    double whole, left, share;  // left: when it began
    int64_t since;

    double Now() const;
    int64_t End() const;
};
Recovering RecoveringWall(const Record& city);
Recovering RecoveringGarrison(const Record& city, int64_t whole);
