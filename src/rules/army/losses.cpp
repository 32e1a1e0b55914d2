#include "rules/army/losses.h"

#include <algorithm>
#include <cmath>

std::vector<Loss> LossesOf(const battle::CombatTeam& team) {
    std::vector<Loss> losses;
    for (size_t i = 0; i < team.info->soldiers.size(); ++i) {
        const battle::CombatSoldier& soldier = *team.m_tSoldiers[i];
        if (const double lost = team.info->soldiers[i].count - soldier.count; lost > 0)
            losses.push_back({&soldier, lost});
    }
    return losses;
}

double RecoveredSoldierCount(double lost, double rate, double protect) {
    return lost - std::max(0.0, std::floor(lost * (1000 - rate) / 1000) - protect);
}
