// The hit of one soldier stack on another.
#include <cmath>

#include "battle/buff/effect.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/buff/kinds/strike.h"
#include "battle/field.h"
#include "battle/skill.h"
#include "battle/soldier.h"

namespace battle {
namespace {

struct NormalDamage final : EffectKind {
    int type;
    Formula extrafactor;
    int criticalskilltype;  // 0: only the normal attack can be critical, 1: only other skills

    explicit NormalDamage(const KindParams& params)
        : type(params.Int("type")),
          extrafactor(params.Value("extrafactor")),
          criticalskilltype(params.Int("criticalskilltype", -1)) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        if (when != TRIG_TYPE::EFFECT) return true;
        CombatSoldier* attacker = effect.m_tSource->AsSoldier();
        CombatSoldier* target = effect.m_tOwner->AsSoldier();
        if (!attacker || !target) return false;
        effect.Log("normal damage");
        BeginStrike(*attacker, *target);
        if (!RollHit(effect, *attacker, *target)) return false;

        double damage = RollDamage(effect, *attacker, *target);
        const bool critical = RollCriticalHit(effect, *attacker, *target, damage);
        constexpr double lost = 30;  // percent less damage to an adjacent target
        if (attacker->type == SOLDIER_TYPE::RANGED && Distance(*attacker, *target) == 1) {
            damage = damage - damage * lost / 100;
            effect.Log("edtCbt:reducepercent val=%f damage=%f", lost, damage);
        }
        DealDamage(effect, *attacker, *target, RoundToWholeDamage(*attacker, damage), critical);
        return true;
    }

  private:
    static bool RollHit(BuffEffect& effect, CombatSoldier& attacker, CombatSoldier& target) {
        attacker.CheckTrigger(TRIG_TIMING::BEFORE_ACCURACY);
        target.CheckTrigger(TRIG_TIMING::BEFORE_ACCURACY_DEF);
        const double accuracy =
            attacker.attributes[ATTR_TYPE::ACCURACY] - target.attributes[ATTR_TYPE::DODGE];
        if (accuracy < COMBAT_CALC_UNIT) {
            effect.Log("accuracy percent:%d", accuracy);
            if (accuracy <= attacker.field->RandomNum(COMBAT_CALC_UNIT)) {
                target.CheckTrigger(TRIG_TIMING::DODGE);
                attacker.ShowMiss();
                return false;
            }
        }
        attacker.CheckTrigger(TRIG_TIMING::AFTER_ACCURACY);
        target.CheckTrigger(TRIG_TIMING::AFTER_ACCURACY_DEF);
        return true;
    }

    double RollDamage(BuffEffect& effect, CombatSoldier& attacker, CombatSoldier& target) const {
        const BaseDamage rolled = RollBaseDamage(attacker, target);
        effect.Log("attack soldier count:%d", attacker.count);
        effect.Log("attack soldier infoCount:%f", rolled.size);
        effect.Log("min damage:%d max damage:%d", attacker.attributes[ATTR_TYPE::DMGMIN],
                   attacker.attributes[ATTR_TYPE::DMGMAX]);
        effect.Log("attack:%f defence:%f", rolled.attack, rolled.defence);
        effect.Log("edtCbt:dmgmin damage=%f", rolled.low);
        effect.Log("edtCbt:dmgmax damage=%f", rolled.high);
        effect.Log("edtCbt:base damage=%f", rolled.base);

        const StrikeType strike{.kind = DamageFilter::PHYSIC, .subtypes = type, .logged = true};
        const double added = SumCorrections(attacker, target, KeyOf(SP_CONDITION::DMG_ADD), strike);
        double damage = rolled.base * (COMBAT_CALC_UNIT + added) / COMBAT_CALC_UNIT;
        effect.Log("edtCbt:add val=%f damage=%f", added, damage);
        const double factor = MultiplyCorrections(attacker, target, KeyOf(SP_CONDITION::DMG_MUL), strike);
        damage = damage * factor;
        effect.Log("edtCbt:multiply val=%f damage=%f", factor, damage);
        const double rate =
            extrafactor.IsFunction() ? extrafactor.ForLevel(effect.m_nLevel) : COMBAT_CALC_UNIT;
        damage = damage * rate / COMBAT_CALC_UNIT;
        effect.Log("edtCbt:extrafactor val=%f damage=%f", rate, damage);
        return damage;
    }

