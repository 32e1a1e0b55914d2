// Shows what the player has gained by an action: take a snapshot before the
// request, and show the gains after its success.
#pragma once
#include <map>

#include "base/kept.h"
#include "rules/economy/droptypes.h"

struct BonusSnapshot {
    std::map<int, double> currencies;
    std::map<int64_t, int64_t> items;  // amounts by template id
};

BonusSnapshot FloatBonusBefore();
// Shows the gains as floating messages as soon as their records arrive.
void FloatBonus(const BonusSnapshot& before);
// Passes the gains to `tell` as soon as their records arrive, or never if that takes longer than 2 seconds.
void AwaitGains(const BonusSnapshot& before, Kept<void(const DropList& gains)> tell);
void FloatDrop(const Drop& drop, bool good = true);
