// A siege weapon beside the board.
#pragma once
#include <vector>

#include "battle/buff/owner.h"
#include "battle/caster.h"
#include "battle/teaminfo.h"
#include "battle/unitfields.h"

namespace battle {

class CombatWeapon : public BuffOwner {
  public:
    CombatWeapon(const WeaponInfo& info, CombatLog& log);
    ~CombatWeapon() override;

    const WeaponInfo info;
    std::vector<SkillPtr> skills;

    void Reset();
    void InitSkill();
    void StartTryingSkills() { m_caster.Start(); }

    script::Value ScriptGet(std::string_view name) override;
    const script::Methods* ScriptMethods() const override;
    std::string ScriptName() const override { return "weapon"; }

  private:
    Caster m_caster;
    UnitFields m_shown;
};
using WeaponPtr = std::shared_ptr<CombatWeapon>;

}  // namespace battle
