// Damage and healing by a hero's magic on a soldier stack.
#include <algorithm>
#include <cmath>

#include "battle/buff/effect.h"
#include "battle/buff/ids.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/buff/kinds/strike.h"
#include "battle/buff/magicnumber.h"
#include "battle/field.h"
#include "battle/hero.h"
#include "battle/soldier.h"
#include "battle/team.h"

namespace battle {
namespace {

constexpr double growUnit = 1000;  // the attribute "magicgrow" is in thousandths

struct MagicDamage final : EffectKind {
    int type;
    std::optional<ATTR_TYPE> attrtype;
    std::string attrKey;
    Formula value, extrafactor;
    std::vector<int> racelist, typelist;
    double valuestackmax, extraracefactor;

    explicit MagicDamage(const KindParams& params)
        : type(params.Int("type")),
          attrtype(AttrOfKey(params.params.Text("attrtype"))),
          attrKey(params.params.Text("attrtype")),
          value(params.Value("value")),
          extrafactor(params.Value("extrafactor")),
          racelist(params.Ints("racelist")),
          typelist(params.Ints("typelist")),
          valuestackmax(params.Number("valuestackmax")),
          extraracefactor(params.Number("extraracefactor")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        if (when != TRIG_TYPE::EFFECT) return true;
        CombatHero* hero = effect.m_tSource->AsHero();
        CombatSoldier* target = effect.m_tOwner->AsSoldier();
        if (!hero || !target) return false;
        effect.Log("magic damage");
        BeginStrike(*hero, *target);
        hero->CheckTrigger(TRIG_TIMING::BEFORE_ACCURACY);
        target->CheckTrigger(TRIG_TIMING::BEFORE_ACCURACY_DEF);
        hero->CheckTrigger(TRIG_TIMING::AFTER_ACCURACY);
        target->CheckTrigger(TRIG_TIMING::AFTER_ACCURACY_DEF);

        double damage = UnmodifiedDamage(effect, *hero, *target);
        const StrikeType strike{.kind = DamageFilter::MAGIC, .subtypes = type};
        damage = damage *
                 (COMBAT_CALC_UNIT + SumCorrections(*hero, *target, KeyOf(SP_CONDITION::DMG_ADD), strike)) /
                 COMBAT_CALC_UNIT;
        damage = damage * MultiplyCorrections(*hero, *target, KeyOf(SP_CONDITION::DMG_MUL), strike);
        double rate = extrafactor.IsFunction() ? extrafactor.ForLevel(effect.m_nLevel) : COMBAT_CALC_UNIT;
        rate += extraracefactor * CountMatchingStacks(*target);
        damage = damage * rate / COMBAT_CALC_UNIT;
        const bool critical = RollCriticalHit(effect, *hero, *target, damage);
        DealDamage(effect, *hero, *target, RoundToWholeDamage(*target, damage), critical);
        EndStrike(*hero, *target);
        return true;
    }

  private:
    double UnmodifiedDamage(BuffEffect& effect, CombatHero& hero, CombatSoldier& target) const {
        const double magic = attrtype ? hero.attributes[*attrtype] : 0;
        // If the target's side has no hero, its resistance equals the attacker's magic.
        const BuffOwner* other = target.field->GetTeamHero(target.isDefend);
        const double defmagic =
            other && attrtype && other->attributes.Has(*attrtype) ? other->attributes[*attrtype] : magic;
        double base = 0;
        if (value.IsFunction())
            base = value(effect.m_nLevel, magic, GetNum(hero.level), target, defmagic, hero.level,
                         hero.attributes[ATTR_TYPE::MAGICGROW] / growUnit,
                         GetNum2(hero.level, effect, hero, target), hero);
        effect.Log("magic:%f", magic);
        effect.Log("attrType ==%s defmagic:%f", attrKey, defmagic);
        effect.Log("base damage:%f", base);
        return base;
    }

