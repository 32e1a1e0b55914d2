// The war's exchange shop. Prices rise with the number of purchases of the day. Each purchase adds to a
// cooldown, which blocks the shop if it becomes too long.
#pragma once
#include <set>

#include "config/names/country.h"
#include "config/shops.h"
#include "record/names/goods.h"
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"
#include "rules/records/records.h"

namespace warshop {

int64_t BoughtToday();

struct Tier {
    int64_t from = 0;   // number of purchases today from which the tier applies
    double factor = 1;  // applies to all prices
};
std::vector<Tier> Tiers();
size_t CurrentTier();  // starting at 0

struct Offer {
    PtrTo<record::warshopitem> record;
    config::shopitem tmpl;
    Drop drop;
    Cost price;
};
std::vector<Offer> Offers();  // at today's prices

// True if the player has enough fiefs of the level that a row of "war/warshopspecial" requires.
bool IsOpen(const config::warshopoffer& row);
std::set<int64_t> GoodsForFiefs();  // goods for which IsOpen() is true; empty outside a season

bool IsBlocked();        // true if the cooldown is too long
int64_t CooldownPrice();  // price in gold for removing the cooldown
bool CanBuyAnything();

}  // namespace warshop
