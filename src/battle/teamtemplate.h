// Teams told in few words: the tables "config/combatteam/", test fights, monsters.
#pragma once
#include "battle/teaminfo.h"

namespace battle {

// {name, hero = {tmplId, star, level, skills = {{tmplId, level}}}, soldiers = {{tmplId, star, level, count,
// initpos}}, weapons = {{level, resid, skills}}, exAttrs}. Nothing when it has no soldiers; throws when a
// template is missing.
TeamInfoPtr DescribedTeam(const script::Table& description, CombatTables& tables);

}  // namespace battle
