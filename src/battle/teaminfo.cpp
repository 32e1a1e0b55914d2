#include "battle/teaminfo.h"

#include <algorithm>
#include <cmath>

#include "base/mismatch.h"
#include "battle/rows.h"
#include "battle/tables.h"

namespace battle {
namespace {

constexpr double mostOfAnything = 1e9;

double ReadWholeNumber(const script::Table& table, script::Key key) {
    const double number = std::floor(table.Number(key));
    return number > 0 ? std::min(number, mostOfAnything) : 0;
}

double ReadLevel(const script::Table& table, script::Key key, double fallback = 0) {
    const double level = table.Number(key, fallback);
    return std::abs(level) <= mostOfAnything ? level : fallback;
}

int IdOf(const script::Value& tmpl, const char* key) {
    return static_cast<int>(tmpl.type() == script::Type::Table ? tmpl.AsTable().Int(key) : tmpl.Int());
}

// Returns `tmpl` if it is a table, otherwise the template with that id.
template <class Lookup>
script::Table FindTemplate(const script::Value& tmpl, const char* what, const Lookup& lookup) {
    if (script::Table table = tmpl.AsTable()) return table;
    if (script::Table table = lookup(static_cast<int>(tmpl.Int()))) return table;
    throw base::Mismatch("team: there is no %s %s", what, tmpl.Text());
}

template <class Read>
auto ReadList(const script::Table& list, const Read& read) {
    std::vector<decltype(read(list))> elements;
    for (int i = 1; i <= list.Length(); ++i) elements.push_back(read(list.Sub(i)));
    return elements;
}

std::vector<SkillEntry> ReadSkills(const script::Table& list, CombatTables& tables) {
    std::vector<SkillEntry> skills = ReadList(list, [&](const script::Table& row) {
        SkillEntry entry{.tmpl = tables.GetSoldierSkillTmpl(IdOf(row["template"], "id")),
                         .level = ReadLevel(row, "level", 1),
                         .pos = Int(row, "pos"),
                         .speType = Int(row, "speType")};
        if (row.Has("exLevel")) entry.exLevel = ReadLevel(row, "exLevel");
        return entry;
    });
    // The lookup has already reported missing templates.
    std::erase_if(skills, [](const SkillEntry& entry) { return !entry.tmpl; });
    return skills;
}

std::vector<BuffEntry> ReadBuffs(const script::Table& list) {
    return ReadList(list, [](const script::Table& row) {
        return BuffEntry{.tmplId = Int(row, "tmplId"), .level = ReadLevel(row, "level", 1)};
    });
}

HeroInfo ReadHero(const script::Table& table, CombatTables& tables) {
    const script::Table tmpl =
        FindTemplate(table["template"], "hero", [&](int id) { return tables.GetHeroTemplate(id); });
    return {.tmplid = Int(tmpl, "tmplid"),
            .level = ReadLevel(table, "level"),
            .star = ReadLevel(table, "star"),
            .fightpower = table.Number("fightpower"),
            .skills = ReadSkills(table.Sub("skills"), tables),
            .attributes = Attributes(table.Sub("attributes")),
            .tmpl = tmpl};
}

StackInfo ReadStack(const script::Table& table, CombatTables& tables) {
    const script::Table about = table.Sub("info");
    StackInfo stack{.info = SoldierInfo(FindTemplate(about["template"], "soldier",
                                                     [&](int id) { return tables.GetSoldierTemplate(id); })),
                    .count = ReadWholeNumber(table, "count"),
                    .sort = table.Number("sort"),
                    .initpos = Int(table, "initpos")};
    stack.info.level = ReadLevel(about, "level", 1);
    stack.info.star = ReadLevel(about, "star");
    stack.info.skills = ReadSkills(about.Sub("skills"), tables);
    stack.info.attributes = Attributes(about.Sub("attributes"));
    return stack;
}

}  // namespace

SoldierInfo::SoldierInfo(const script::Table& soldierTemplate)
    : tmplid(Int(soldierTemplate, "tmplid")),
      type(Int(soldierTemplate, "type", SOLDIER_TYPE::GROUND)),
      race(Int(soldierTemplate, "race", -1)),
      grade(Int(soldierTemplate, "grade", -1)),
      resid(Int(soldierTemplate, "resid", tmplid)),
      isfly(soldierTemplate.IsTrue("isfly") && soldierTemplate.Number("isfly", 1) != 0),
      initpos(Int(soldierTemplate, "initpos")),
      moveTarget(Int(soldierTemplate, "moveTarget")),
      baseRange(soldierTemplate.Number("baseRange")),
      tmpl(soldierTemplate) {}

TeamInfoPtr ReadTeamInfo(const script::Table& table, CombatTables& tables) {
    auto team = std::make_shared<TeamInfo>();
    team->teamId = table.Int("teamId");
    team->playerId = table.Int("playerId");
    team->fightPower = table.Number("fightPower");
    team->name = table.Text("name");
    team->isTmpl = table.IsTrue("isTmpl");
    if (const script::Table hero = table.Sub("heroInfo")) team->heroInfo = ReadHero(hero, tables);
    team->soldiers =
        ReadList(table.Sub("soldiers"), [&](const script::Table& row) { return ReadStack(row, tables); });
    team->weapons = ReadList(table.Sub("weapons"), [&](const script::Table& row) {
        return WeaponInfo{.level = ReadLevel(row, "level", 1),
                          .resid = Int(row, "resid"),
                          .pos = Int(row, "pos"),
                          .skills = ReadSkills(row.Sub("skills"), tables)};
    });
    team->heroBuffs = ReadBuffs(table.Sub("heroBuffs"));
    team->soldierBuffs = ReadBuffs(table.Sub("soldierBuffs"));
    team->table = table;
    return team;
}

}  // namespace battle
