// What the private buildings of the player's fiefs bring: resources every hour, and strength for the soldiers
// of a race.
#pragma once
#include <array>
#include <cstdint>
#include <map>

struct FiefYields {
    enum Bonus { Damage = 1, Health, Magic };
    std::map<int64_t, int64_t> hourly;  // by currency
    std::map<int64_t, std::array<double, 4>> bonus;  // by race, then Bonus
    int fiefs = 0;
};
FiefYields SumFiefYields();
