// Connects a battle to its view, and displays what units and skills don't display themselves.
#include <algorithm>

#include "battle/buff/effect.h"
#include "battle/field.h"

namespace battle {
namespace {

// Whether a soldier skill supports the hero of its own side. The introduction lists such skills.
bool SupportsOwnHero(const SkillTmpl& skill, BuffGetter& getter) {
    return std::any_of(skill.bufflist.begin(), skill.bufflist.end(), [&](int id) {
        const EffectTmplPtr effect = getter.GetEffectTmpl(id);
        if (!effect || effect->type != static_cast<int>(BUFFDEFINES::TRIGGER)) return false;
        constexpr int chosenUnits = 2, heroes = 2;
        const script::Table params = effect->table.Sub("params");
        return params.Int("type") == chosenUnits && params.Int("team") == static_cast<int>(TEAM_TYPE::SAME) &&
               params.Int("unittype") == heroes;
    });
}

}  // namespace

void CombatField::CheckEffectAnima() {
    BattleHud* hud = Hud();
    if (!hud) return;
    for (bool isDefend : {false, true}) {
        const CombatTeam& team = *GetTeam(isDefend);
        if (team.m_tHero)
            for (const SkillEntry& entry : team.m_tHero->info.skills) {
                const int type = entry.tmpl->type;
                if (entry.tmpl->icon > 0 &&
                    (type == SKILL_TYPE::PASSIVE || type == SKILL_TYPE::HERO_ATTRIBUTES))
                    hud->PushCombatEffect(*entry.tmpl, entry.exLevel.value_or(entry.level), entry.speType,
                                          isDefend);
            }
        for (const SoldierPtr& soldier : team.m_tSoldiers)
            for (const SkillEntry& entry : soldier->info.skills)
                if (entry.tmpl->icon > 0 && entry.tmpl->type >= SKILL_TYPE::PASSIVE &&
                    entry.tmpl->type <= SKILL_TYPE::HERO_ATTRIBUTES &&
                    SupportsOwnHero(*entry.tmpl, *m_BuffGetter))
                    hud->PushCombatEffect(*entry.tmpl, entry.level, entry.speType, isDefend);
    }
}

BattleView::~BattleView() {
    if (shown_) shown_->m_sceneCombat = nullptr;
}

void CombatField::AttachWithView(BattleView* view) {
    if (view == m_sceneCombat) return;
    BattleView* const before = std::exchange(m_sceneCombat, view);
    if (before) before->shown_ = nullptr;
    if (view && view->shown_) view->shown_->m_sceneCombat = nullptr;
    if (view) view->shown_ = this;
    if (before && view) before->OnFieldLost();
}

void CombatField::PlayFieldEffect(int effect, Point position, FIELD_EFF_ZORDER zorder) {
    if (effect > 0 && View()) View()->PlayFieldEffect(effect, position, static_cast<int>(zorder));
}

void CombatField::SetTimeScale(double scale) {
    m_nTimeScale = scale;
    if (View()) View()->SetTimeScale(scale);
}
void CombatField::Pause() {
    m_bPaused = true;
    if (View()) View()->Pause();
}
void CombatField::Resume() {
    m_bPaused = false;
    if (View()) View()->Resume();
}

}  // namespace battle
