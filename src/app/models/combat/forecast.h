// What a fight will probably be like, by the fight power of both sides.
#pragma once
#include <string>

#include "script/value.h"

struct Forecast {
    std::string words, warning;  // without a warning he may well win
};
Forecast ForecastFight(double own, double enemies);
double FightPowerOf(const script::Table& teams);  // their battle's team information
