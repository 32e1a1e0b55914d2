// Where a battle looks things up by their ids; the editor and tests put their own in place.
#pragma once
#include <optional>
#include <unordered_map>

#include "battle/map.h"
#include "battle/skilltmpl.h"
#include "battle/teaminfo.h"

namespace battle {

class CombatTables {
  public:
    virtual ~CombatTables() = default;
    // Nothing when there is none.
    virtual SkillTmplPtr GetSoldierSkillTmpl(int id) = 0;
    virtual ProjectileTmplPtr GetProjectileTmpl(int id) = 0;
    virtual script::Table GetSoldierTemplate(int id) = 0;  // with `baseRange`
    virtual script::Table GetHeroTemplate(int id) = 0;
    virtual Attributes GetHeroAttributes(int /*tmplid*/, double /*star*/, double /*level*/) { return {}; }
    // A stack's description as its template, star and level make it: for summons and invented teams.
    virtual std::optional<SoldierInfo> GetSoldierInfo(int tmplid, double star, double level) = 0;
};

// The game's own tables. Attributes are those of a template without any player's bonuses, heroes' talents left out.
class ConfigTables : public CombatTables {
  public:
    explicit ConfigTables(bool keep = true) : keep_(keep) {}  // false: files are read anew at every call
    SkillTmplPtr GetSoldierSkillTmpl(int id) override;
    ProjectileTmplPtr GetProjectileTmpl(int id) override;
    script::Table GetSoldierTemplate(int id) override;
    script::Table GetHeroTemplate(int id) override;
    Attributes GetHeroAttributes(int tmplid, double star, double level) override;
    std::optional<SoldierInfo> GetSoldierInfo(int tmplid, double star, double level) override;
    MapTmplPtr GetMapTemplate(int id);

  private:
    const bool keep_;
    std::unordered_map<int, SkillTmplPtr> skills_;
    std::unordered_map<int, script::Table> soldiers_, heroes_, attributes_;
    script::Table stars_;  // of heroes
    std::unordered_map<int, MapTmplPtr> maps_;
};

}  // namespace battle
