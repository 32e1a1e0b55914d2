// Gives battle fields access to the templates of the game's managers.
#pragma once
#include <map>
#include <tuple>
#include <unordered_map>

#include "battle/tables.h"

class FieldTables final : public battle::CombatTables {
  public:
    // `keep`: reads skills and soldiers only once, even in the editor.
    explicit FieldTables(bool keep = false) : keep_(keep) {}
    battle::SkillTmplPtr GetSoldierSkillTmpl(int id) override;
    battle::ProjectileTmplPtr GetProjectileTmpl(int id) override;
    script::Table GetSoldierTemplate(int id) override;
    script::Table GetHeroTemplate(int id) override;
    std::optional<battle::SoldierInfo> GetSoldierInfo(int tmplid, double star, double level) override;

  private:
    std::optional<battle::SoldierInfo> ReadSoldierInfo(int tmplid, double star, double level);

    const bool keep_;
    std::unordered_map<int, battle::SkillTmplPtr> skills_;
    std::map<std::tuple<int, double, double>, std::optional<battle::SoldierInfo>> soldiers_;
    std::string language_;
};
