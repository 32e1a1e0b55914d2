#include "app/models/editor/simulator/testteams.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "app/models/editor/simulator/teamtables.h"
#include "app/models/editor/simulator/worktemplates.h"
#include "base/log.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamparts.h"
#include "rules/hero/heromanager.h"

using script::Table;

namespace {

constexpr int heroLevelStep = 20, heroLevels = 5;  // 1, 21, ... 81
constexpr int soldierStarStep = 2, soldierStars = 3;
constexpr int thirds = 3;
constexpr int stacks = 5, skillSlots = 4;

// Returns the number of rows in a table without gaps. Each lookup reads a file, so the number is found with
// only a few lookups.
template <class Row>
int CountRows(const Row& row) {
    int known = 0, beyond = 1;
    for (; row(beyond); beyond *= 2) known = beyond;
    while (beyond - known > 1) {
        int middle = (known + beyond) / 2;
        (row(middle) ? known : beyond) = middle;
    }
    return known;
}

int ThirdsOf(int whole, int index) { return static_cast<int>(whole / 3.0 * index); }

// Picks `amount` different ids; each `value` leads to another choice. Those in `taken` are already picked.
std::vector<int64_t> PickIds(std::vector<int64_t> list, int value, int amount,
                             std::vector<int64_t> taken = {}) {
    int size = static_cast<int>(list.size());
    for (int64_t id : taken) std::erase(list, id);
    for (int pick = static_cast<int>(taken.size()) + 1; pick <= amount && !list.empty(); ++pick) {
        auto place = list.begin() + pick * value % (size - pick + 1);
        taken.push_back(*place);
        list.erase(place);
    }
    return taken;
}

int CountOpenSkillSlots(const config::hero& hero, int star) {
    int amount = 0;
    for (int slot = 1; slot <= skillSlots; ++slot) {
        config::skillplace row = Heroes().GetSkillPosOpenTmpl(hero.quality(), slot);
        amount += row && row.star() <= star;
    }
    return amount;
}

}  // namespace

int TestTeams::Group::Combinations() const {
    int product = 1;
    for (const Step& step : steps) product *= step.values;
    return product;
}

TestTeams::TestTeams() : heroes_(WorkTemplateIds("heros")), soldiers_(WorkTemplateIds("soldiers")) {
    for (int64_t id : WorkTemplateIds("skills"))
        if (Skills().GetSkillTmpl(id).book() > 0) skills_.push_back(id);
    if (heroes_.empty()) throw script::Error("the work folder has no hero templates");
    auto amount = [](const auto& list) { return std::max(1, static_cast<int>(list.size())); };
    hero_ = {"hero", {{"heroLv", heroLevels}, {"heroStar", thirds}, {"heroTmpl", amount(heroes_)}}};
    skill_ = {"skill", {{"heroSkillAmt", 1}, {"heroSkill", amount(skills_)}, {"heroSkillLv", thirds}}};
    soldier_ = {"soldier",
                {{"soldier", amount(soldiers_)}, {"soldierLv", thirds}, {"soldierStar", soldierStars}}};
    for (const Group* group : {&soldier_, &skill_, &hero_}) {
        for (const Step& step : group->steps | std::views::reverse)
            printInfo("combat init step %s grp %s totle amt %d", step.name, group->name, step.values);
        printInfo("combat init grp %s totle amt %d", group->name, group->Combinations());
        count_ = std::max(count_, group->Combinations());
    }
    printInfo("combat init totle amt %d", count_);
}

std::vector<int> TestTeams::Values(const Group& group, int number) const {
    double share = count_ > 1 ? static_cast<double>(number - 1) / (count_ - 1) : 0;
    int combination = static_cast<int>(share * (group.Combinations() - 1));
    std::vector<int> values(group.steps.size());
    for (size_t i = values.size(); i-- > 0; combination /= group.steps[i].values)
        values[i] = combination % group.steps[i].values;
    return values;
}

Table TestTeams::buildCombatTeam(int number) const {
    if (soldiers_.empty()) return {};
    std::vector<int> hero = Values(hero_, number), skill = Values(skill_, number),
                     soldier = Values(soldier_, number);

    config::hero tmpl = Heroes().GetHeroTemplate(heroes_[static_cast<size_t>(hero[2])]);
    int64_t id = tmpl.tmplid(), quality = tmpl.quality();
    int stars = CountRows([&](int star) { return Heroes().GetStarUpgradeTmpl(quality, star); });
    int star = ThirdsOf(stars, hero[1] + 1), level = 1 + heroLevelStep * hero[0];
    AttributeMap attributes = Heroes().GetHeroAttrs(0, id, star, level, false);

    PlacedSkills skills;
    std::vector<int64_t> learned;
    if (!skills_.empty())
        learned = PickIds(skills_, skill[1] + 1, CountOpenSkillSlots(tmpl, star),
                          {skills_[static_cast<size_t>(skill[1])]});
    for (size_t i = 0; i < learned.size(); ++i) {
        config::skill row = Skills().GetSkillTmpl(learned[i]);
        int levels = 1 + CountRows([&](int lv) { return Heroes().GetSkillUpgradeTmpl(row.quality(), lv); });
        skills.Add(row, ThirdsOf(levels, skill[2] + 1) + Heroes().GetHeroSkillExLevel(learned[i], id, star),
                   static_cast<int64_t>(i) + 1);
    }
    int talentLevel = Heroes().GetTalentLv(quality, star);
    for (const auto& [place, talent] : tmpl.talent().Entries())
        if (int64_t talentSkill = config::talentplace(talent.AsTable()).skill())
            skills.Add(Skills().GetSkillTmpl(talentSkill), talentLevel, place.Int() + SKILL_POS::TALENT);

    Table soldiers = Table::New();
    for (int64_t type : PickIds(soldiers_, soldier[0] + 1, stacks)) {
        int levels = CountRows([&](int lv) { return Soldiers().GetSoldierUpLvTmpl(type, lv); });
        int soldierLevel = ThirdsOf(levels, soldier[1] + 1), soldierStar = soldierStarStep * soldier[2];
        soldiers.Append(
            StackRow({.tmpl = Soldiers().GetSoldierTemplate(type),
                      .star = soldierStar,
                      .level = soldierLevel,
                      .attributes = Soldiers().GetSoldierAttrs(type, soldierStar, soldierLevel, false),
                      .count = attributes["soldiers"],
                      .sort = soldiers.Length() + 1}));
    }
    return TeamTable(Table::New({{"template", tmpl},
                                 {"star", star},
                                 {"level", level},
                                 {"attributes", attributes},
                                 {"skills", skills.List()}}),
                     soldiers);
}
