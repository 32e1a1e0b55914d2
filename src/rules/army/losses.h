// Losses of a team in a fight, and how many of the lost soldiers are recovered.
#pragma once
#include "battle/team.h"

struct Loss {
    const battle::CombatSoldier* soldier;
    double count;
};
std::vector<Loss> LossesOf(const battle::CombatTeam& team);  // without summoned soldiers

// Number of recovered soldiers of a stack. `rate` is in thousandths of the loss, `protect` is the number of
// soldiers recovered in addition.
double RecoveredSoldierCount(double lost, double rate, double protect);
