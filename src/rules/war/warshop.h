// The war's exchange shop: prices rise with every purchase of the day, and buying heats it up until it must
// cool down.
#pragma once
#include <set>

#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

namespace warshop {

int64_t BoughtToday();

struct Tier {
    int64_t from = 0;   // purchases of the day
    double factor = 1;  // on every price
};
std::vector<Tier> Tiers();
size_t CurrentTier();  // from 0

struct Offer {
    RecordPtr record;
    script::Table tmpl;
    Drop drop;
    Cost price;
};
std::vector<Offer> Offers();  // at today's prices

// For lords of enough fiefs of a level: a row of "war/warshopspecial".
bool IsOpen(const script::Table& row);
std::set<int64_t> GoodsForFiefs();  // none outside a season

bool IsBlocked();        // it has to cool down
int64_t CoolingPrice();  // of clearing the rest, in gold
bool HasAffordable();    // something can be bought now

}  // namespace warshop
