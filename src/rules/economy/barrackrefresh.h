// Refresh times of the barracks' goods, and the discount from monthly cards.
#pragma once
#include <cstdint>

#include "rules/clock/synctimer.h"

namespace BarrackRefresh {
constexpr int64_t daily = secondsPerDay, rare = 2 * daily;
// The times of the next and of the previous refresh. Both are the current time if the goods are refreshed in
// this second.
int64_t GetNextRefreshTime(int64_t period);
int64_t GetPreRefreshTime(int64_t period);
}  // namespace BarrackRefresh

bool IsMonCardSale();  // true while all monthly cards are active
double GoodsPriceFactor();  // below 1 during the sale
