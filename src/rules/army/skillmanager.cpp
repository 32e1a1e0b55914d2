#include "rules/army/skillmanager.h"

#include <algorithm>

#include "base/log.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "record/army.h"
#include "rules/hero/heromanager.h"
#include "rules/records/mergeinfo.h"
#include "rules/tables/localization.h"
#include "script/script.h"

namespace {

const ManagerClass<SkillManager> skillManager{"skill.skillmanager"};

// The format for data scripts: each record merged with its skill template.
script::Table WithTemplates(const PtrsTo<record::skill>& records) {
    script::Table skills = script::Table::New();
    for (const auto& record : records)
        skills.Append(MergeInfo({record, Skills().GetSkillTmpl(record->tmplId())}));
    return skills;
}

const ConfigCompletion skills{"skills", [](int64_t, script::Table& row) {
                                  if (!row.Has("desc")) row.Set("desc", "");
                                  if (row["projectile"].type() == script::Type::Number)
                                      row.Set("projectile",
                                              Config<config::projectiletype>(row.Int("projectile")));
                              }};

}  // namespace

void SkillManager::init() {
    for (const config::herodismissal& row : Config<config::herodismissal>().Rows())
        exp_[{row.quality(), row.star()}] = row;
    for (const config::skillresearch& row : Config<config::skillresearch>().Rows())
        research_[{row.skillQuality(), row.heroQuality()}] = row.researchVal();
}

config::skill SkillManager::GetSkillTmpl(int64_t id) {
    const config::skill row = Config<config::skill>(id);
    if (id && !row) printMismatch("can't find skill template id:%d", id);
    return row;
}

std::string SkillManager::GetSchoolName(int64_t school) {
    static const std::map<int64_t, const char*> names{
        {0, "被动系"},  {1, "光明系"},  {2, "黑暗系"},  {4, "元素系"},   {8, "精神系"},
        {16, "进攻系"}, {32, "防御系"}, {64, "魔抗系"}, {128, "指挥系"}, {256, "天命系"}};
    auto found = names.find(school);
    return found == names.end() ? std::string() : GetDesc(found->second);
}

config::herodismissal SkillManager::GetHeroSkillExpTmpl(int64_t quality, int64_t star) {
    const auto found = exp_.find({quality, star});
    return found == exp_.end() ? script::Table() : found->second;
}

int64_t SkillManager::GetHeroSkillResearch(int64_t skillId, int64_t heroTmplId) {
    const config::skill skill = GetSkillTmpl(skillId);
    const config::hero hero = Heroes().GetHeroTemplate(heroTmplId);
    const auto found = research_.find({skill.quality(), hero.quality()});
    return skill && hero && found != research_.end() ? found->second : 0;
}

PtrsTo<record::skill> SkillManager::GetAvailableHeroSkill() {
    return AllRecords<record::skill>({.exp = 100});
}

PtrsTo<record::skill> SkillManager::GetResearchHeroSkill() {
    auto skills = AllRecords<record::skill>();
    std::erase_if(skills, [](const auto& skill) { return skill->exp() >= 100; });
    std::sort(skills.begin(), skills.end(), [](const auto& a, const auto& b) {
        return std::make_pair(a->exp(), a->tmplId()) > std::make_pair(b->exp(), b->tmplId());
    });
    return skills;
}

int64_t SkillManager::GetHeroNewSkill(int64_t heroId) {
    for (const auto& learned : AllRecords<record::heroskill>({.heroId = heroId}))
        if (!OneRecord<record::skill>({.tmplId = learned->tmplId()})) return learned->tmplId();
    return 0;
}

bool SkillManager::IsHeroLearnSkill(int64_t heroId, int64_t skillId) {
    const config::skill skill = GetSkillTmpl(skillId);
    if (!skill) return false;
    for (const auto& learned : AllRecords<record::heroskill>({.heroId = heroId})) {
        if (learned->tmplId() == skillId) return true;
        if (skill.groupid() && GetSkillTmpl(learned->tmplId()).groupid() == skill.groupid()) return true;
    }
    return false;
}

const script::Methods* SkillManager::ScriptMethods() const {
    static const script::Methods methods{
        {"GetSkillTmpl", script::Method<&SkillManager::GetSkillTmpl>},
        {"GetSchoolName", script::Method<&SkillManager::GetSchoolName>},
        {"GetHeroSkillExpTmpl", script::Method<&SkillManager::GetHeroSkillExpTmpl>},
        {"GetHeroSkillResearch", script::Method<&SkillManager::GetHeroSkillResearch>},
        {"GetAvailableHeroSkill", script::Method<[](const script::Function& isBefore) {
             const script::Table skills = WithTemplates(Skills().GetAvailableHeroSkill());
             if (isBefore) script::GetGlobal("table").AsTable().Func("sort")(skills, isBefore);
             return skills;
         }>},
        {"GetResearchHeroSkill",
         script::Method<[] { return WithTemplates(Skills().GetResearchHeroSkill()); }>},
        {"GetHeroNewSkill", script::Method<[](int64_t hero) {
             const int64_t skill = Skills().GetHeroNewSkill(hero);
             return skill ? script::Value(skill) : script::Value();
         }>},
        {"IsHeroLearnSkill", script::Method<&SkillManager::IsHeroLearnSkill>}};
    return &methods;
}
