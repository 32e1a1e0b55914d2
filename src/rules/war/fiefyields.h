// Effects of the private buildings in the player's fiefs: hourly resources, and bonuses for soldiers of a
// race.
#pragma once
#include <array>
#include <cstdint>
#include <map>

#include "config/names/warmap.h"

struct FiefYields {
    enum Bonus { Damage = 1, Health, Magic };
    std::map<int64_t, int64_t> hourly;  // by currency
    std::map<int64_t, std::array<double, 4>> bonus;  // by race and Bonus
    int fiefs = 0;
};
FiefYields SumFiefYields();

// What a private building yields in `seconds`; `level` is its row for a level. It yields more in the city
// whose castellan the player is.
int64_t FiefYield(const config::warbuildinglevel& level, bool isCastellan, double seconds = 3600);
