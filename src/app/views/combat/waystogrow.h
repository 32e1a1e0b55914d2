// Ways to become stronger, as config/combat/strong lists them.
#pragma once
#include <vector>

#include "engine/button.h"
#include "script/value.h"

struct WayToGrow {
    int number;  // of its row, and of its button
    script::Table row;
    bool recommended;  // the enemy is ahead in what it improves
};
// Those that are open to the player, recommended ones first. `kind`: "isSoldier" or "isHero". Values are shares by their type.
std::vector<WayToGrow> FindWaysToGrow(const char* kind, const script::Table& own, const script::Table& enemy);
std::vector<WayToGrow> FindWaysToBeat(
    const script::Table& ownTeam,
    const script::Table& enemyTeam);  // of both kinds, and what helps now: replacing the fallen
void BindWay(engine::Button& button, const WayToGrow& way);
