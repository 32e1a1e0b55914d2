// Rewards that the player will get at the end of the season, for their devotion and for their country's
// force.
#pragma once
#include <optional>
#include <vector>

#include "script/value.h"

namespace seasonbalance {

enum Table { Force = 0, Devotion = 1 };

struct Row {
    script::Table row;
    int64_t from = 0;
    std::optional<int64_t> to;  // empty for the highest row
    bool Contains(int64_t value) const { return value >= from && (!to || value <= *to); }
};
std::vector<Row> Rows(Table table);  // highest row first
int64_t OwnValue(Table table);

struct Place {
    script::Table row;            // null below the lowest row
    std::optional<int64_t> next;  // value at which the next row begins
};
Place OwnRewardRow(Table table);

}  // namespace seasonbalance
