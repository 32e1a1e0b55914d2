// Finds templates by id for a battle. The editor and tests use implementations of their own.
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
    // Return null when there is no such template.
    virtual SkillTmplPtr GetSoldierSkillTmpl(int id) = 0;
    virtual ProjectileTmplPtr GetProjectileTmpl(int id) = 0;
    virtual script::Table GetSoldierTemplate(int id) = 0;  // includes `baseRange`
    virtual script::Table GetHeroTemplate(int id) = 0;
    virtual Attributes GetHeroAttributes(int /*tmplid*/, double /*star*/, double /*level*/) { return {}; }
    // Describes a stack by template, star and level, for summoned stacks and generated teams.
    virtual std::optional<SoldierInfo> GetSoldierInfo(int tmplid, double star, double level) = 0;
};

// The game's own tables. Attributes come from the templates alone, without players' bonuses and heroes'
// talents.
class ConfigTables : public CombatTables {
  public:
    explicit ConfigTables(bool keep = true) : keep_(keep) {}  // false: every call reads the file again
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
    script::Table stars_;  // star rows of heroes
    std::unordered_map<int, MapTmplPtr> maps_;
};

}  // namespace battle
