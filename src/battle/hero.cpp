#include "battle/hero.h"

#include "battle/field.h"
#include "battle/rows.h"

namespace battle {

CombatHero::CombatHero(const HeroInfo& heroInfo, CombatLog& log)
    : BuffOwner(BUFF_OWNER::HERO, log), info(heroInfo), m_caster(*this, skills) {
    level = info.level;
    star = info.star;
    tmplid = info.tmplid;
    tmplTable = info.tmpl;
    if (tmplTable) {
        type = Int(tmplTable, "type", -1);
        race = Int(tmplTable, "race", -1);
        grade = Int(tmplTable, "grade", -1);
    }
    attributes = finalAttributes = info.attributes;
}
CombatHero::~CombatHero() = default;

void CombatHero::Reset() {
    m_caster.Reset();
    attributes = finalAttributes = info.attributes;
}

void CombatHero::InitSkill() { m_caster.InitSkills(info.skills); }

void CombatHero::ShowCritical() {
    if (BattleHud* hud = field->Hud()) hud->FloatHeroMsg("暴击", isDefend);
}

}  // namespace battle
