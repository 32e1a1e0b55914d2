// When the barrack's goods change, and what the monthly cards take off their prices.
#pragma once
#include <cstdint>

#include "rules/clock/synctimer.h"

namespace BarrackRefresh {
constexpr int64_t daily = aDay, rare = 2 * daily;
int64_t GetNextRefreshTime(int64_t period);  // now itself when the goods change this very second
int64_t GetPreRefreshTime(int64_t period);
}  // namespace BarrackRefresh

struct MonCardSale {
    bool on = false;      // only while every card runs
    int64_t endTime = 0;  // of the first one to end
};
MonCardSale IsMonCardSale();
