#include "tables/fight.h"

#include "base/log.h"
#include "battle/field.h"
#include "config/fights.h"
#include "rules/army/fieldtables.h"

using script::Table;

namespace tables {
namespace {

const auto buffs = std::make_shared<battle::BuffTables>();
const auto config = std::make_shared<FieldTables>();

battle::TeamInfoPtr Team(const Side& side) {
    auto info = std::make_shared<battle::TeamInfo>();
    auto skills = [](const std::vector<std::pair<int, double>>& list) {
        std::vector<battle::SkillEntry> entries;
        for (const auto& [id, level] : list)
            entries.push_back({.tmpl = config->GetSoldierSkillTmpl(id), .level = level});
        return entries;
    };
    battle::HeroInfo hero;
    hero.tmplid = side.hero;
    hero.tmpl = config->GetHeroTemplate(side.hero);
    hero.level = 20;
    hero.attributes = battle::Attributes(
        Table::New({{"attack", 60}, {"defence", 60}, {"magic", 60}, {"soldiers", 100}, {"magicgrow", 1000}}));
    hero.skills = skills(side.heroSkills);
    info->heroInfo = hero;
    for (int tmplid : side.soldiers) {
        battle::StackInfo stack{.info = *config->GetSoldierInfo(tmplid, 5, 20),
                                .count = 100,
                                .sort = double(info->soldiers.size())};
        for (const battle::SkillEntry& skill : skills(side.soldierSkills)) stack.info.skills.push_back(skill);
        info->soldiers.push_back(stack);
    }
    for (int buff : side.heroBuffs) info->heroBuffs.push_back({buff, 1});
    return info;
}

double Left(const battle::CombatTeam& team) {
    double left = 0;
    for (const battle::SoldierPtr& soldier : team.m_tSoldiers) left += soldier->isSummon ? 0 : soldier->count;
    return left;
}

}  // namespace

Outcome Fight(const Side& attack, const Side& defence, uint32_t seed, double seconds) {
    static const auto board = std::make_shared<battle::CombatMapTmpl>(
        Table::New({{"cols", 12}, {"rows", 7}, {"hexsize", Table::New({{"x", 60}, {"y", 50}})}}));
    battle::CombatField field({.map = board,
                               .seed = seed,
                               .maxTime = seconds,
                               .attack = {Team(attack)},
                               .defence = {Team(defence)},
                               .gathersLog = true,
                               .buffs = buffs,
                               .tables = config});
    field.PrepareCombat();
    const battle::CombatTeam &attacker = *field.m_tAtkTeam, &defender = *field.m_tDefTeam;
    std::vector<std::string> complaints;
    const base::PrintFunc print = base::SetPrintFunc([&](const std::string& line) {
        if (!line.starts_with(" reset log")) complaints.push_back(line);
    });
    field.StartCombat(false);
    base::SetPrintFunc(print);
    return {Left(attacker), Left(defender), field.m_fCombatLogicTime, field.GetLog()->m_gatherInfo,
            complaints};
}

}  // namespace tables
