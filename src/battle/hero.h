// A team's hero, who stands beside the board and uses magic.
#pragma once
#include <vector>

#include "battle/buff/owner.h"
#include "battle/caster.h"
#include "battle/teaminfo.h"
#include "battle/unitfields.h"

namespace battle {

class CombatHero : public BuffOwner {
  public:
    CombatHero(const HeroInfo& info, CombatLog& log);
    ~CombatHero() override;

    const HeroInfo info;
    std::vector<SkillPtr> skills;
    std::string heroName, playerName;  // set and read by displays

    void Reset();
    void InitSkill();
    void StartTryingSkills() { m_caster.Start(); }
    void ShowCritical();

    script::Value ScriptGet(std::string_view name) override;
    const script::Methods* ScriptMethods() const override;
    std::string ScriptName() const override { return "hero"; }

  private:
    Caster m_caster;
    UnitFields m_shown;
};
using HeroPtr = std::shared_ptr<CombatHero>;

}  // namespace battle
