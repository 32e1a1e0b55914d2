#include "battle/buff/effect.h"

#include "battle/buff/trigger.h"
#include "battle/field.h"
#include "battle/soldier.h"

namespace battle {
namespace {

constexpr const char* effectModule = "buffeffect";

// Returns whether the owner is immune to effects of this template. A random number is drawn whenever the
// owner has a chance of immunity, even if it doesn't protect from this template's group. Skipping the draw
// would change all later random numbers of the fight.
bool IsImmune(BuffOwner& owner, const BuffEffectTmpl& tmpl) {
    const Immunity& immunity = owner.m_tSPCondition.BUFF_IMMUNE;
    if (immunity.prob <= 0) return false;
    const double drawn = owner.field->RandomNum(COMBAT_CALC_UNIT);
    return drawn < immunity.prob && tmpl.group != 0 && immunity.immuneList.contains(tmpl.group);
}

// Effects can create effects. These limits keep faulty data from recursing until the program crashes.
struct Nesting {
    static constexpr int deepest = 50, mostAtOnce = 10000;
    static inline int depth = 0, made = 0;
    Nesting() { made = depth++ ? made + 1 : 0; }
    ~Nesting() { --depth; }
    bool IsTooDeep() const { return depth > deepest || made > mostAtOnce; }
};

// Returns the parameters of both tables; those in `given` replace those in `held`. Copies only when both
// tables exist, since most effects have no parameters.
script::Table MergeParams(const script::Table& held, const script::Table& given) {
    if (!given) return held;
    if (!held) return given;
    script::Table merged = script::Table::New();
    for (const script::Table& table : {held, given})
        for (const script::Entry& entry : table.Entries()) merged.Set(entry.key.Text(), entry.value);
    return merged;
}

}  // namespace

BuffEffect::BuffEffect(EffectTmplPtr tmpl, double level, BuffOwner& owner, BuffOwner& source)
    : m_tTmpl(std::move(tmpl)), m_nLevel(level), m_tSource(&source), m_tOwner(&owner) {}
BuffEffect::~BuffEffect() = default;

EffectPtr BuffEffect::Create(BuffOwner& owner, BuffOwner& source, int tmplId, double level,
                             const script::Table& params) {
    owner.Log(effectModule, "create buff owner:%d source:%d tmpl:%d level:%d", owner.id, source.id, tmplId,
              level);
    const EffectTmplPtr tmpl = owner.field->m_BuffGetter->GetEffectTmpl(tmplId);
    if (!tmpl) {
        owner.Log(effectModule, "buff tmpl %d not exist", tmplId);
        return nullptr;
    }
    const Nesting nesting;
    if (nesting.IsTooDeep()) {
        owner.Log(effectModule, "buff tmpl %d makes itself without end", tmplId);
        return nullptr;
    }
    if (IsImmune(owner, *tmpl)) {
        owner.Log(effectModule, "buff %d immune", tmplId);
        return nullptr;
    }
    EffectPtr effect = owner.GetBuff(tmpl->tmplid);
    if (!effect) {
        owner.Log(effectModule, "create new effect");
        if (!(tmpl->ownertype & static_cast<int>(owner.m_nType))) {
            owner.Log(effectModule,
                      "not commom owner type can't create buffeffect tOwner.m_nType:%d param nOwnerType:%d",
                      owner.m_nType, tmpl->ownertype);
            return nullptr;
        }
        effect = std::make_shared<BuffEffect>(tmpl, level, owner, source);
        effect->m_params = params;
        effect->Trig(TRIG_TYPE::EFFECT);
        owner.AddBuff(effect);
    } else {
        owner.Log(effectModule, "stack effect");
        if (!effect->ApplyAgain(source, level)) return effect;
        effect->m_params = MergeParams(effect->m_params, params);
        effect->Trig(TRIG_TYPE::STACK);
    }
    effect->SetLifetime(*tmpl, level);
    return effect;
}

bool BuffEffect::ApplyAgain(BuffOwner& source, double level) {
    m_nOldLevel = m_nLevel;
    switch (m_tTmpl->stack) {
        case STACK_TYPE::IGNORED: return false;
        case STACK_TYPE::ADD: m_nLevel += level; break;
        case STACK_TYPE::MAX:
            if (m_nLevel >= level) return false;
            m_nLevel = level;
            break;
        case STACK_TYPE::REPLACE: m_nLevel = level; break;
        default: return true;
    }
    m_tSource = &source;
    return true;
}

// Computes the lifetime from the latest application alone: from its own level, not the sum of all levels, and
// from its own template, which may differ from the held effect's. Never shortens the lifetime.
void BuffEffect::SetLifetime(const BuffEffectTmpl& applied, double level) {
    const double life =
        applied.lifebase + m_tOwner->AddedGroupTime(applied.group) + level * applied.lifegrowth;
    if (!(life >= 0)) return;
    const double end = m_tOwner->field->m_nCombatLogicTime + life;
    if (!m_timer.IsRunning())
        m_tOwner->field->m_logicTimers.Start(m_timer, end, [this] { OnBuffEnd(); });
    else if (m_timer.NextTime() < end)
        m_timer.Shift(end - m_timer.NextTime());
}

bool BuffEffect::Trig(TRIG_TYPE type) {
    const BuffEffectTmpl& tmpl = *m_tTmpl;
    m_tOwner->Log(effectModule, "Trig buff %d type:%d", tmpl.tmplid, type);
    const bool done = tmpl.kind && tmpl.kind->Run(*this, type);
    CombatSoldier* soldier = m_tOwner->AsSoldier();
    if (type == TRIG_TYPE::EXIT) {
        if (soldier && done && tmpl.exit.id > 0) soldier->PlayEffect(tmpl.exit.id, tmpl.exit.anchor);
        if (soldier && tmpl.loop.id > 0) soldier->StopLoopEffect(tmpl.loop.id, tmpl.tmplid);
    } else if (done) {
        if (soldier && tmpl.trig.id > 0) soldier->PlayEffect(tmpl.trig.id, tmpl.trig.anchor);
        m_tOwner->Log(effectModule, "Trig buff %d type:%d succeed! loopanimation id %d", tmpl.tmplid, type,
                      tmpl.loop.id);
        if (soldier && tmpl.loop.id > 0) soldier->PlayLoopEffect(tmpl.loop.id, tmpl.loop.anchor, tmpl.tmplid);
    }
    return done;
}

void BuffEffect::OnBuffEnd() { m_tOwner->EndBuff(*this); }

script::Value BuffEffect::ScriptGet(std::string_view name) {
    if (name == "m_nLevel") return m_nLevel;
    if (name == "m_nOldLevel") return m_nOldLevel;
    if (name == "m_tTmpl") return m_tTmpl->table;
    if (name == "m_params") return Params();
    if (name == "m_tOwner") return m_tOwner->shared_from_this();
    if (name == "m_tSource")
        return m_tSource ? script::Value(m_tSource->shared_from_this()) : script::Value();
    return {};
}

}  // namespace battle
