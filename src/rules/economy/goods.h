// What a shop's goods ("shopitem", "barrackItem") cost now.
#pragma once
#include "rules/economy/cost.h"

// Each unit costs more than the one before, and is rounded up by itself when the price is reduced. Goods without a price are
// free: they cost 0 of something.
CostList GoodsPrice(const script::Table& goods, int64_t bought, int64_t units = 1, double factor = 1);
bool IsSoldOut(const script::Table& goods, int64_t bought);
double ShopRefreshPrice(int64_t shop);  // of other goods, in gold: more each time of a day
