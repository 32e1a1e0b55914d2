// Effects that respond to a hit, or that remove soldiers without one.
#include <algorithm>
#include <cmath>

#include "battle/buff/effect.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/buff/kinds/strike.h"
#include "battle/field.h"
#include "battle/projectile.h"
#include "battle/soldier.h"
#include "battle/team.h"

namespace battle {
namespace {

struct DmgReflection final : EffectKind {
    enum { IN_RANGE = 1, CURRENT_ENEMY = 2 };
    double number;
    Formula percent;
    bool hasPercent;
    double range;
    int reflectType;
    Animation anima;
    explicit DmgReflection(const KindParams& params)
        : number(params.Number("number", 1)),
          percent(params.Value("percent")),
          hasPercent(params.Has("percent")),
          range(params.Number("range")),
          reflectType(params.Int("reflectType")),
          anima{params.Int("animaid"), params.Int("animaanchor")} {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner) return false;
        if (when == TRIG_TYPE::EXIT) return true;
        const double share =
            hasPercent ? percent(effect.m_nLevel, *owner, *effect.m_tSource) : COMBAT_CALC_UNIT;
        const double reflected = owner->damageTaken.value_or(0) * share / COMBAT_CALC_UNIT;
        const std::vector<CombatSoldier*> targets = FindTargets(*owner);
        for (CombatSoldier* target : targets) {
            // Always heals one hit point, whatever was reflected, because the server's simulation does the
            // same.
            const double change =
                RoundToWholeDamage(*owner, -reflected / static_cast<double>(targets.size()));
            target->Damage(change);
            effect.EditorLog("edtCbt:dmg reflection damage=%f", change);
            target->PlayEffect(anima.id, anima.anchor);
        }
        return true;
    }

  private:
    std::vector<CombatSoldier*> FindTargets(const CombatSoldier& owner) const {
        std::vector<CombatSoldier*> targets;
        auto reached = [&](const CombatSoldier& enemy) {
            const std::optional<int> distance = Distance(owner, enemy);
            return enemy.Alive() && distance && *distance <= range;
        };
        if (reflectType == CURRENT_ENEMY) {
            CombatSoldier* enemy = owner.enemy ? owner.enemy->AsSoldier() : nullptr;
            if (enemy && reached(*enemy)) targets.push_back(enemy);
        }
        if (reflectType == IN_RANGE) {
            for (const auto& enemy : owner.field->GetTeam(!owner.isDefend)->m_tSoldiers)
                if (reached(*enemy)) targets.push_back(enemy.get());
            while (!targets.empty() && static_cast<double>(targets.size()) > number)
                owner.field->TakeRandomElement(targets);
        }
        return targets;
    }
};

struct DmgToHeal final : EffectKind {
    double percent;
    Animation anima;
    explicit DmgToHeal(const KindParams& params)
        : percent(params.Number("percent", COMBAT_CALC_UNIT)),
          anima{params.Int("animaid"), params.Int("animaanchor")} {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner) return false;
        if (when != TRIG_TYPE::EFFECT) return true;
        CombatSoldier* wounded = nullptr;
        for (const auto& soldier : owner->field->GetTeam(owner->isDefend)->m_tSoldiers)
            if (soldier->Alive() && soldier->count < soldier->initCount) wounded = soldier.get();
        if (!wounded) return true;
        const double heal =
            RoundToWholeDamage(*owner, owner->damageDealt.value_or(0) * percent / COMBAT_CALC_UNIT);
        wounded->Damage(heal);
        effect.EditorLog("edtCbt:dmgtoheal damage=%f", heal);
        wounded->PlayEffect(anima.id, anima.anchor);
        return true;
    }
};

// Responds to a hit with a projectile that applies an effect to the attacker.
struct DefenceShield final : EffectKind {
    int projectile, damagebuffid;
    explicit DefenceShield(const KindParams& params)
        : projectile(params.Int("projectile")), damagebuffid(params.Int("damagebuffid")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        effect.Log("Pursuit Buff trigType:%.1f", when);  // sic: the server logs the same text
        effect.Log("SP Condition %.1f Buff trigType:%.1f", SP_CONDITION::SHIELD, when);
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner || !effect.m_tSource->AsSoldier()) return false;
        if (when == TRIG_TYPE::EXIT) return true;
        CombatSoldier* enemy = owner->enemy ? owner->enemy->AsSoldier() : nullptr;
        if (!enemy) return false;
        const auto flight = projectile ? owner->field->GetProjectileTmpl(projectile) : nullptr;
        if (!flight || !damagebuffid) return true;
        effect.Log("create defence shiledid protileid %d damageid:%d", projectile, damagebuffid);
        Projectile::Launch(owner->GetPosition(), enemy->GetPosition(), *flight, *enemy->field,
                           enemy->isDefend,
                           [enemy, owner, id = damagebuffid] { enemy->CreateBuff(*owner, id, 1); });
        return true;
    }
};

void RemoveSoldiers(CombatSoldier& stack, double soldiers) {
    stack.initCount -= soldiers;
    stack.Damage(-soldiers * stack.attributes[ATTR_TYPE::HP]);
}

struct InitCountDmg final : EffectKind {
    Formula value;
    explicit InitCountDmg(const KindParams& params) : value(params.Value("value")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner) return false;
        if (when != TRIG_TYPE::EFFECT || !value.IsFunction()) return true;
        const double soldiers = std::floor(value(effect.m_nLevel, *owner));
        if (soldiers > 0)
            RemoveSoldiers(*owner, soldiers < owner->initCount ? soldiers : owner->initCount - 1);
        return true;
    }
};

struct SoldierCount final : EffectKind {
    Formula value;
    explicit SoldierCount(const KindParams& params) : value(params.Value("value")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner) return false;
        if (when != TRIG_TYPE::EFFECT || !value.IsFunction()) return true;
        CombatField& field = *owner->field;
        const bool side = owner->isDefend != owner->IsConfused();
        const double enemies = field.GetTeam(!side)->InitialSoldierCount();
        const size_t survive = field.GetTeam(side)->m_tSoldiers.size();
        const script::Function random = script::Function::Native([&field](script::Args args) {
            const double from = args[0].Number(), to = args[1].Number();
            return std::floor((field.RandomNum(to * 1000 - from * 1000) / 1000 + from) * 1000) / 1000;
        });
        double soldiers = std::floor(value(effect.m_nLevel, enemies, static_cast<double>(survive), random));
        if (!(soldiers > 0)) return true;
        static const CorrectionKey factors = KeyOf("weapon_multi");
        for (const CorrectionPtr& entry : MergeStrikeCorrections(*effect.m_tSource, owner, factors))
            soldiers = soldiers * (COMBAT_CALC_UNIT + entry->value) / COMBAT_CALC_UNIT;
        RemoveSoldiers(*owner, std::min(soldiers, owner->initCount));
        return true;
    }
};

}  // namespace

KindPtr MakeDmgReflection(const KindParams& params) { return std::make_unique<DmgReflection>(params); }
KindPtr MakeDmgToHeal(const KindParams& params) { return std::make_unique<DmgToHeal>(params); }
KindPtr MakeDefenceShield(const KindParams& params) { return std::make_unique<DefenceShield>(params); }
KindPtr MakeInitCountDmg(const KindParams& params) { return std::make_unique<InitCountDmg>(params); }
KindPtr MakeSoldierCount(const KindParams& params) { return std::make_unique<SoldierCount>(params); }

}  // namespace battle
