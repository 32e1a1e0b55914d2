#include "rules/army/teamparts.h"

#include <algorithm>

#include "base/log.h"
#include "config/skills.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"

void SkillList::Add(int64_t tmplId, double level, int64_t pos) {
    if (const script::Table tmpl = tmplId > 0 ? Skills().GetSkillTmpl(tmplId) : script::Table())
        entries_.push_back(
            {tmplId, pos, script::Table::New({{"template", tmpl}, {"level", level}, {"pos", pos}})});
}

script::Table SkillList::Unsorted() const {
    script::Table list = script::Table::New();
    for (const Entry& entry : entries_) list.Append(entry.table);
    return list;
}

script::Table SkillList::Sorted() const {
    SkillList sorted = *this;
    std::stable_sort(sorted.entries_.begin(), sorted.entries_.end(), [](const Entry& a, const Entry& b) {
        return a.id != b.id ? a.id < b.id : a.pos < b.pos;
    });
    return sorted.Unsorted();
}

script::Table BuildSoldierEntry(const SoldierStack& stack) {
    const auto tmpl = Soldiers().GetSoldierTemplate(stack.tmplId);
    if (!tmpl) {
        printMismatch("team: there is no soldier %d", stack.tmplId);
        return {};
    }
    const int star = static_cast<int>(stack.star), level = static_cast<int>(stack.level);
    SkillList skills;
    for (const SoldierManager::Skill& skill :
         Soldiers().GetSoldierActiveSkills(stack.tmplId, star, !stack.withPlayerBonuses))
        skills.Add(skill.skId, static_cast<double>(skill.skLv), 0);
    script::Table info = script::Table::New(
        {{"template", tmpl},
         {"star", stack.star},
         {"level", stack.level},
         {"attributes", Soldiers().GetSoldierAttrs(stack.tmplId, star, level, stack.withPlayerBonuses)},
         {"skills", skills.Unsorted()}});
    if (!stack.withPlayerBonuses) info.Set("isMonster", true);
    return script::Table::New(
        {{"info", info}, {"count", stack.count}, {"sort", stack.sort}, {"initpos", stack.initpos}});
}
