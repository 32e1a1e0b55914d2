#include "app/models/editor/simulator/checkteam.h"

#include <map>

#include "app/models/editor/simulator/teamtables.h"
#include "base/files.h"
#include "base/format.h"
#include "battle/skilltmpl.h"
#include "config/equipment.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "config/soldiers.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamparts.h"
#include "rules/city/citymgr.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/bonussources.h"
#include "rules/hero/heroattributes.h"
#include "rules/hero/heromanager.h"

using script::Table;
using script::Value;

namespace {

constexpr int ownBuildings = 26;  // level of the player's buildings, unless the team names one
// Typical bonuses of a player's hero: for the number of soldiers, and for the other attributes.
constexpr double moreSoldiers = 225, more = 29;

template <class Lookup>
auto TemplatesOf(const Table& team, const char* key, const Lookup& lookup) {
    std::vector<std::invoke_result_t<Lookup, int64_t>> list;
    Table ids = team.Sub(key);
    for (int i = 1; i <= ids.Length(); ++i) {
        if (ids[i].type() == script::Type::Number) ids.Set(i, lookup(ids[i].Int()));
        if (!ids.Sub(i)) throw script::Error(base::Format("%s: the template %d doesn't exist", key, i));
        list.push_back(ids.Sub(i));
    }
    return list;
}

// The attributes of the pieces, then the bonuses for several pieces of one set.
std::vector<AttrEntry> EquipmentEntries(const std::vector<config::equipment>& pieces) {
    std::vector<AttrEntry> entries;
    auto add = [&](const ConfigTable<config::equipmentattribute>& list) {
        for (const config::equipmentattribute& row : list.Rows())
            entries.push_back({row.type(), row.param(), row.value()});
    };
    std::map<int64_t, int> sets;
    for (const config::equipment& piece : pieces) {
        add(piece.baseAttr());
        if (int64_t set = piece.symp(); set > 0) ++sets[set];
    }
    for (const auto& [set, count] : sets)
        for (const auto& [needed, list] : Items().GetEquipSympTemplate(set).attr().Entries())
            if (needed.Number() <= count) add(list.AsTable());
    return entries;
}

class CheckHero {
  public:
    CheckHero(const Table& team, int star, int level, int skillLevel)
        : team_(team), tmpl_(team.Sub("heros")), star_(star), level_(level), skillLevel_(skillLevel) {
        auto skill = [](int64_t id) { return Skills().GetSkillTmpl(id); };
        rolled_ = TemplatesOf(team, "herotalents", skill);
        learned_ = TemplatesOf(team, "heroskills", skill);
        entries_ = EquipmentEntries(
            TemplatesOf(team, "heroequips", [](int64_t id) { return Items().GetEquipTemplate(id); }));
        talentLevel_ = Heroes().GetTalentLv(tmpl_.quality(), star);
    }

    AttributeMap Attributes() const {
        return Heroes().GetHeroAttrs(
            tmpl_.tmplid(), star_, level_,
            [this](AttributeMap& values, AttributeMap& percent) { AddBonuses(values, percent); });
    }

    Table SkillList() {
        PlacedSkills skills;
        std::vector<config::skill> talents;
        auto talent = [&](const config::skill& skill, int64_t place) {
            talents.push_back(skill);
            skills.Add(skill, talentLevel_, place);
        };
        for (const auto& [place, entry] : tmpl_.talent().Entries())
            if (int64_t id = config::talentplace(entry.AsTable()).skill())
                talent(Skills().GetSkillTmpl(id), SKILL_POS::TALENT + place.Int());
        for (size_t i = 0; i < rolled_.size(); ++i) {
            int64_t place = SKILL_POS::ROLLED_TALENT + static_cast<int64_t>(i) + 1,
                    companion = rolled_[i].id() + 1;
            talent(rolled_[i], place);
            if (base::TheFiles().Exists("config/skills/" + std::to_string(companion) + ".lua"))
                talent(Skills().GetSkillTmpl(companion), place);
        }
        auto learned = [&](const config::skill& skill, int64_t place) {
            skills.Add(skill, skillLevel_ + SchoolBonus(talents, skill.school()), place);
        };
        for (size_t i = 0; i < learned_.size(); ++i) learned(learned_[i], static_cast<int64_t>(i) + 1);
        if (int64_t own = tmpl_.exSkill(); own > 0) learned(Skills().GetSkillTmpl(own), SKILL_POS::EXCLUSIVE);
        int64_t place = SKILL_POS::EQUIPMENT;
        for (const AttrEntry& entry : entries_)
            if (entry.type == AttrEntry::Skill)
                skills.Add(Skills().GetSkillTmpl(entry.param), entry.value, place++);
        return skills.List();
    }

