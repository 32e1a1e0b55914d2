// Gives battle fields access to the templates of the game's managers.
#pragma once
#include "battle/tables.h"

class FieldTables final : public battle::CombatTables {
  public:
    battle::SkillTmplPtr GetSoldierSkillTmpl(int id) override;
    battle::ProjectileTmplPtr GetProjectileTmpl(int id) override;
    script::Table GetSoldierTemplate(int id) override;
    script::Table GetHeroTemplate(int id) override;
    std::optional<battle::SoldierInfo> GetSoldierInfo(int tmplid, double star, double level) override;

  private:
    std::unordered_map<int, battle::SkillTmplPtr> skills_;
    std::string language_;
};
