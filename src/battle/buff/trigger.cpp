#include "battle/buff/trigger.h"

#include <cmath>

#include "battle/buff/triggerhandle.h"
#include "battle/field.h"

namespace battle {
namespace {

constexpr const char* triggerModule = "bufftrigger";
constexpr int endlessCalls = 16777215;

}  // namespace

BuffTrigger::BuffTrigger(TriggerTmplPtr tmpl, BuffOwner& owner, BuffOwner& source)
    : m_nId(owner.PopTriggerId()), m_tTmpl(std::move(tmpl)), m_tOwner(&owner), m_tSource(&source) {}
BuffTrigger::~BuffTrigger() = default;

TriggerPtr BuffTrigger::Create(BuffOwner& owner, BuffOwner& source, int tmplId, double level,
                               const script::Table& params) {
    owner.Log(triggerModule, "create buff trigger owner %.1f, source %.1f, tmplid %.1f, level %.1f", owner.id,
              source.id, tmplId, level);
    TriggerTmplPtr tmpl = owner.field->m_BuffGetter->GetTriggerTmpl(tmplId);
    if (!tmpl) {
        owner.Log(triggerModule, "buff trigger tmpl %d not exist", tmplId);
        return nullptr;
    }
    auto trigger = std::make_shared<BuffTrigger>(std::move(tmpl), owner, source);
    const BuffTriggerTmpl& data = *trigger->m_tTmpl;
    trigger->m_params = params;
    trigger->m_nRemainTimes = data.maxtimes == -1 ? -1 : data.maxtimes + owner.AddedGroupTime(data.group);
    trigger->UpdateLevel(level);
    if (data.delay > 0) trigger->m_coldTime = owner.field->m_nCombatLogicTime + data.delay;
    owner.AddTrigger(trigger);
    if (data.timing == TRIG_TIMING::IMMEDIATE)
        trigger->CheckTrigger(TRIG_TIMING::IMMEDIATE);
    else if (data.timing == TRIG_TIMING::UPDATE)
        trigger->StartUpdates();
    return trigger;
}

void BuffTrigger::StartUpdates() {
    constexpr double frame = 33;  // ms; a logic frame, rounded down
    const bool sure = m_nTrigProb >= COMBAT_CALC_UNIT && m_tTmpl->type == TRIG_DEFINES::DEFAULT;
    double period = frame;
    if (m_tTmpl->update_interval > 0)
        period = std::floor(m_tTmpl->update_interval);
    else if (sure && m_tTmpl->inverval > 0)
        period = std::floor(m_tTmpl->inverval);
    CombatField& field = *m_tOwner->field;
    field.m_logicTimers.Start(
        updateTimer, field.m_nCombatLogicTime, [this] { CheckTrigger(TRIG_TIMING::UPDATE); }, endlessCalls,
        std::max(1.0, period));
}

void BuffTrigger::UpdateLevel(double level) {
    CombatField& field = *m_tOwner->field;
    m_nLevel = level;
    m_timer.Stop();
    if (m_tTmpl->lasttimefunc.IsFunction())
        field.m_logicTimers.Start(m_timer, field.m_nCombatLogicTime + m_tTmpl->lasttimefunc.ForLevel(level),
                                  [this] { m_tOwner->RemoveTrigger(*this); });
    m_coldTime = 0;
    m_nTrigProb = m_tTmpl->trigprobfunc.IsFunction() ? m_tTmpl->trigprobfunc.ForLevel(level) : 0;
}

void BuffTrigger::CheckTrigger(TRIG_TIMING timing) {
    const BuffTriggerTmpl& tmpl = *m_tTmpl;
    CombatField& field = *m_tOwner->field;
    m_tOwner->Log(triggerModule, "check trigger:%d, timing:%d", tmpl.tmplid, timing);
    if (m_coldTime > field.m_nCombatLogicTime) return;
    m_coldTime = 0;
    if (m_nRemainTimes == 0) return;
    if (!tmpl.condition || !tmpl.condition->IsMet(*m_tOwner)) return;
    if (!(field.RandomNum(COMBAT_CALC_UNIT) < m_nTrigProb)) return;

    const TriggerPtr alive = shared_from_this();  // the effects may remove this trigger
    int index = 0;
    for (int effect : tmpl.effectlist) {
        m_tOwner->Log(triggerModule, "check trigger %d create buff index %d", tmpl.tmplid, ++index);
        m_tOwner->CreateBuff(*m_tSource, effect, m_nLevel, m_params);
    }
    if (m_nRemainTimes == 1) return m_tOwner->RemoveTrigger(*this);
    if (m_nRemainTimes > 1) --m_nRemainTimes;
    if (tmpl.inverval > 0) m_coldTime = field.m_nCombatLogicTime + tmpl.inverval;
}

}  // namespace battle
