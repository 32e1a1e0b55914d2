// Displays the use of a skill.
#include "battle/field.h"

namespace battle {
namespace {

int PlaceOf(const CombatSkill& skill, const std::vector<SkillPtr>& skills) {
    for (size_t i = 0; i < skills.size(); ++i)
        if (skills[i].get() == &skill) return static_cast<int>(i) + 1;
    return 1;
}

}  // namespace

void CombatSkill::ShowUse() {
    BattleView* view = owner->field->View();
    if (!view) return;
    if (!m_tTmpl->fielduseeffect.empty())
        view->CreateFieldAnima(m_tTmpl->fielduseeffect, m_tTmpl->fielduseeffectname, owner->isDefend);
    for (BuffOwner* target : m_targets.list)
        if (target == m_targets.Main() || !ShowsOnMainTargetOnly())
            ShowFieldEffect(FIELD_EFF_TIMING::USE, *target);
    ShowName();
    if (BattleHud* hud = view->Hud(); hud && owner->AsHero())
        hud->PlayHeroSkillUseEffect(m_tTmpl->useeffect, owner->isDefend,
                                    PlaceOf(*this, owner->AsHero()->skills));
    if (CombatSoldier* soldier = owner->AsSoldier(); soldier && m_tTmpl->useeffect > 0)
        soldier->PlayEffect(m_tTmpl->useeffect, m_tTmpl->useeffanchor);
    ShowSwing(0);
}

bool CombatSkill::ShowsOnMainTargetOnly() const {
    return (m_tTmpl->fieldefftype & 15) >> 2 == static_cast<int>(FIELD_EFF_TARGET::SINGLE);
}

void CombatSkill::ShowName() {
    if (CombatSoldier* soldier = owner->AsSoldier(); soldier && soldier->m_sprSoldier) {
        if (m_state == State::COUNTER)
            soldier->m_sprSoldier->PlayString("反击", UnitSprite::TextStyle::NAME);
        else if (!isNormal)
            soldier->m_sprSoldier->PlayString(m_tTmpl->name, UnitSprite::TextStyle::NAME);
    }
    if (BattleHud* hud = owner->field->Hud(); hud && owner->AsHero())
        hud->FloatHeroMsg(m_tTmpl->name, owner->isDefend);
}

void CombatSkill::ShowSwing(size_t strike) {
    constexpr const char* again = "连击";
    if (CombatSoldier* soldier = owner->AsSoldier(); soldier && soldier->m_sprSoldier) {
        UnitSprite& sprite = *soldier->m_sprSoldier;
        BuffOwner* main = m_counterTargets.empty() ? m_targets.Main() : m_counterTargets.front().target;
        if (CombatSoldier* target = main ? main->AsSoldier() : nullptr; target && target != soldier)
            sprite.SetDirection(target->position.x - soldier->position.x);
        if (!m_tTmpl->hitanimate.empty() && m_tTmpl->usage.type != USAGE_TYPE::BUFF_USE)
            sprite.PlayAnimation(m_tTmpl->hitanimate, false, static_cast<double>(m_strikes.size()));
        if (strike > 0) sprite.PlayString(again, UnitSprite::TextStyle::NAME);
    }
    BattleHud* hud = owner->field->Hud();
    if (!hud || owner->m_nType != BUFF_OWNER::WEAPON) return;
    const int pos = static_cast<CombatWeapon*>(owner)->info.pos;
    hud->PlayWeaponSkillUseEffect(m_tTmpl->useeffect, m_tTmpl->hitanimate, owner->isDefend, pos);
    if (strike > 0)
        hud->FloatWeaponMsg(again, owner->isDefend, pos);
    else if (!isNormal)
        hud->FloatWeaponMsg(m_tTmpl->name, owner->isDefend, pos);
}

void CombatSkill::ShowFieldEffect(FIELD_EFF_TIMING timing, BuffOwner& target) {
    if (m_tTmpl->fieldeffect <= 0 || m_tTmpl->fieldefftype >> 4 != static_cast<int>(timing)) return;
    if (const CombatSoldier* soldier = target.AsSoldier())
        owner->field->PlayFieldEffect(m_tTmpl->fieldeffect, soldier->position,
                                      static_cast<FIELD_EFF_ZORDER>(m_tTmpl->fieldefftype & 3));
}

Point CombatSkill::ProjectileStartPoint() const {
    BattleHud* hud = owner->field->Hud();
    if (!hud) return {};
    if (owner->AsHero())
        return hud->GetHeroSkillInitPos(owner->isDefend, PlaceOf(*this, owner->AsHero()->skills));
    return hud->GetWeaponSkillInitPos(owner->isDefend, static_cast<CombatWeapon*>(owner)->info.pos);
}

}  // namespace battle
