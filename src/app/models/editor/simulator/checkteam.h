// Teams for balance checks, told by a few templates and levels:
//
//     {heros = 514, soldiers = {1101, 1202}, herotalents = {..}, heroskills = {..}, heroequips = {..},
//     heroStar = 3,
//      heroLevel = 40, heroSkillLv = 5, soldierStar = 2, soldierLevel = 30, homebuildLv = 26, heroExAttr =
//      {attack = 5}}
//
// Only the first two are needed. Templates may stand in place of their ids.
#pragma once
#include <optional>

#include "script/value.h"

struct CheckLevels {  // in place of the team's own
    std::optional<int> heroStar, heroLevel, heroSkillLv, soldierStar, soldierLevel;
};

// As combatteam/combatteammgr.h describes teams; nothing without soldiers. Templates replace the ids in
// `team`.
script::Table buildCombatTeam(script::Table team, const CheckLevels& levels = {});
