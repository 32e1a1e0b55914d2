// What the season's end will bring the player, by his devotion and by his country's force.
#pragma once
#include <optional>
#include <vector>

#include "script/value.h"

namespace seasonbalance {

enum Table { Force = 0, Devotion = 1 };

struct Row {
    script::Table row;
    int64_t from = 0;
    std::optional<int64_t> to;  // none: no end
    bool Holds(int64_t value) const { return value >= from && (!to || value <= *to); }
};
std::vector<Row> Rows(Table table);  // the highest first
int64_t OwnValue(Table table);

struct Place {
    script::Table row;            // none below the first row
    std::optional<int64_t> next;  // from where the next row holds
};
Place OwnPlace(Table table);

}  // namespace seasonbalance
