// States of a stack, and what it does while it waits.
#include <algorithm>

#include "battle/field.h"

namespace battle {
namespace {

constexpr double checkInterval = 100;

}  // namespace

void CombatSoldier::SwitchStatus(UNIT_STATUS status) {
    if (m_status == status) return;
    const UNIT_STATUS before = m_status;
    LeaveStatus(before);
    m_statusTimer.Stop();
    Log("soldier", "soldier:%d switch state: from %d to %d", id, before, status);
    m_status = status;
    EnterStatus(status);
}

void CombatSoldier::LeaveStatus(UNIT_STATUS status) {
    switch (status) {
        case UNIT_STATUS::USESKILL:
        case UNIT_STATUS::USEENTERSKILL:
            if (const SkillPtr skill = std::exchange(m_skillInUse, nullptr)) skill->StopUse();
            m_curSkill = nullptr;
            if (field->editerTestCombat && status == UNIT_STATUS::USESKILL)
                field->editerTestCombat->skillUsed = true;
            break;
        case UNIT_STATUS::MOVE:
            m_way = {};
            if (m_sprSoldier) m_sprSoldier->SetPosition(position, false);
            break;
        case UNIT_STATUS::DEAD:
            if (HexTile* where = std::exchange(deadTile, nullptr)) {
                if (where->SetSoldier(this))
                    SetPosition(hex_to_pixel(field->m_tMap->m_Layout, where->m_tCoord), false);
                field->ShapeChange();
                count = 1;
            }
            break;
        default: break;
    }
}

void CombatSoldier::EnterStatus(UNIT_STATUS status) {
    switch (status) {
        case UNIT_STATUS::WAIT: return StartWaiting();
        case UNIT_STATUS::DYING: return StartDying();
        case UNIT_STATUS::DEAD: return FinishDying();
        default: return;  // the code that starts a skill or a step does the rest
    }
}

void CombatSoldier::StartWaiting() {
    if (m_sprSoldier) m_sprSoldier->PlayAnimation("idle", true);
    CheckActions();
}

void CombatSoldier::CheckActions() {
    if (m_status != UNIT_STATUS::WAIT) return;
    field->m_combatTimers.Start(
        m_statusTimer, field->m_nCombatTime, [this] { CheckWaitStatus(); }, endless, checkInterval);
}

void CombatSoldier::StartDying() {
    constexpr double risingTime = 2000, dyingTime = 0.1;
    revive = 0;
    if (m_sprSoldier) m_sprSoldier->PlayAnimation("dead", false);
    CheckTrigger(TRIG_TIMING::DYING);
    if (m_status != UNIT_STATUS::DYING) return;
    if (revive > 0 && revive >= attributes[ATTR_TYPE::HP]) {
        field->m_combatTimers.Start(m_statusTimer, field->m_nCombatTime + risingTime,
                                    [this] { ReviveWith(revive); });
        return;
    }
    deadTile = tile;
    if (tile) tile->SetSoldier(nullptr);
    tile = nullptr;
    field->ShapeChange();
    field->CheckTriggerAll(TRIG_TIMING::UNIT_DYING);
    if (m_status == UNIT_STATUS::DYING)
        field->m_combatTimers.Start(m_statusTimer, field->m_nCombatTime + dyingTime,
                                    [this] { SwitchStatus(UNIT_STATUS::DEAD); });
}

void CombatSoldier::FinishDying() {
    CheckTrigger(TRIG_TIMING::DEAD);
    if (!IsDead()) return;
    if (m_sprSoldier) m_sprSoldier->ShowCount(false);
    ClearBuffs();
}

void CombatSoldier::CheckWaitStatus() {
    if (!field->IsFighting() || m_status != UNIT_STATUS::WAIT) return;
    if (m_glides) {
        if (field->m_nCombatTime < m_way.start + m_way.duration) return;
        m_glides = false;
        m_way = {};
    }
    if (!TryCounterAttack() && !TrySkill()) TryMove();
}

bool CombatSoldier::TryCounterAttack() {
    if (counterAtkTargets.empty()) return false;
    std::vector<CounterTarget> targets = std::exchange(counterAtkTargets, {});
    if (m_tSPCondition.REFUSE_ACTION > 0 || m_tSPCondition.DAZE > 0 || !Alive() || !tile) return false;
    const auto normal =
        std::find_if(skills.begin(), skills.end(), [](const SkillPtr& skill) { return skill->isNormal; });
    std::erase_if(targets, [this](const CounterTarget& counter) {
        const CombatSoldier& target = *counter.target;
        return !target.Alive() || !target.tile || hex_distance(tile->m_tCoord, target.tile->m_tCoord) > 1;
    });
    if (normal == skills.end() || targets.empty()) return false;
    m_counterNow = std::move(targets);
    UseSkill(*normal, UNIT_STATUS::USESKILL);
    return true;
}

bool CombatSoldier::TrySkill() {
    if (m_tSPCondition.DAZE > 0 || m_tSPCondition.REFUSE_ACTION > 0) return false;
    for (const SkillPtr& skill : skills)
        if (skill->PrepareUse()) {
            UseSkill(skill, UNIT_STATUS::USESKILL);
            return true;
        }
    return false;
}

bool CombatSoldier::TryEnterSkill() {
    if (m_status != UNIT_STATUS::WAIT || m_tSPCondition.DAZE > 0 || m_tSPCondition.REFUSE_ACTION > 0)
        return false;
    for (const SkillPtr& skill : enterSkills)
        if (skill->PrepareUse()) {
            UseSkill(skill, UNIT_STATUS::USEENTERSKILL);
            return true;
        }
    return false;
}

void CombatSoldier::UseSkill(const SkillPtr& found, UNIT_STATUS status) {
    const SkillPtr skill = found;
    if (EditorTest* test = field->editerTestCombat.get();
        test && status == UNIT_STATUS::USESKILL && test->skillUsed)
        test->isEnd = true;
    SwitchStatus(status);
    m_skillInUse = skill;
    if (!m_counterNow.empty()) return skill->StartCounter(std::exchange(m_counterNow, {}));
    m_curSkill = skill.get();
    skill->StartUse();
}

void CombatSoldier::OnSkillEnded() { SwitchStatus(UNIT_STATUS::WAIT); }

void CombatSoldier::OnBuffChange() {
    constexpr double delay = 0.1;
    if (m_skillInUse && !m_refreshTimer.IsRunning())
        field->m_combatTimers.Start(m_refreshTimer, field->m_nCombatTime + delay, [this] { RefreshSkill(); });
}

void CombatSoldier::RefreshSkill() {
    if (!m_skillInUse) return;
    if (m_tSPCondition.DAZE > 0)
        m_skillInUse->PauseUse();
    else
        m_skillInUse->ResumeUse();
}

}  // namespace battle
