// Predicts the outcome of a fight from the fight power of both sides. The thresholds are in the text "战斗预测"
// (data/language/source/combat.lua).
#pragma once
#include <string>

#include "script/value.h"

struct Forecast {
    std::string words, warning;  // `warning` is empty if the player has a good chance to win
    bool isEasy = false;
    // True if no formation can win the fight. Guides and tasks must not lead the player into such a fight.
    bool isHopeless = false;
};
Forecast ForecastFight(double own, double enemies);
double FightPowerOf(const script::Table& teams);  // sum of TeamInfo tables