    bool RollCriticalHit(BuffEffect& effect, CombatSoldier& attacker, CombatSoldier& target,
                         double& damage) const {
        const CombatSkill* skill = attacker.m_curSkill;
        if (criticalskilltype == 0 && !(skill && skill->isNormal)) return false;
        if (criticalskilltype == 1 && !(skill && !skill->isNormal)) return false;
        const Critical critical = CriticalChance(attacker, target);
        if (!(critical.chance > 0)) return false;
        effect.Log("critical percent:%f", critical.chance);
        if (!(attacker.field->RandomNum(COMBAT_CALC_UNIT) < critical.chance)) return false;
        effect.Log("pre!!! damage:%f", damage);
        damage = damage * (1.5 * COMBAT_CALC_UNIT + critical.times) / COMBAT_CALC_UNIT;
        effect.Log("edtCbt:critical val=%f damage=%f", critical.times, damage);
        attacker.CheckTrigger(TRIG_TIMING::AFTER_CRITICAL);
        target.CheckTrigger(TRIG_TIMING::AFTER_CRITICAL_DEF);
        return true;
    }

    static void DealDamage(BuffEffect& effect, CombatSoldier& attacker, CombatSoldier& target, double damage,
                           bool critical) {
        target.Damage(-damage, critical);
        for (const auto& [unit, name] : {std::pair(&attacker, "attack"), std::pair(&target, "defence")}) {
            effect.EditorLog("edtCbt:%s soldier: %d effect tmplId ==%d", name, unit->tmplid,
                             effect.m_tTmpl->tmplid);
            effect.EditorLog("edtCbt:%s isDefence: %s", name, unit->isDefend ? "111111" : "000000");
        }
        effect.Log("edtCbt:final damage=%f", damage);
        target.damageTaken = damage;
        attacker.damageDealt = damage;
        attacker.CheckTrigger(TRIG_TIMING::AFTER_DAMAGE);
        target.CheckTrigger(TRIG_TIMING::AFTER_DAMAGE_DEF);

        if (const double drain = attacker.attributes[ATTR_TYPE::DRAIN]; drain > 0)
            attacker.Damage(std::floor(damage * drain / COMBAT_CALC_UNIT), critical);
        if (const double regen = target.attributes[ATTR_TYPE::REGEN]; regen > 0) {
            const double heal = std::floor(damage * regen / COMBAT_CALC_UNIT);
            target.Damage(heal, critical);
            damage -= heal;
        }
        EndStrike(attacker, target);
        RollCounterAttack(attacker, target, damage);
    }

    // Draws whether the target counters the attack. A target that survives next to its attacker may counter
    // at its next chance to act.
    static void RollCounterAttack(CombatSoldier& attacker, CombatSoldier& target, double damage) {
        const std::optional<ChanceTimes>& counter = target.m_tSPCondition.COUNTER;
        if (!counter || target.CanBeKill(damage)) return;
        const std::optional<int> distance = Distance(attacker, target);
        if (!distance || *distance > 1) return;
        const double chance = counter->prob - attacker.attributes[ATTR_TYPE::COUNTER_RISIST];
        if (chance > 0 && attacker.field->RandomNum(COMBAT_CALC_UNIT) < chance)
            target.counterAtkTargets.push_back({&attacker, counter->times});
    }
};

}  // namespace

KindPtr MakeNormalDamage(const KindParams& params) { return std::make_unique<NormalDamage>(params); }

}  // namespace battle
