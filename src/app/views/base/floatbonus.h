// Shows what the player has gained by an action: take a snapshot before the
// request, and show the gains after its success.
#pragma once
#include <functional>
#include <map>

#include "rules/economy/droptypes.h"

struct BonusSnapshot {
    std::map<int, double> currencies;
    std::map<int64_t, int64_t> items;  // stacks by template
};

BonusSnapshot FloatBonusBefore();
void FloatBonus(const BonusSnapshot& before);  // after the records with the gains have arrived
void WhenGained(const BonusSnapshot& before, std::function<void(const DropList& gains)> tell);
void FloatDrop(const Drop& drop, bool good = true);
