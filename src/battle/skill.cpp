#include "battle/skill.h"

#include <algorithm>

#include "battle/field.h"

namespace battle {
namespace {

constexpr const char* module = "skill";

// Number of stacks in the owner's team that a passive skill counts, up to its limit for that level.
double CountMatchingSoldiers(const SkillTmpl& tmpl, const BuffOwner& owner, double level) {
    double count = 0;
    for (const SoldierPtr& soldier : owner.field->GetTeam(owner.isDefend)->m_tSoldiers) {
        const script::Value match = tmpl.soldierMatch.TryCall(
            script::Value(soldier->tmplTable), script::Value(soldier->level), script::Value(soldier->star));
        count += match.type() == script::Type::Number ? match.Number() : match.IsTrue();
    }
    return std::min(count, tmpl.soldierMatchMax(level));
}

void CreateBuffs(BuffOwner& target, BuffOwner& source, const std::vector<int>& ids, double level) {
    for (int id : ids) target.CreateBuff(source, id, level);
}

}  // namespace

SkillPtr CombatSkill::Create(const SkillTmplPtr& tmpl, BuffOwner& owner, double level) {
    owner.Log(module, "create combat skill id:%s tOwnerType:%s nLevel:%s", tmpl->id,
              static_cast<int>(owner.m_nType), level);
    if (tmpl->passive) {
        if (tmpl->hasSoldierMatch) level = CountMatchingSoldiers(*tmpl, owner, level);
        CreateBuffs(owner, owner, tmpl->bufflist, level);
        owner.ExCreate(owner, tmpl->exbufflist, level);
        return nullptr;
    }
    CreateBuffs(owner, owner, tmpl->spebufflist, level);
    owner.ExCreate(owner, tmpl->speexbufflist, level);
    auto skill = std::make_shared<CombatSkill>(tmpl, owner, level);
    owner.Log(module, "create combatskill success");
    return skill;
}

CombatSkill::CombatSkill(const SkillTmplPtr& tmpl, BuffOwner& owner, double level)
    : m_tTmpl(tmpl),
      owner(&owner),
      m_nLevel(level),
      isNormal(tmpl->usage.type == USAGE_TYPE::NORMAL),
      m_nCold(owner.field->m_nCombatLogicTime) {}
CombatSkill::~CombatSkill() = default;

bool CombatSkill::PrepareUse() {
    CombatField& field = *owner->field;
    if (m_nCold > field.m_nCombatLogicTime || IsForbidden() || !CheckPreReq()) return false;
    return field.RandomNum(COMBAT_CALC_UNIT) < UseChance();
}

bool CombatSkill::IsForbidden() const {
    return owner->AsSoldier() &&
           owner->IsSPParamRef(isNormal ? SP_PARAMS_REF::NO_BASE_SKILL : SP_PARAMS_REF::NO_SKILL);
}

bool CombatSkill::CheckPreReq() {
    const auto& prereq = m_tTmpl->prereq;
    const CombatSoldier* soldier = owner->AsSoldier();
    m_targets = {};
    if (prereq.type == REQUIRE_TYPE::ALLWAYS) return true;
    if (!soldier) return false;
    if (prereq.type == REQUIRE_TYPE::DEAD_SOLDIER)
        return soldier->initCount - soldier->count > soldier->initCount / 2;
    if (prereq.type == REQUIRE_TYPE::OWNER_BUFF &&
        owner->CountBuffsInGroups(prereq.grouplist) < prereq.buffnum)
        return false;
    m_targets = SelectTargets(*this);
    return m_targets.Main();
}

double CombatSkill::UseChance() const {
    double chance = COMBAT_CALC_UNIT;
    if (m_tTmpl->useprob) chance = *m_tTmpl->useprob;
    if (m_tTmpl->probFunc.IsFunction()) chance = m_tTmpl->probFunc(m_nLevel, *owner);
    if (owner->m_tSPCondition.SP_PARAMS.Empty()) return chance;
    return chance + owner->GetSPParam(SP_PARAMS::SKILL_PROB) +
           owner->GetSPParam(SP_PARAMS::SkillProbSchool(m_tTmpl->school));
}

void CombatSkill::Hit(BuffOwner& target) {
    CombatSkill* const before = std::exchange(owner->m_curSkill, this);
    owner->CheckTrigger(TRIG_TIMING::BEFORE_HIT);
    target.CheckTrigger(TRIG_TIMING::BEFORE_HIT_DEF);
    CreateBuffs(target, *owner, m_tTmpl->bufflist, m_nLevel);
    target.ExCreate(*owner, m_tTmpl->exbufflist, m_nLevel);
    owner->CheckTrigger(TRIG_TIMING::AFTER_HIT);
    target.CheckTrigger(TRIG_TIMING::AFTER_HIT_DEF);
    owner->m_curSkill = before;
}

}  // namespace battle
