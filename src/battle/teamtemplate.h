// Teams in a short notation: the tables "config/combatteam/", test fights, monsters.
#pragma once
#include "battle/teaminfo.h"

namespace battle {

// {name, hero = {tmplId, star, level, skills = {{tmplId, level}}}, soldiers = {{tmplId, star, level, count,
// initpos}}, weapons = {{level, resid, skills}}, exAttrs}. Returns null when there are no soldiers. Throws
// when a template is missing.
TeamInfoPtr MakeDescribedTeam(const script::Table& description, CombatTables& tables);

}  // namespace battle
