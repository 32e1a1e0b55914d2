// Marks, flags and states that influence how units choose targets and act.
#include "battle/buff/effect.h"
#include "battle/buff/ids.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/field.h"
#include "battle/skill.h"
#include "battle/soldier.h"

namespace battle {
namespace {

void UpdateCounter(int& counter, TRIG_TYPE when) {
    if (when != TRIG_TYPE::EXIT)
        ++counter;
    else if (counter > 0)
        --counter;
}

struct Mark final : EffectKind {
    std::vector<int> soldierType;
    double markRange;
    bool complete;
    explicit Mark(const KindParams& params)
        : soldierType(params.Ints("soldierType")),
          markRange(params.Number("markRange")),
          complete(params.Has("soldierType") && params.Has("markRange")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner || !complete) return false;
        owner->field->ShapeChange();
        Marks& marks = owner->m_tSPCondition.MARKED;
        for (int type : soldierType)
            if (when != TRIG_TYPE::EXIT)
                marks.Add(effect.m_tTmpl->group, type, markRange);
            else
                marks.Remove(effect.m_tTmpl->group, type, markRange);
        return true;
    }
};

// States that make the stack choose a new target.
struct Retarget final : EffectKind {
    int Conditions::* count;
    bool survivesDeath;
    Retarget(int Conditions::* count, bool survivesDeath) : count(count), survivesDeath(survivesDeath) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner) return false;
        UpdateCounter(owner->m_tSPCondition.*count, when);
        owner->ShapeChange();
        return true;
    }
    bool SurvivesDeath() const override { return survivesDeath; }
};

struct SPParamsRef final : EffectKind {
    std::string refKey;
    explicit SPParamsRef(const KindParams& params) : refKey(params.params.Text("refKey")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        if (!effect.m_tOwner->AsSoldier() || refKey.empty()) return false;
        NamedNumbers& flags = effect.m_tOwner->m_tSPCondition.SP_PARAMS_REF;
        double& holders = flags.FindOrAdd(refKey);
        holders = std::max(0.0, holders + (when == TRIG_TYPE::EXIT ? -1 : 1));
        return true;
    }
};

// Reports success without changing the chance of extra strikes, because the server's simulation does the
// same.
struct Shackles final : EffectKind {
    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        effect.Log("Shackles Buff trigType:%.1f", when);
        return effect.m_tOwner->AsSoldier() != nullptr;
    }
};

// Prevents the effect's source from acting, not its owner.
struct RefuseAction final : EffectKind {
    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        if (!effect.m_tOwner->AsSoldier()) return false;
        UpdateCounter(effect.m_tSource->m_tSPCondition.REFUSE_ACTION, when);
        return true;
    }
};

struct PlagueDiffuse final : EffectKind {
    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner) return false;
        int& skill = owner->m_tSPCondition.PLAGUE_DIFFUSE;
        if (when == TRIG_TYPE::EXIT) {
            skill = 0;
            return true;
        }
        if (!owner->m_curSkill || owner->m_curSkill->isNormal) return false;
        skill = owner->m_curSkill->m_tTmpl->id;
        return true;
    }
};

}  // namespace

KindPtr MakeMark(const KindParams& params) { return std::make_unique<Mark>(params); }
KindPtr MakeConfuse(const KindParams&) { return std::make_unique<Retarget>(&Conditions::CONFUSED, false); }
KindPtr MakeDecay(const KindParams&) { return std::make_unique<Retarget>(&Conditions::DECAY, true); }
KindPtr MakeSPParamsRef(const KindParams& params) { return std::make_unique<SPParamsRef>(params); }
KindPtr MakeShackles(const KindParams&) { return std::make_unique<Shackles>(); }
KindPtr MakeRefuseAction(const KindParams&) { return std::make_unique<RefuseAction>(); }
KindPtr MakePlagueDiffuse(const KindParams&) { return std::make_unique<PlagueDiffuse>(); }

}  // namespace battle
