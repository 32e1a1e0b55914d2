// Current prices of shop goods ("shopitem", "barrackItem").
#pragma once
#include "config/names/shops.h"
#include "rules/economy/cost.h"

// Price of the next `units` after `bought` units. It rises with each unit. If `factor` reduces it, each
// unit's price is rounded up separately. For goods without a price, the list contains a price of 0.
CostList GoodsPrice(const config::shopitem& goods, int64_t bought, int64_t units = 1, double factor = 1);
bool IsSoldOut(const config::shopitem& goods, int64_t bought);
// Price in gold for replacing the goods. It rises with each refresh of the day.
double ShopRefreshPrice(int64_t shop);
