// What new extra attributes for a piece of equipment cost.
#pragma once
#include "rules/economy/cost.h"

struct RerollPrice {
    CostList costs;  // each currency or item once
    bool allLocked = false;
};
RerollPrice PriceOfReroll(int64_t grade, int locked, int attributes);
