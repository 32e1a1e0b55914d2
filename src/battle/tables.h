// Where a battle looks things up by their ids; the editor and tests put their own in place.
#pragma once
#include <optional>
#include <unordered_map>

#include "battle/skilltmpl.h"
#include "battle/teaminfo.h"

namespace battle {

class CombatTables {
  public:
    virtual ~CombatTables() = default;
    // Nothing when there is none.
    virtual SkillTmplPtr GetSoldierSkillTmpl(int id) = 0;
    virtual ProjectileTmplPtr GetProjectileTmpl(int id) = 0;
    // A stack's description as its template, star and level make it: for summons.
    virtual std::optional<SoldierInfo> GetSoldierInfo(int tmplid, double star, double level) = 0;
};

}  // namespace battle
