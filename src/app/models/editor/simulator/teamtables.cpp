#include "app/models/editor/simulator/teamtables.h"

#include <algorithm>

#include "config/skills.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "script/askey.h"

using script::Table;

void CopyFields(const Table& from, Table to) {
    for (const auto& [key, value] : from.Entries()) to.Set(script::AsKey(key), value);
}

Table SkillRow(const Table& tmpl, double level, int64_t pos) {
    return Table::New({{"template", tmpl}, {"level", level}, {"pos", pos}});
}

Table PlacedSkills::List() const {
    std::vector<Table> sorted = rows_;
    std::stable_sort(sorted.begin(), sorted.end(),
                     [](const Table& a, const Table& b) { return a.Int("pos") < b.Int("pos"); });
    return Table::List({sorted.begin(), sorted.end()});
}

Table StackRow(const StackTable& stack) {
    Table skills = Table::New();
    for (const SoldierManager::Skill& skill :
         Soldiers().GetSoldierActiveSkills(stack.tmpl.tmplid(), stack.star))
        skills.Append(SkillRow(Skills().GetSkillTmpl(skill.skId), static_cast<double>(skill.skLv)));
    Table info = Table::New({{"template", stack.tmpl},
                             {"star", stack.star},
                             {"level", stack.level},
                             {"attributes", stack.attributes},
                             {"skills", skills}});
    return Table::New(
        {{"info", info}, {"count", stack.count}, {"sort", stack.sort}, {"initpos", stack.tmpl.initpos()}});
}

Table TeamTable(const Table& hero, const Table& soldiers) {
    Table team = Table::New({{"heroInfo", hero}, {"soldiers", soldiers}});
    team.Set("fightPower", Soldiers().GetTeamInfoFightPower(team));
    return team;
}
