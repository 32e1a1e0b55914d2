// The price of rerolling the extra attributes of a piece of equipment.
#pragma once
#include "rules/economy/cost.h"

struct RerollPrice {
    CostList costs;  // merged: one entry per currency or item
    bool allLocked = false;
};
RerollPrice PriceOfReroll(int64_t grade, int locked, int attributes);