    // Counts stacks on the target's side. Each stack whose race is in `racelist` counts. Stacks whose race is
    // only in `typelist` count once for each soldier template.
    double CountMatchingStacks(const CombatSoldier& target) const {
        if (extraracefactor == 0 || (racelist.empty() && typelist.empty())) return 0;
        const auto& soldiers = target.field->GetTeam(target.isDefend)->m_tSoldiers;
        std::vector<int> counted;
        double count = 0;
        for (const auto& soldier : soldiers)
            if (Contains(racelist, soldier->race)) {
                ++count;
                counted.push_back(soldier->tmplid);
            }
        for (const auto& soldier : soldiers)
            if (Contains(typelist, soldier->race) && !Contains(counted, soldier->tmplid)) {
                ++count;
                counted.push_back(soldier->tmplid);
            }
        return valuestackmax != 0 ? std::min(count, valuestackmax) : count;
    }

    static bool RollCriticalHit(BuffEffect& effect, CombatHero& hero, CombatSoldier& target, double& damage) {
        const Critical critical = CriticalChance(hero, target);
        if (!(critical.chance > 0)) return false;
        effect.Log("critical percent:%f", critical.chance);
        if (!(hero.field->RandomNum(COMBAT_CALC_UNIT) < critical.chance)) return false;
        damage = damage * (1.5 * COMBAT_CALC_UNIT + critical.times) / COMBAT_CALC_UNIT;
        effect.Log("critical!!! damage:%f", damage);
        hero.CheckTrigger(TRIG_TIMING::AFTER_CRITICAL);
        target.CheckTrigger(TRIG_TIMING::AFTER_CRITICAL_DEF);
        hero.ShowCritical();
        return true;
    }

    static void DealDamage(BuffEffect& effect, CombatHero& hero, CombatSoldier& target, double damage,
                           bool critical) {
        target.Damage(-damage, critical);
        effect.Log("edtCbt:magic damage  final damage=%f", damage);
        target.damageTaken = damage;
        hero.damageDealt = damage;
        hero.CheckTrigger(TRIG_TIMING::AFTER_DAMAGE);
        target.CheckTrigger(TRIG_TIMING::AFTER_DAMAGE_DEF);
        if (const double regen = target.attributes[ATTR_TYPE::REGEN]; regen > 0)
            target.Damage(std::floor(damage * regen / COMBAT_CALC_UNIT));
    }
};

struct MagicHeal final : EffectKind {
    int type;
    Formula value;
    explicit MagicHeal(const KindParams& params) : type(params.Int("type")), value(params.Value("value")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        if (when != TRIG_TYPE::EFFECT) return true;
        CombatHero* hero = effect.m_tSource->AsHero();
        CombatSoldier* target = effect.m_tOwner->AsSoldier();
        if (!hero || !target) return false;
        if (target->IsSPParamRef(SP_PARAMS_REF::NO_HEAL)) return true;
        effect.Log("magic damage");  // sic: the server logs the same text
        const double magic = hero->attributes[ATTR_TYPE::MAG];
        double heal = 0;
        if (value.IsFunction())
            heal = value(effect.m_nLevel, magic, GetNum(hero->level), *target, hero->level,
                         hero->attributes[ATTR_TYPE::MAGICGROW] / growUnit,
                         GetNum2(hero->level, effect, *hero, *target));
        effect.Log("magic:%f", magic);
        const StrikeType strike{.kind = DamageFilter::ANY, .subtypes = type, .filters = false};
        heal = heal *
               (COMBAT_CALC_UNIT + SumCorrections(*hero, *target, KeyOf(SP_CONDITION::HEAL_ADD), strike)) /
               COMBAT_CALC_UNIT;
        heal = RoundToWholeDamage(*target, heal);
        target->Damage(heal);
        effect.Log("edtCbt:magic heal final damage=%f", heal);
        return true;
    }
};

}  // namespace

KindPtr MakeMagicDamage(const KindParams& params) { return std::make_unique<MagicDamage>(params); }
KindPtr MakeMagicHeal(const KindParams& params) { return std::make_unique<MagicHeal>(params); }

}  // namespace battle
