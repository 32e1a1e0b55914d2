#include "battle/weapon.h"

namespace battle {

CombatWeapon::CombatWeapon(const WeaponInfo& weaponInfo, CombatLog& log)
    : BuffOwner(BUFF_OWNER::WEAPON, log), info(weaponInfo), m_caster(*this, skills) {
    level = info.level;
}
CombatWeapon::~CombatWeapon() = default;

void CombatWeapon::Reset() { m_caster.Reset(); }
void CombatWeapon::InitSkill() { m_caster.InitSkills(info.skills); }

}  // namespace battle
