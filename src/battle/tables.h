// Finds templates by id for a battle. The game uses FieldTables, tests of the battle rules use their own
// implementations.
#pragma once
#include <optional>

#include "battle/skilltmpl.h"
#include "battle/teaminfo.h"

namespace battle {

class CombatTables {
  public:
    virtual ~CombatTables() = default;
    // Return null when there is no such template.
    virtual SkillTmplPtr GetSoldierSkillTmpl(int id) = 0;
    virtual ProjectileTmplPtr GetProjectileTmpl(int id) = 0;
    virtual script::Table GetSoldierTemplate(int id) = 0;  // includes `baseRange`
    virtual script::Table GetHeroTemplate(int id) = 0;
    // Describes a summoned stack by template, star and level.
    virtual std::optional<SoldierInfo> GetSoldierInfo(int tmplid, double star, double level) = 0;
};

}  // namespace battle
