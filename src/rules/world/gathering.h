// Gathering: for tokens, the player immediately gets what all sources of a currency produce in a certain
// time.
#pragma once
#include <cstdint>

// Production by source. Each source is rounded down separately.
struct Production {
    double city = 0, fields = 0, country = 0;
    double Total() const { return city + fields + country; }
};
Production ProductionDuring(int currency, double seconds);
double GatheringYield(int currency);  // includes the city's bonus
double WithCityBonus(int currency, double amount);
int64_t PriceToEndRest(int64_t seconds);  // in gold; `seconds` are left until the next gathering