  private:
    void AddBonuses(AttributeMap& values, AttributeMap& percent) const {
        for (const auto& [name, value] : City().GetHeadQuarterAttrs(team_.Int("homebuildLv", ownBuildings)))
            values[name] += value;
        Table extra = team_.Sub("heroExAttr");
        for (auto& [name, value] : values)
            value += extra.Number(name, name == "soldiers" ? moreSoldiers : more);
        for (const AttrEntry& entry : entries_) {
            if (entry.type < 1 || entry.type > std::ssize(heroAttributes)) continue;
            const char* name = heroAttributes[entry.type - 1];
            if (entry.param == AttrEntry::Percent)
                percent[name] += entry.value;
            else
                values[name] += entry.param == AttrEntry::PerLevel ? entry.value * level_ : entry.value;
        }
    }

    double SchoolBonus(const std::vector<config::skill>& talents, int64_t school) const {
        double levels = 0;
        for (const config::skill& talent : talents) {
            if (talent.type() != battle::SKILL_TYPE::SCHOOL_LEVEL) continue;
            if (talent.school() != school && !(talent.school() & school)) continue;
            script::Function formula = talent.param().AsFunction();
            levels += formula ? formula(talentLevel_).Number() : talent.param().Number();
        }
        return levels;
    }

    Table team_;
    config::hero tmpl_;
    int star_, level_, skillLevel_, talentLevel_;
    std::vector<config::skill> rolled_, learned_;
    std::vector<AttrEntry> entries_;
};

}  // namespace

Table buildCombatTeam(Table team, const CheckLevels& levels) {
    auto level = [&](const std::optional<int>& given, const char* key, int otherwise) {
        return given.value_or(static_cast<int>(team.Int(key, otherwise)));
    };
    if (team["heros"].type() == script::Type::Number)
        team.Set("heros", Heroes().GetHeroTemplate(team.Int("heros")));
    if (!team.Sub("heros")) throw script::Error("a check team has no hero");
    const std::vector<config::soldiertype> types =
        TemplatesOf(team, "soldiers", [](int64_t id) { return Soldiers().GetSoldierTemplate(id); });
    if (types.empty()) return {};

    int heroStar = level(levels.heroStar, "heroStar", 0), heroLevel = level(levels.heroLevel, "heroLevel", 1);
    CheckHero hero(team, heroStar, heroLevel, level(levels.heroSkillLv, "heroSkillLv", 1));
    AttributeMap attributes = hero.Attributes();

    int star = level(levels.soldierStar, "soldierStar", 0),
        soldierLevel = level(levels.soldierLevel, "soldierLevel", 1);
    Table soldiers = Table::New();
    for (const config::soldiertype& type : types) {
        AttributeMap values = Soldiers().GetSoldierAttrs(type.tmplid(), star, soldierLevel, false);
        int school = static_cast<int>(type.type()) + CityMgr::BuildingFunc_SoldierSchoolTp1 - 1;
        for (const auto& [name, value] :
             City().GetSoldierSchoolAttr(school, team.Int("homebuildLv", ownBuildings)))
            values[name] += value;
        soldiers.Append(StackRow({.tmpl = type,
                                  .star = star,
                                  .level = soldierLevel,
                                  .attributes = values,
                                  .count = attributes["soldiers"],
                                  .sort = soldiers.Length() + 1}));
    }
    return TeamTable(Table::New({{"template", team.Sub("heros")},
                                 {"star", heroStar},
                                 {"level", heroLevel},
                                 {"attributes", attributes},
                                 {"skills", hero.SkillList()}}),
                     soldiers);
}
