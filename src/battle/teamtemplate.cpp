#include "battle/teamtemplate.h"

#include "base/format.h"
#include "battle/rows.h"
#include "battle/tables.h"

namespace battle {
namespace {

std::vector<SkillEntry> Skills(const script::Table& list, CombatTables& tables) {
    std::vector<SkillEntry> skills;
    for (int i = 1; i <= list.Length(); ++i) {
        const script::Table row = list.Sub(i);
        if (const SkillTmplPtr tmpl = tables.GetSoldierSkillTmpl(Int(row, "tmplId")))
            skills.push_back({.tmpl = tmpl, .level = row.Number("level", 1), .pos = i});
    }
    return skills;
}

HeroInfo MakeHero(const script::Table& row, const script::Table& extra, CombatTables& tables) {
    HeroInfo hero{.tmplid = Int(row, "tmplId"),
                  .level = row.Number("level", 1),
                  .star = row.Number("star"),
                  .skills = Skills(row.Sub("skills"), tables)};
    hero.tmpl = tables.GetHeroTemplate(hero.tmplid);
    if (!hero.tmpl) throw std::runtime_error(base::Format("team: there is no hero %d", hero.tmplid));
    hero.attributes = tables.GetHeroAttributes(hero.tmplid, hero.star, hero.level);
    for (const script::Entry& entry : extra.Entries())
        if (const std::optional<ATTR_TYPE> type = AttrOfKey(entry.key.Text()))
            hero.attributes.Set(*type, hero.attributes[*type] + entry.value.Number());
    return hero;
}

}  // namespace

TeamInfoPtr MakeDescribedTeam(const script::Table& description, CombatTables& tables) {
    const script::Table soldiers = description.Sub("soldiers"), weapons = description.Sub("weapons");
    if (soldiers.Length() == 0) return nullptr;
    auto team = std::make_shared<TeamInfo>();
    team->name = description.Text("name");
    team->isTmpl = true;
    if (const script::Table hero = description.Sub("hero"))
        team->heroInfo = MakeHero(hero, description.Sub("exAttrs"), tables);
    for (int i = 1; i <= soldiers.Length(); ++i) {
        const script::Table row = soldiers.Sub(i);
        const std::optional<SoldierInfo> info =
            tables.GetSoldierInfo(Int(row, "tmplId"), row.Number("star"), row.Number("level", 1));
        if (!info) throw std::runtime_error(base::Format("team: there is no soldier %d", Int(row, "tmplId")));
        team->soldiers.push_back({.info = *info,
                                  .count = row.Number("count"),
                                  .sort = row.Number("initpos"),
                                  .initpos = Int(row, "initpos")});
    }
    for (int i = 1; i <= weapons.Length(); ++i) {
        const script::Table row = weapons.Sub(i);
        team->weapons.push_back({.level = row.Number("level", 1),
                                 .resid = Int(row, "resid"),
                                 .pos = i,
                                 .skills = Skills(row.Sub("skills"), tables)});
    }
    return team;
}

}  // namespace battle
