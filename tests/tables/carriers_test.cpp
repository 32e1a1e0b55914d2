// Checks that every skill has a carrier: a hero, soldier or item that players can own, or an enemy that they
// can meet.
#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <set>

#include "base/files.h"
#include "base/format.h"
#include "battle/buff/templates.h"
#include "tables/reached.h"
#include "tables/read.h"

using script::Table;

namespace {

int Int(const Table& table, script::Key key) { return static_cast<int>(table.Int(key)); }

class Carriers {
  public:
    std::map<int, std::string> bySkill;

    Carriers() {
        for (const char* folder : {"worldmap/building", "worldmap/explorereward", "worldmap/monster",
                                   "war/warresultreward", "shopitem"})
            Each(folder, [this](int, const Table& table) { Gather(table); });
        for (const script::Entry& goods : tables::Read("barrack/barrackitem").Entries())
            gained_[item].insert(Int(goods.value.AsTable(), "id"));
        for (const script::Entry& list : tables::Read("tavern/exhibition").Entries())
            for (double id : list.value.AsTable().Numbers()) gained_[hero].insert(static_cast<int>(id));
        Soldiers();
        Heroes();
        Books();
        Equipment();
        Enemies();
        Modifiers();
        Pursuits();
    }

  private:
    enum Kind { hero = 2, item = 4 };
    static constexpr int ofSkill = 10;  // attribute type: a skill

    static void Each(const std::string& folder, const std::function<void(int, const Table&)>& visit) {
        for (const std::string& name : base::TheFiles().List("config/" + folder))
            visit(std::atoi(name.c_str()), tables::Read(folder + "/" + name.substr(0, name.rfind('.'))));
    }
    // Collects what rewards and goods contain. Prices look alike but have no "amount".
    void Gather(const Table& table) {
        if (table.Has("amount") && table.Has("param"))
            gained_[Int(table, "type")].insert(Int(table, "param"));
        if (table.Has("dropType")) gained_[Int(table, "dropType")].insert(Int(table, "dropParam"));
        for (const script::Entry& entry : table.Entries())
            if (const Table inner = entry.value.AsTable()) Gather(inner);
    }
    void Carry(int skill, const std::string& who) {
        if (skill > 0) bySkill.try_emplace(skill, who);
    }
    void CarryAttributes(const Table& list, const std::string& who) {
        for (const script::Entry& entry : list.Entries())
            if (const Table attribute = entry.value.AsTable(); attribute && Int(attribute, "type") == ofSkill)
                Carry(Int(attribute, "param"), who);
    }
    void CarryAll(const Table& forms, const std::string& who) {
        if (forms.Has("skId")) return Carry(Int(forms, "skId"), who);
        for (const script::Entry& form : forms.Entries())
            if (const Table inner = form.value.AsTable()) CarryAll(inner, who);
    }

    void Soldiers() {
        Each("soldiers", [this](int id, const Table& type) {
            const bool isCalled = id < 1100;  // summoned during a battle by the skills of others
            if (!isCalled && !type.Has("openlv") && !gained_[item].contains(Int(type, "itemid"))) return;
            CarryAll(type.Sub("skills"), base::Format("soldier %d", id));
            CarryAll(type.Sub("uniteSkills"), base::Format("united skill of %d", id));
        });
    }

    void Heroes() {
        std::set<int> groups;
        Each("heros", [&](int id, const Table& tmpl) {
            if (!gained_[hero].contains(id)) return;
            const std::string who = base::Format("hero %d", id);
            Carry(Int(tmpl, "exSkill"), who);
            for (const script::Entry& place : tmpl.Sub("talent").Entries()) {
                Carry(Int(place.value.AsTable(), "skill"), who);
                groups.insert(Int(place.value.AsTable(), "skillGrp"));
            }
        });
        for (int group : groups)
            if (group > 0)
                for (const script::Entry& row :
                     tables::Read(base::Format("herorandskill/%d", group)).Entries())
                    for (const char* key : {"skillId", "hSkillId"})
                        Carry(Int(row.value.AsTable(), key),
                              base::Format("rolled talent of group %d", group));
    }

    void Books() {
        for (int book : gained_[item])
            if (base::TheFiles().Read(base::Format("config/skills/%d.lua", book))) Carry(book, "book");
        const Table constants = tables::Read("constants/economy");
        for (const char* group : {"HeroSelectSkillGrp1", "HeroSelectSkillGrp2"})
            for (double id : constants.Sub(group).Numbers())
                Carry(static_cast<int>(id), "choice at a new star");
    }

    void Equipment() {
        for (const script::Entry& grade : tables::Read("equip/randexattr").Entries())
            for (double id : grade.value.AsTable().Sub("attr").Numbers()) {
                const Table extra = tables::Read(base::Format("equipexattr/%d", static_cast<int>(id)));
                if (Int(extra, "attrType") == ofSkill) Carry(Int(extra, "attrParam"), "random attribute");
            }
        std::set<int> drawn;  // equipment that is chosen at random or made from a blueprint
        for (const script::Entry& row : tables::Read("equip/randsuitdesc").Entries())
            drawn.insert(Int(row.value.AsTable(), "tmplId"));
        Each("equipchart", [&](int, const Table& drawing) { drawn.insert(Int(drawing, "equipTmplId")); });
        Each("equips", [&](int id, const Table& piece) {
            if (!drawn.contains(id)) return;
            CarryAttributes(piece.Sub("baseAttr"), base::Format("piece %d", id));
            if (const int set = Int(piece, "symp"); set > 0)
                for (const script::Entry& step :
                     tables::Read(base::Format("equipsymp/%d", set)).Sub("attr").Entries())
                    CarryAttributes(step.value.AsTable(), base::Format("set %d", set));
        });
    }

