// Prices, refunds and bonus levels of hero skills.
#include <algorithm>

#include "battle/skilltmpl.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"
#include "rules/city/citymgr.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/droptypes.h"
#include "rules/hero/bonussources.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroreturns.h"
#include "rules/records/records.h"
#include "rules/tables/logicglobaldef.h"

namespace {

template <class Map>
script::Table Find(const Map& rows, int64_t quality, int64_t key) {
    auto found = rows.find({quality, key});
    return found == rows.end() ? script::Table() : found->second;
}

template <class Row, class Map>
std::vector<Row> RowsBetween(const Map& rows, int64_t quality, int64_t from, int64_t to) {
    std::vector<Row> between;
    const auto end = rows.lower_bound({quality, std::max(from, to)});
    for (auto row = rows.lower_bound({quality, from}); row != end; ++row) between.push_back(row->second);
    return between;
}

}  // namespace

config::skillplace HeroManager::GetSkillPosOpenTmpl(int64_t quality, int64_t pos) {
    return Find(slots_, quality, pos);
}
config::skillplace HeroManager::GetSkillPosStarOpenTmpl(int64_t quality, int64_t star) {
    return Find(slotsByStar_, quality, star);
}
config::skilllevel HeroManager::GetSkillUpgradeTmpl(int64_t quality, int64_t level) {
    return Find(skillLevels_, quality, level);
}
config::exclusiveskilllevel HeroManager::GetExSkillUpgradeTmpl(int64_t quality, int64_t level) {
    return Find(exSkillLevels_, quality, level);
}
std::vector<config::skilllevel> HeroManager::SkillUpgradesTo(int64_t quality, int64_t level) {
    return RowsBetween<config::skilllevel>(skillLevels_, quality, 0, level);  // level 0 is learning the skill
}
std::vector<config::exclusiveskilllevel> HeroManager::ExSkillUpgradesTo(int64_t quality, int64_t level) {
    return RowsBetween<config::exclusiveskilllevel>(exSkillLevels_, quality, 1, level);
}
config::herostar HeroManager::GetStarUpgradeTmpl(int64_t quality, int64_t star) {
    return Find(stars_, quality, star);
}

CostList HeroManager::GetSkillUpgradeCost(const config::skill& skill, int64_t level) {
    const config::skilllevel row = GetSkillUpgradeTmpl(skill.quality(), level);
    CostList costs;
    if (!row) return costs;
    if (skill.book() > 0 && row.book() >= 1) costs.emplace_back(DROP_TYPE::Item, skill.book(), row.book());
    for (const Cost& cost : ReadNumberedCosts(row))
        if (cost.value > 0) costs.push_back(cost);
    return costs;
}

bool HeroManager::CheckSkillUpgradeCost(const config::skill& skill, int64_t level) {
    return GetSkillUpgradeTmpl(skill.quality(), level) && CostMgr::CanPay(GetSkillUpgradeCost(skill, level));
}

CostList HeroManager::GetSkillUpgradeRevertCost(const config::skill& skill, int64_t level) {
    int64_t books = 0;
    std::map<std::pair<int64_t, int64_t>, int64_t> paid;
    for (const config::skilllevel& row : SkillUpgradesTo(skill.quality(), level)) {
        if (skill.book() > 0) books += std::max<int64_t>(0, static_cast<int64_t>(row.book()));
        for (const Cost& cost : ReadNumberedCosts(row))
            paid[{cost.type, cost.param}] += static_cast<int64_t>(cost.value);
    }
    CostList refund;
    for (const auto& [what, sum] : paid)
        if (int64_t back = RefundOf(sum); back > 0) refund.emplace_back(what.first, what.second, back);
    if (books > 0) refund.emplace_back(DROP_TYPE::Item, skill.book(), std::max<int64_t>(1, RefundOf(books)));
    return refund;
}

double HeroManager::GetHeroSkillExLevel(int64_t skillId, int64_t heroTmplId, int star, int64_t heroId) {
    const config::skill skill = Skills().GetSkillTmpl(skillId);
    const config::hero hero = GetHeroTemplate(heroTmplId);
    if (!skill || !hero) return 0;
    int64_t school = skill.school();
    double levels = 0;
    auto add = [&](int64_t bonusId, double argument) {
        const config::skill bonus = Skills().GetSkillTmpl(bonusId);
        if (bonus.type() != battle::SKILL_TYPE::SCHOOL_LEVEL) return;
        if (bonus.school() != school && !(bonus.school() & school)) return;
        script::Function param = bonus.param().AsFunction();
        levels += param ? param.TryCall(argument).Number() : bonus.param().Number();
    };
    VisitHeroBonuses(hero, star, heroId, {add, [&](const AttrEntry& entry) {
                                              if (entry.type == AttrEntry::Skill)
                                                  add(entry.param, entry.value);
                                          }});
    return levels;
}

HeroManager::Match HeroManager::GetHeroSkillHasMatch(int64_t skillId, int64_t heroTmplId, int,
                                                     int64_t heroId) {
    const config::skill skill = Skills().GetSkillTmpl(skillId);
    const config::hero hero = GetHeroTemplate(heroTmplId);
    Match match{false, "", skill.type()};
    int64_t wanted = skill.talentSkillId();
    if (wanted <= 0 || !hero) return match;
    match.name = Skills().GetSkillTmpl(wanted).name();
    for (const script::Entry& place : hero.talent().Entries()) {
        int64_t talent = config::talentplace(place.value.AsTable()).skill();
        if (!talent && heroId)
            if (auto rolled = OneRecord<record::herotalent>({.heroId = heroId, .pos = place.key.Int()}))
                talent = rolled->tmplId();
        if (talent == wanted) match.matched = true;
    }
    return match;
}

bool HeroManager::CanHeroUpgradeSkill(const PtrTo<record::hero>& hero) {
    int64_t limit = City().GetSkillLevelLimit();
    for (const auto& learned : AllRecords<record::heroskill>({.heroId = hero->dataId()})) {
        int64_t level = learned->level();
        if (level >= limit) continue;
        const config::skill skill = Skills().GetSkillTmpl(learned->tmplId());
        const config::skilllevel row = skill ? GetSkillUpgradeTmpl(skill.quality(), level) : nullptr;
        if (row && hero->level() >= row.heroLv() && CheckSkillUpgradeCost(skill, level)) return true;
    }
    int64_t exclusive = hero->exSkillTmplId(), level = hero->exSkillLv();
    if (exclusive <= 0 || level >= limit) return false;
    const config::skill skill = Skills().GetSkillTmpl(exclusive);
    const config::exclusiveskilllevel row = skill ? GetExSkillUpgradeTmpl(skill.quality(), level) : nullptr;
    return row && CostMgr::CanPay(ReadCosts(row.cost()));
}
