#include "battle/buff/kinds/strike.h"

#include <algorithm>
#include <cmath>

#include "battle/field.h"
#include "battle/hex.h"
#include "battle/skill.h"
#include "battle/soldier.h"

namespace battle {
namespace {

double Round(double value) { return std::floor(value + 0.5); }

// Returns the ratio of attack to defence, within 0.25 to 4. 0 against 0 counts as equal strength.
double AttackToDefenceRatio(double attack, double defence) {
    if (attack == 0 && defence == 0) return 1;
    return std::clamp(attack / defence, 0.25, 4.0);
}

}  // namespace

BaseDamage RollBaseDamage(CombatSoldier& attacker, CombatSoldier& target) {
    const Attributes& own = attacker.attributes;
    BaseDamage damage;
    damage.attack = own[ATTR_TYPE::ATK];
    damage.defence = target.attributes[ATTR_TYPE::DEF];
    const double initial = std::max(1.0, attacker.initCount);
    const double ratio = AttackToDefenceRatio(damage.attack, damage.defence);
    const double lowest = own[ATTR_TYPE::DMGMIN];
    const double highest = own.Has(ATTR_TYPE::DMGMAX) ? own[ATTR_TYPE::DMGMAX] : lowest;
    damage.size = initial * std::sqrt(std::max(0.0, attacker.count) / initial);
    damage.low = Round(lowest * ratio * damage.size);
    damage.high = Round(highest * ratio * damage.size);

    const Conditions& conditions = attacker.m_tSPCondition;
    if (conditions.MAX_DMG > 0 && conditions.MIN_DMG == 0)
        damage.base = damage.high;
    else if (conditions.MIN_DMG > 0 && conditions.MAX_DMG == 0)
        damage.base = damage.low;
    else
        damage.base = damage.low + attacker.field->RandomNum(damage.high - damage.low + 1);
    return damage;
}

void BeginStrike(BuffOwner& attacker, BuffOwner& target) {
    attacker.role = ROLE::ATK;
    target.role = ROLE::DEF;
    attacker.enemy = &target;
    target.enemy = &attacker;
}

void EndStrike(BuffOwner& attacker, BuffOwner& target) {
    attacker.role = target.role = ROLE::NONE;
    attacker.enemy = target.enemy = nullptr;
}

Critical CriticalChance(const BuffOwner& attacker, const BuffOwner& target) {
    const ChanceTimes held = attacker.m_tSPCondition.CRITICAL.value_or(ChanceTimes());
    Critical critical{held.prob - target.attributes[ATTR_TYPE::CRITICAL_RISIST], held.times};
    if (const CombatSkill* skill = attacker.m_curSkill)
        critical.chance += attacker.GetSPParam(skill->isNormal ? SP_PARAMS::BASE_SKILL_CRITICALPROB
                                                               : SP_PARAMS::SKILL_CRITICALPROB);
    return critical;
}

double RoundToWholeDamage(const BuffOwner& unit, double amount) {
    if (!std::isfinite(amount)) {
        unit.Log("buffhandle", "refused amount %f", amount);
        return 1;
    }
    return std::max(1.0, Round(amount));
}

std::optional<int> Distance(const CombatSoldier& a, const CombatSoldier& b) {
    if (!a.tile || !b.tile) return {};
    return hex_distance(a.tile->m_tCoord, b.tile->m_tCoord);
}

}  // namespace battle
