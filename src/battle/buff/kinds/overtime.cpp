// Damage and healing that repeat whenever the effect is applied again.
#include <cmath>

#include "battle/buff/effect.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/buff/kinds/strike.h"
#include "battle/field.h"
#include "battle/soldier.h"

namespace battle {
namespace {

struct DamageOverTime final : EffectKind {
    int type;
    Formula value;
    explicit DamageOverTime(const KindParams& params)
        : type(params.Int("type")), value(params.Value("value")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner) return false;
        if (when == TRIG_TYPE::EXIT) return true;
        const bool again = when == TRIG_TYPE::STACK;
        if (again && !effect.damage) return true;
        const double amount = again ? *effect.damage : RollDamage(effect, *owner);
        if (amount < 0 && owner->m_tSPCondition.DECAY > 0) return true;  // decay prevents healing
        if (again) effect.Log("edtCbt:final dot damage=%s", base::NumberText(-amount));
        effect.damage = std::floor(amount + 0.5);
        owner->Damage(-*effect.damage);
        return true;
    }

  private:
    double RollDamage(BuffEffect& effect, CombatSoldier& owner) const {
        BuffOwner& source = *effect.m_tSource;
        double amount = 0;
        if (value.IsFunction()) {
            const double low = EvaluateDamage(effect, owner, ATTR_TYPE::DMGMIN),
                         high = EvaluateDamage(effect, owner, ATTR_TYPE::DMGMAX);
            amount = low + source.field->RandomNum(high - low + 1);
        }
        double added = 0;
        for (const CorrectionPtr& entry :
             MergeStrikeCorrections(source, &owner, KeyOf(SP_CONDITION::DOT_ADD)))
            if (entry->type == type) added += entry->value;
        const StrikeType strike{.kind = DamageFilter::PHYSIC, .subtypes = type, .logged = true};
        added += SumCorrections(source, owner, KeyOf(SP_CONDITION::DMG_ADD), strike);
        amount = amount * (COMBAT_CALC_UNIT + added) / COMBAT_CALC_UNIT;
        const double factor = MultiplyCorrections(source, owner, KeyOf(SP_CONDITION::DMG_MUL), strike);
        amount = amount * factor;
        if (!std::isfinite(amount)) amount = 0;
        effect.Log("edtCbt:multiply val=%f damage=%f", factor, amount);
        return amount;
    }

    double EvaluateDamage(const BuffEffect& effect, const CombatSoldier& owner, ATTR_TYPE damage) const {
        BuffOwner& source = *effect.m_tSource;
        const double count = source.AsSoldier() ? source.AsSoldier()->count : 0;
        return std::floor(value(effect.m_nLevel, source.attributes[damage], count, owner, effect.Params()) +
                          0.5);
    }
};

// Deals damage worth a number of the owner's soldiers.
struct Kill final : EffectKind {
    Formula value;
    explicit Kill(const KindParams& params) : value(params.Value("value")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner) return false;
        if (when != TRIG_TYPE::EFFECT || !value.IsFunction()) return true;
        const double soldiers =
            value(effect.m_nLevel, owner->count, owner->initCount, *effect.m_tSource, *owner);
        const double amount = soldiers * owner->attributes[ATTR_TYPE::HP];
        if (amount > 0) owner->Damage(-amount);
        return true;
    }
};

}  // namespace

KindPtr MakeDamageOverTime(const KindParams& params) { return std::make_unique<DamageOverTime>(params); }
KindPtr MakeKill(const KindParams& params) { return std::make_unique<Kill>(params); }

}  // namespace battle
