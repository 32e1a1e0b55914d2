// Prices, refunds and bonus levels of hero skills.
#include <algorithm>

#include "battle/skilltmpl.h"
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

template <class Map>
std::vector<script::Table> RowsBetween(const Map& rows, int64_t quality, int64_t from, int64_t to) {
    std::vector<script::Table> between;
    const auto end = rows.lower_bound({quality, std::max(from, to)});
    for (auto row = rows.lower_bound({quality, from}); row != end; ++row) between.push_back(row->second);
    return between;
}

}  // namespace

script::Table HeroManager::GetSkillPosOpenTmpl(int64_t quality, int64_t pos) {
    return Find(slots_, quality, pos);
}
script::Table HeroManager::GetSkillPosStarOpenTmpl(int64_t quality, int64_t star) {
    return Find(slotsByStar_, quality, star);
}
script::Table HeroManager::GetSkillUpgradeTmpl(int64_t quality, int64_t level) {
    return Find(skillLevels_, quality, level);
}
script::Table HeroManager::GetExSkillUpgradeTmpl(int64_t quality, int64_t level) {
    return Find(exSkillLevels_, quality, level);
}
std::vector<script::Table> HeroManager::SkillUpgradesTo(int64_t quality, int64_t level) {
    return RowsBetween(skillLevels_, quality, 0, level);  // level 0 is learning the skill
}
std::vector<script::Table> HeroManager::ExSkillUpgradesTo(int64_t quality, int64_t level) {
    return RowsBetween(exSkillLevels_, quality, 1, level);
}
script::Table HeroManager::GetStarUpgradeTmpl(int64_t quality, int64_t star) {
    return Find(stars_, quality, star);
}

CostList HeroManager::GetSkillUpgradeCost(const script::Table& skill, int64_t level) {
    script::Table row = GetSkillUpgradeTmpl(skill.Int("quality"), level);
    CostList costs;
    if (!row) return costs;
    if (skill.Int("book") > 0 && row.Int("book") > 0)
        costs.emplace_back(DROP_TYPE::Item, skill.Int("book"), row.Number("book"));
    for (const Cost& cost : ReadNumberedCosts(row))
        if (cost.value > 0) costs.push_back(cost);
    return costs;
}

bool HeroManager::CheckSkillUpgradeCost(const script::Table& skill, int64_t level) {
    return GetSkillUpgradeTmpl(skill.Int("quality"), level) &&
           CostMgr::CanPay(GetSkillUpgradeCost(skill, level));
}

CostList HeroManager::GetSkillUpgradeRevertCost(const script::Table& skill, int64_t level) {
    int64_t books = 0;
    std::map<std::pair<int64_t, int64_t>, int64_t> paid;
    for (const script::Table& row : SkillUpgradesTo(skill.Int("quality"), level)) {
        if (skill.Int("book") > 0) books += std::max<int64_t>(0, row.Int("book"));
        for (const Cost& cost : ReadNumberedCosts(row))
            paid[{cost.type, cost.param}] += static_cast<int64_t>(cost.value);
    }
    CostList refund;
    for (const auto& [what, sum] : paid)
        if (int64_t back = RefundOf(sum); back > 0) refund.emplace_back(what.first, what.second, back);
    if (books > 0)
        refund.emplace_back(DROP_TYPE::Item, skill.Int("book"), std::max<int64_t>(1, RefundOf(books)));
    return refund;
}

double HeroManager::GetHeroSkillExLevel(int64_t skillId, int64_t heroTmplId, int star, int64_t heroId) {
    script::Table skill = Skills().GetSkillTmpl(skillId), hero = GetHeroTemplate(heroTmplId);
    if (!skill || !hero) return 0;
    int64_t school = skill.Int("school");
    double levels = 0;
    auto add = [&](int64_t bonusId, double argument) {
        script::Table bonus = Skills().GetSkillTmpl(bonusId);
        if (!bonus || bonus.Int("type") != battle::SKILL_TYPE::SCHOOL_LEVEL) return;
        if (bonus.Int("school") != school && !(bonus.Int("school") & school)) return;
        script::Function param = bonus.Func("param");
        levels += param ? param.TryCall(argument).Number() : bonus.Number("param");
    };
    VisitHeroBonuses(hero, star, heroId, {add, [&](const AttrEntry& entry) {
                                              if (entry.type == AttrEntry::Skill)
                                                  add(entry.param, entry.value);
                                          }});
    return levels;
}

HeroManager::Match HeroManager::GetHeroSkillHasMatch(int64_t skillId, int64_t heroTmplId, int,
                                                     int64_t heroId) {
    script::Table skill = Skills().GetSkillTmpl(skillId), hero = GetHeroTemplate(heroTmplId);
    Match match{false, "", skill ? skill.Int("type") : 0};
    int64_t wanted = skill ? skill.Int("talentSkillId") : 0;
    if (wanted <= 0 || !hero) return match;
    if (script::Table talent = Skills().GetSkillTmpl(wanted)) match.name = talent.Text("name");
    for (const script::Entry& place : hero.Sub("talent").Entries()) {
        int64_t talent = place.value.AsTable().Int("skill");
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
        script::Table skill = Skills().GetSkillTmpl(learned->tmplId());
        script::Table row = skill ? GetSkillUpgradeTmpl(skill.Int("quality"), level) : nullptr;
        if (row && hero->level() >= row.Int("heroLv") && CheckSkillUpgradeCost(skill, level)) return true;
    }
    int64_t exclusive = hero->exSkillTmplId(), level = hero->exSkillLv();
    if (exclusive <= 0 || level >= limit) return false;
    script::Table skill = Skills().GetSkillTmpl(exclusive);
    script::Table row = skill ? GetExSkillUpgradeTmpl(skill.Int("quality"), level) : nullptr;
    return row && CostMgr::CanPay(ReadCosts(row.Sub("cost")));
}
