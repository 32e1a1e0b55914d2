// A price: so much of a currency or an item.
#pragma once
#include <cstdint>
#include <vector>

#include "script/value.h"

struct Cost {
    int64_t type = 0, param = 0;  // type as DROP_TYPE
    double value = 0;

    Cost() {}
    Cost(int64_t type, int64_t param, double value) : type(type), param(param), value(value) {}
    explicit Cost(const script::Table& row);  // {type, param, value}
    operator script::Value() const;  // with `amount` beside `value`, so that it can be drawn as a drop
    bool operator==(const Cost&) const = default;
};
using CostList = std::vector<Cost>;

CostList ReadCosts(const script::Table& list);  // or one price by itself
// Prices of a flat row: costtype1, costparam1, costvalue1, costtype2 ... without gaps.
CostList ReadNumberedCosts(const script::Table& row);
