#include "battle/caster.h"

#include "battle/field.h"

namespace battle {

constexpr double tryInterval = 2000;  // ms of combat time

void Caster::Start() {
    if (m_skills.empty()) return;
    CombatField& field = *m_owner.field;
    field.m_combatTimers.Start(
        m_timer, field.m_nCombatTime + tryInterval, [this] { TrySkills(); }, endless, tryInterval);
}

void Caster::Stop() {
    m_timer.Stop();
    for (const SkillPtr& skill : m_skills) skill->StopUse();
    m_skills.clear();
}

void Caster::TrySkills() {
    if (!m_owner.field->IsFighting() || m_owner.m_tSPCondition.DISABLE > 0) return;
    for (const SkillPtr& skill : m_skills)
        if (skill->IsInUse()) return;
    for (const SkillPtr& skill : m_skills)
        if (skill->PrepareUse()) {
            m_owner.m_curSkill = skill.get();
            skill->StartUse();
            m_owner.m_curSkill = nullptr;
            return;
        }
}

void Caster::InitSkills(const std::vector<SkillEntry>& entries) {
    for (const SkillEntry& entry : entries)
        if (entry.tmpl->type != SKILL_TYPE::SCHOOL_LEVEL)
            if (SkillPtr skill =
                    CombatSkill::Create(entry.tmpl, m_owner, entry.exLevel.value_or(entry.level)))
                m_skills.push_back(std::move(skill));
}

void Caster::Reset() {
    Stop();
    m_owner.ResetBuff();
    m_owner.role = ROLE::NONE;
    m_owner.enemy = nullptr;
    m_owner.m_curSkill = nullptr;
    m_owner.damageTaken.reset();
    m_owner.damageDealt.reset();
}

}  // namespace battle