    void Enemies() {
        std::set<int> met;
        const std::function<void(const Table&)> numbers = [&](const Table& table) {
            for (const script::Entry& entry : table.Entries())
                if (const Table inner = entry.value.AsTable())
                    numbers(inner);
                else
                    met.insert(static_cast<int>(entry.value.Int()));
        };
        for (const char* folder : {"worldmap/monster", "war/warcityarmy", "abyss/abysslayer"})
            Each(folder, [&](int, const Table& table) { numbers(table); });
        numbers(tables::Read("home/turret"));
        Each("combatteam", [&](int id, const Table& team) {
            if (!met.contains(id)) return;
            const std::string who = base::Format("team %d", id);
            const auto carry = [&](const Table& holder) {
                for (const script::Entry& skill : holder.Sub("skills").Entries())
                    Carry(Int(skill.value.AsTable(), "tmplId"), who);
            };
            carry(team.Sub("hero"));
            for (const script::Entry& engine : team.Sub("weapons").Entries()) carry(engine.value.AsTable());
        });
    }

    void Modifiers() {
        for (const char* list : {"combat/skill_inspire", "combat/skill_privatebuilding"})
            for (double id : tables::Read(list).Numbers()) Carry(static_cast<int>(id), "the war");
        for (const script::Entry& row : tables::Read("arena/arenafightbuffs").Entries())
            Carry(Int(row.value.AsTable(), "skillId"), "bought before an arena fight");
    }

    void Pursuits() {
        battle::BuffTables templates;
        for (const auto& [skill, who] : std::map(bySkill))
            for (double id : tables::Read(base::Format("skills/%d", skill)).Sub("spebufflist").Numbers())
                if (const battle::EffectTmplPtr effect = templates.GetEffectTmpl(static_cast<int>(id)))
                    Carry(Int(effect->table.Sub("params"), "skillid"), who);
    }

    std::map<int, std::set<int>> gained_;  // ids of obtainable things, by kind of reward
};

// Skills that nobody has. A skill that gets a carrier must be removed from this list.
const std::map<int, const char*> without{
    {21011, "the editor's first test skill: footmen have no number 1"},
    {22077, "it has no effect"},
    {20, "nothing names it"},
    {21, "nothing names it"},
    {32102, "soldiers hold it, who have no magic"},
    {32202, "soldiers hold it, who have no magic"},
    {32302, "soldiers hold it, who have no magic"},
    {32402, "soldiers hold it, who have no magic"},
    {62702, "too faint"},
    {62802, "too faint"},
    {90304, "over before anybody strikes"},
    {90305, "over before anybody strikes"},
    {91107, "thorns heal whoever strikes"},
    {91207, "thorns heal whoever strikes"},
    {91307, "thorns heal whoever strikes"},
    {91112, "nothing deals siege damage"},
    {91212, "nothing deals siege damage"},
    {91312, "nothing deals siege damage"},
    {91113, "of hardly any use"},
    {91213, "of hardly any use"},
    {91313, "of hardly any use"},
    {91115, "nothing reads its chance"},
    {91215, "nothing reads its chance"},
    {91315, "nothing reads its chance"},
    {73019, "the same as 71019"},
    {75019, "the same as 71019"},
    {20011, "of a creature that nothing calls"},
    {20021, "of a creature that nothing calls"},
};

}  // namespace

TEST(Carriers, EverySkillHasACarrier) {
    const Carriers carriers;
    for (const std::string& name : base::TheFiles().List("config/skills")) {
        const int id = std::atoi(name.c_str());
        const bool carried = carriers.bySkill.contains(id), excepted = without.contains(id);
        EXPECT_TRUE(carried || excepted) << "no hero, soldier or item has skill " << id << ", "
                                         << tables::Read(base::Format("skills/%d", id)).Text("name");
        EXPECT_FALSE(carried && excepted)
            << id << " is listed as unused, but has a carrier: " << (carried ? carriers.bySkill.at(id) : "");
    }
}

// The id of an effect or a trigger is its skill's id followed by one digit.
TEST(Carriers, EveryEffectAndTriggerCanOccur) {
    std::vector<int> open{110000};  // applied in long fights
    for (int modifier = 100010; modifier <= 100070; modifier += 10)
        open.push_back(modifier);  // applied to teams in the war
    for (const auto& [skill, who] : Carriers().bySkill)
        for (const char* list : {"bufflist", "spebufflist"})
            for (double effect : tables::Read(base::Format("skills/%d", skill)).Sub(list).Numbers())
                open.push_back(static_cast<int>(effect));
    const tables::Reached reached = tables::Follow(open);
    for (const auto& [kind, ids] : {std::pair("effects", reached.effects), {"triggers", reached.triggers}})
        for (const std::string& name : base::TheFiles().List(std::string("config/buff/") + kind))
            if (const int id = std::atoi(name.c_str()); !ids.contains(id))
                EXPECT_TRUE(without.contains(id / 10)) << "nothing uses config/buff/" << kind << " " << id;
}
