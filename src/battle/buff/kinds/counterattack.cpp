#include "battle/buff/kinds/counterattack.h"

#include <cmath>

#include "battle/buff/kinds/strike.h"
#include "battle/skill.h"
#include "battle/soldier.h"

namespace battle {

bool CounterAtk(CombatSkill& skill, BuffOwner& struck, double times) {
    CombatSoldier* attacker = skill.owner->AsSoldier();
    CombatSoldier* target = struck.AsSoldier();
    if (!attacker || !target) return false;
    attacker->Log("buffhandle", "counter atk damage");
    BeginStrike(*attacker, *target);
    double damage = RollBaseDamage(*attacker, *target).base;
    const StrikeType strike{.kind = DamageFilter::PHYSIC, .subtypes = PHYSIC_TYPE::MELEE_NORMAL};
    damage = damage *
             (COMBAT_CALC_UNIT + SumCorrections(*attacker, *target, KeyOf(SP_CONDITION::DMG_ADD), strike)) /
             COMBAT_CALC_UNIT;
    damage = damage * MultiplyCorrections(*attacker, *target, KeyOf(SP_CONDITION::DMG_MUL), strike);
    damage = damage * (COMBAT_CALC_UNIT + times) / COMBAT_CALC_UNIT;
    if (attacker->type == SOLDIER_TYPE::RANGED) damage = damage - damage * 30 / 100;
    damage = RoundToWholeDamage(*attacker, damage);

    target->Damage(-damage);
    target->damageTaken = damage;
    attacker->damageDealt = damage;
    attacker->CheckTrigger(TRIG_TIMING::CATK_AFTER_DAMAGE);
    target->CheckTrigger(TRIG_TIMING::CATK_AFTER_DAMAGE_DEF);
    for (const auto& [unit, share] :
         {std::pair(attacker, ATTR_TYPE::DRAIN), std::pair(target, ATTR_TYPE::REGEN)})
        if (unit->attributes[share] > 0)
            unit->Damage(std::floor(damage * unit->attributes[share] / COMBAT_CALC_UNIT));
    EndStrike(*attacker, *target);
    return true;
}

}  // namespace battle
