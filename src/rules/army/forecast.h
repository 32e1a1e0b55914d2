// What a fight will probably be like, by the fight power of both sides. The limits stand in the text "战斗预测" (data/language/source/combat.lua).
#pragma once
#include <string>

#include "script/value.h"

struct Forecast {
    std::string words, warning;  // without a warning he may well win
    bool isEasy = false;
    bool isHopeless = false;  // in whatever formation: nobody is led into such a fight, nor to try it again
};
Forecast ForecastFight(double own, double enemies);
double FightPowerOf(const script::Table& teams);  // their battle's team information
