// Gathering: for some tokens the player gets at once what all that produces a currency gives him in a while.
#pragma once
#include <cstdint>

// By where it comes from. Every source is rounded down by itself.
struct Production {
    double city = 0, fields = 0, country = 0;
    double Total() const { return city + fields + country; }
};
Production Produced(int currency, double seconds);
double GatherAmount(int currency);  // with the city's bonus
double WithCityBonus(int currency, double amount);
