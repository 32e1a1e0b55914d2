// A price: an amount of a currency or an item.
#pragma once
#include <cstdint>
#include <vector>

#include "script/value.h"

struct Cost {
    int64_t type = 0, param = 0;  // `type` is a DROP_TYPE
    double value = 0;

    Cost() {}
    Cost(int64_t type, int64_t param, double value) : type(type), param(param), value(value) {}
    explicit Cost(const script::Table& row);  // {type, param, value}
    operator script::Value() const;  // also sets `amount`, so that a price can be displayed like a drop
    bool operator==(const Cost&) const = default;
};
using CostList = std::vector<Cost>;

CostList ReadCosts(const script::Table& list);  // also accepts a single price
// Reads numbered columns of a row: costtype1, costparam1, costvalue1, costtype2 ... Stops at the first gap.
CostList ReadNumberedCosts(const script::Table& row);
