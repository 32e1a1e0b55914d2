// What a team lost in a fight, and who of them comes back.
#pragma once
#include "battle/team.h"

struct Loss {
    const battle::CombatSoldier* soldier;
    double count;
};
std::vector<Loss> LossesOf(const battle::CombatTeam& team);  // without called-up troops

// Of the soldiers that a stack lost; `rate` is a share in thousandths, `protect` so many on top.
double SavedSoldiers(double lost, double rate, double protect);
