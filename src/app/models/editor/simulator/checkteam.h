// Teams for balance checks, described by a few templates and levels:
//
//     {heros = 514, soldiers = {1101, 1202}, herotalents = {..}, heroskills = {..}, heroequips = {..},
//      heroStar = 3, heroLevel = 40, heroSkillLv = 5, soldierStar = 2, soldierLevel = 30, homebuildLv = 26,
//      heroExAttr = {attack = 5}}
//
// Only the first two fields are required. Templates may be used instead of their ids.
#pragma once
#include <optional>

#include "script/value.h"

struct CheckLevels {  // replace the team's own levels
    std::optional<int> heroStar, heroLevel, heroSkillLv, soldierStar, soldierLevel;
};

// A team in the format that rules/army/combatteammgr.h describes; an empty handle without soldiers. Replaces
// the ids in `team` by their templates.
script::Table buildCombatTeam(script::Table team, const CheckLevels& levels = {});
