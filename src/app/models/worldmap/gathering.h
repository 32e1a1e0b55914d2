// Gathering: for some tokens the player gets at once what all that produces a currency gives him in a while.
#pragma once
#include <cstdint>

double GatherAmount(int currency);  // with the city's bonus
double WithCityBonus(int currency, double amount);
