#include "battle/buff/owner.h"

#include <algorithm>
#include <charconv>

#include "battle/buff/effect.h"
#include "battle/buff/ids.h"
#include "battle/buff/trigger.h"
#include "battle/field.h"
#include "battle/hero.h"
#include "battle/soldier.h"

namespace battle {
namespace {

constexpr const char* ownerModule = "buffowner";

auto PlaceOf(auto& buffs, int tmplid) {
    return std::lower_bound(buffs.begin(), buffs.end(), tmplid,
                            [](const EffectPtr& buff, int id) { return buff->m_tTmpl->tmplid < id; });
}

size_t TimingIndex(TRIG_TIMING timing) {
    const int number = static_cast<int>(timing);
    // Triggers with an unknown timing go to slot 0, which is never checked.
    return number >= 1 && number <= TRIG_TIMING_COUNT ? static_cast<size_t>(number) : 0;
}

}  // namespace

BuffOwner::BuffOwner(BUFF_OWNER type, CombatLog& log) : m_nType(type), m_log(log) {}
BuffOwner::~BuffOwner() = default;

CombatSoldier* BuffOwner::AsSoldier() {
    return m_nType == BUFF_OWNER::SOLDIER ? static_cast<CombatSoldier*>(this) : nullptr;
}
CombatHero* BuffOwner::AsHero() {
    return m_nType == BUFF_OWNER::HERO ? static_cast<CombatHero*>(this) : nullptr;
}

double BuffOwner::AddedGroupTime(int group) const {
    const NamedNumbers& params = m_tSPCondition.SP_PARAMS;
    return group == 0 || params.Empty() ? 0 : params.Get(GroupTimeName(group));
}

EffectPtr BuffOwner::GetBuff(int tmplid) const {
    auto place = PlaceOf(m_tBuffs, tmplid);
    return place != m_tBuffs.end() && (*place)->m_tTmpl->tmplid == tmplid ? *place : nullptr;
}

void BuffOwner::AddBuff(const EffectPtr& effect) {
    const int tmplid = effect->m_tTmpl->tmplid;
    auto place = PlaceOf(m_tBuffs, tmplid);
    if (place != m_tBuffs.end() && (*place)->m_tTmpl->tmplid == tmplid)
        *place = effect;
    else
        m_tBuffs.insert(place, effect);
    OnBuffChange();
}

void BuffOwner::RemoveBuff(int tmplid) {
    const EffectPtr removed = GetBuff(tmplid);
    if (!removed) return;
    m_tBuffs.erase(PlaceOf(m_tBuffs, tmplid));
    removed->Reset();
    OnBuffChange();
}

void BuffOwner::EndBuff(BuffEffect& effect) {
    const script::ObjectPtr alive = effect.shared_from_this();
    effect.Trig(TRIG_TYPE::EXIT);
    RemoveBuff(effect.m_tTmpl->tmplid);
}

void BuffOwner::AddTrigger(const TriggerPtr& trigger) {
    trigger->armed = true;
    m_tTriggerCheckList[TimingIndex(trigger->m_tTmpl->timing)].push_back(trigger);
}

// Disarms the trigger at once. It stays in the check list until the next check of its timing.
void BuffOwner::RemoveTrigger(BuffTrigger& trigger) {
    Log(ownerModule, "remove trigger:%d", trigger.m_tTmpl->tmplid);
    if (!std::exchange(trigger.armed, false)) return;
    trigger.Reset();
    if (trigger.m_tTmpl->rmeffect)
        for (int id : trigger.m_tTmpl->effectlist)
            if (const EffectPtr effect = GetBuff(id)) EndBuff(*effect);
}

std::vector<TriggerPtr> BuffOwner::Triggers() const {
    std::vector<TriggerPtr> triggers;
    for (const auto& list : m_tTriggerCheckList)
        std::copy_if(list.begin(), list.end(), std::back_inserter(triggers),
                     [](const TriggerPtr& trigger) { return trigger->armed; });
    return triggers;
}

int BuffOwner::CountBuffsInGroups(const std::vector<int>& groups) const {
    auto counts = [&](const auto& held) { return Contains(groups, held->m_tTmpl->group); };
    auto count = std::count_if(m_tBuffs.begin(), m_tBuffs.end(), counts);
    for (const auto& list : m_tTriggerCheckList)
        count += std::count_if(list.begin(), list.end(),
                               [&](const TriggerPtr& trigger) { return trigger->armed && counts(trigger); });
    return static_cast<int>(count);
}

void BuffOwner::CheckTrigger(TRIG_TIMING timing) {
    Log(ownerModule, "owner:%d, check trigger timing:%d", id, timing);
    // A trigger can add others, which wait for the next check, or remove some from this list.
    std::vector<TriggerPtr>& list = m_tTriggerCheckList[TimingIndex(timing)];
    size_t count = list.size();
    for (size_t i = 0; i < std::min(count, list.size());) {
        BuffTrigger& trigger = *list[i];
        if (trigger.armed) {
            ++i;
            trigger.CheckTrigger(timing);
        } else {
            list.erase(list.begin() + static_cast<std::ptrdiff_t>(i));
            --count;
        }
    }
}

EffectPtr BuffOwner::CreateBuff(BuffOwner& source, int tmplId, double level, const script::Table& params) {
    return BuffEffect::Create(*this, source, tmplId, level, params);
}

TriggerPtr BuffOwner::CreateBuffTrigger(BuffOwner& source, int tmplId, double level,
                                        const script::Table& params) {
    return BuffTrigger::Create(*this, source, tmplId, level, params);
}

void BuffOwner::ResetBuff() {
    for (const EffectPtr& effect : std::exchange(m_tBuffs, {})) effect->Reset();
    for (auto& list : m_tTriggerCheckList)
        for (const TriggerPtr& trigger : std::exchange(list, {})) {
            if (std::exchange(trigger->armed, false)) trigger->Reset();
        }
    m_tSPCondition = {};
    m_triggerIdSeq = 0;
}

void BuffOwner::ClearBuffs() {
    std::vector<EffectPtr> surviving;
    for (const EffectPtr& effect : std::vector<EffectPtr>(m_tBuffs)) {
        if (effect->m_tTmpl->kind && effect->m_tTmpl->kind->SurvivesDeath()) {
            surviving.push_back(effect);
            std::erase(m_tBuffs, effect);  // without Reset, so that its timer goes on
        }
        effect->Trig(TRIG_TYPE::EXIT);
    }
    ResetBuff();
    for (const EffectPtr& effect : surviving) {
        m_tBuffs.insert(PlaceOf(m_tBuffs, effect->m_tTmpl->tmplid), effect);
        effect->Trig(TRIG_TYPE::EFFECT);
    }
}

}  // namespace battle
