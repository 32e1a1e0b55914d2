// Checks that every table loads, every formula works, and every referenced id exists.
#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <set>

#include "base/files.h"
#include "base/format.h"
#include "battle/buff/templates.h"
#include "tables/reached.h"
#include "tables/read.h"
#include "tables/unit.h"

using script::Table;

namespace {

std::set<int> Ids(const std::string& folder) {
    std::set<int> ids;
    for (const std::string& name : base::TheFiles().List(folder)) ids.insert(std::atoi(name.c_str()));
    return ids;
}

std::vector<int> List(const Table& table, const char* key) {
    std::vector<int> ids;
    for (double id : table.Sub(key).Numbers()) ids.push_back(static_cast<int>(id));
    return ids;
}

void CallAll(int kind, const Table& table, const Table& unit, const std::string& where) {
    for (const script::Entry& field : table.Entries()) {
        const std::string key = field.key.Text(), here = where + "." + key;
        if (const Table inner = field.value.AsTable()) CallAll(kind, inner, unit, here);
        const script::Function function = field.value.AsFunction();
        if (!function) continue;
        for (double level : {0, 1, 2, 10}) {
            const std::vector<script::Value> arguments = tables::Arguments(kind, key, level, unit);
            script::Value result;
            EXPECT_NO_THROW(result = function.Call(script::Args(arguments.data(), arguments.size()))) << here;
            const bool number = result.type() == script::Type::Number && std::isfinite(result.Number());
            EXPECT_TRUE(number || key == "unitlv") << here;
        }
    }
}

TEST(BattleTables, EveryEffectLoadsAndItsFormulasGiveNumbers) {
    battle::BuffTables getter;
    const Table unit = tables::Unit();
    const std::set<int> ids = Ids("config/buff/effects"), triggers = Ids("config/buff/triggers"),
                        soldiers = Ids("config/soldiers");
    ASSERT_GT(ids.size(), 1000u);
    for (int id : ids) {
        const battle::EffectTmplPtr effect = getter.GetEffectTmpl(id);
        ASSERT_TRUE(effect && effect->kind) << id;
        EXPECT_EQ(effect->tmplid, id == 626012 ? 625012 : id == 903064 ? 903042 : id);
        const Table params = effect->table.Sub("params");
        CallAll(effect->type, params, unit, base::Format("effect %d", id));
        EXPECT_TRUE(effect->type != 2 || triggers.contains(static_cast<int>(params.Int("triggerid")))) << id;
        for (int soldier : List(params, "templatelist"))
            EXPECT_TRUE(soldier == 0 || soldiers.contains(soldier)) << id;
    }
}

TEST(BattleTables, EveryTriggerLoadsAndNamesEffectsThatExist) {
    battle::BuffTables getter;
    const Table unit = tables::Unit();
    const std::set<int> effects = Ids("config/buff/effects");
    // The minimum numbers of triggers in each family of ids. The key is the family's last id. The numbers
    // count all triggers, those at the start of a round, immediate ones, and those with lists of 2, 3 and 4
    // effects.
    const std::map<int, std::array<int, 6>> families = {
        {110006, {37, 1, 35, 17, 2, 4}},  {250663, {167, 21, 27, 38, 8, 0}}, {356421, {56, 56, 0, 11, 0, 0}},
        {555036, {73, 17, 37, 3, 0, 0}},  {659121, {51, 26, 4, 6, 0, 0}},    {750773, {108, 46, 52, 2, 0, 0}},
        {913151, {93, 67, 18, 10, 0, 0}}, {924127, {54, 54, 0, 23, 0, 0}},   {940483, {53, 50, 3, 9, 1, 0}}};
    std::map<int, std::array<int, 6>> found;
    for (int id : Ids("config/buff/triggers")) {
        const battle::TriggerTmplPtr trigger = getter.GetTriggerTmpl(id);
        ASSERT_TRUE(trigger && trigger->condition) << id;
        EXPECT_EQ(trigger->tmplid, id);
        for (const char* key : {"trigprobfunc", "lasttimefunc"}) {
            const script::Function function = trigger->table.Func(key);
            for (double level : {0, 1, 2, 10})
                EXPECT_TRUE(!function || function.Number({level}) >= 0) << id << key;
        }
        const script::Function compare = trigger->table.Sub("params").Func("compareFunc");
        EXPECT_FALSE(compare && compare(unit, unit).IsTrue()) << id;  // both heroes are equal
        for (int effect : trigger->effectlist)
            EXPECT_TRUE(effects.contains(effect)) << id << " names an unknown effect: " << effect;

        const auto family = families.lower_bound(id < 1000 ? 200000 : id);
        if (family == families.end()) continue;
        std::array<int, 6>& counts = found[family->first];
        ++counts[0];
        counts[1] += trigger->timing == battle::TRIG_TIMING::COMBAT_START;
        counts[2] += trigger->timing == battle::TRIG_TIMING::IMMEDIATE;
        if (trigger->effectlist.size() > 1) ++counts[1 + trigger->effectlist.size()];
    }
    for (const auto& [last, least] : families)
        for (size_t i = 0; i < least.size(); ++i) EXPECT_GE(found[last][i], least[i]) << last;
}

TEST(BattleTables, EveryTriggerCanBeReached) {
    std::vector<int> open = {110000, 100010, 100020, 100030,
                             100040, 100050, 100060, 100070};  // applied by the engine and the server
    for (int id : Ids("config/skills")) {
        const Table skill = tables::Read(base::Format("skills/%d", id));
        for (const char* key : {"bufflist", "spebufflist"}) {
            for (int effect : List(skill, key)) open.push_back(effect);
        }
        EXPECT_EQ(skill.Int("id"), id);
        EXPECT_FALSE(skill.Text("name").empty() || skill.Text("desc").empty()) << id;
        for (double level : {1, 4}) {
            const script::Function most = skill.Func("soldierMatchMax"), match = skill.Func("soldierMatch");
            EXPECT_EQ(static_cast<bool>(most), static_cast<bool>(match)) << id;
            EXPECT_TRUE(!most || most.Number({level}) >= level) << id;
        }
    }
    EXPECT_EQ(tables::Follow(open).triggers, Ids("config/buff/triggers"));
}

TEST(Seasons, AnnounceTheirNewFunctions) {
    const Table news = tables::Read("war/warnewfunc");
    const int64_t abyssOpens = tables::Read("abyss/abyss").Sub(1).Int("warLevel");
    std::map<std::string, int64_t> opens;
    for (const script::Entry& season : news.Sub("seasonFunc").Entries())
        for (const script::Entry& what : season.value.AsTable().Sub("Func").Entries()) {
            opens[what.value.Text()] = season.value.AsTable().Int("seaonId");
            const Table card = news.Sub("waractivity").Sub(what.value.Text());
            ASSERT_TRUE(card) << what.value.Text();
            EXPECT_TRUE(base::TheFiles().Read("icon/liveness/" + card.Text("icon") + ".svg"))
                << card.Text("icon");
        }
    EXPECT_EQ(opens["abyss"], abyssOpens);
}

TEST(ExploredLands, ShowWhoLeadsTheirMonsters) {
    int monsters = 0;
    for (const script::Entry& chest : tables::Read("worldmap/explorebox").Entries())
        for (const script::Entry& entry : chest.value.AsTable().Sub("monster").Entries()) {
            const Table marker = entry.value.AsTable(),
                        place = tables::Read("worldmap/building/" + marker.Text("buildId")),
                        guards = tables::Read("worldmap/monster/" + place.Text("monsterId")),
                        leader = tables::Read("combatteam/" + guards.Text("team1")).Sub("hero");
            EXPECT_EQ(marker.Int("headid"), leader.Int("tmplId")) << marker.Text("buildId");
            ++monsters;
        }
    EXPECT_GT(monsters, 100);
}

TEST(Books, NameTheSkillThatTheyTeach) {
    constexpr int book = 2;  // item type
    int books = 0;
    for (int id : Ids("config/item")) {
        const Table item = tables::Read(base::Format("item/%d", id));
        if (item.Int("type") != book) continue;
        ++books;
        const std::string skill =
            tables::Read(base::Format("skills/%d", static_cast<int>(item.Int("param")))).Text("name");
        EXPECT_TRUE(!skill.empty() && item.Text("desc").find(skill) != std::string::npos)
            << id << " " << skill;
    }
    EXPECT_GT(books, 30);
}

TEST(EquipmentSets, GiveWhatTheirDescriptionSays) {
    battle::BuffTables templates;
    for (int id : Ids("config/equipsymp")) {
        const Table whole = tables::Read(base::Format("equipsymp/%d", id)).Sub("attr").Sub(4),
                    skill = whole.Sub(1);
        bool servesRare = false;  // a description names either rare soldiers or all soldiers
        for (int each :
             tables::Follow(List(tables::Read("skills/" + skill.Text("param")), "bufflist")).effects) {
            const battle::EffectTmplPtr effect = templates.GetEffectTmpl(each);
            Table params = effect->table.Sub("params");
            if (effect->type == 2) {
                servesRare |=
                    params.Int("unittype") == 1 && params.Int("race", 5) == 5 && params.Int("grade", 3) == 3;
                continue;
            }
            if (const Table list = params.Sub("addattrlist")) params = list.Sub(1);
            const double value = params.Func("value").Number({skill.Number("value")});
            EXPECT_NE(whole.Text("desc").find(base::Format(">%.0f<", value)), std::string::npos)
                << id << "'s description lacks the value " << value;
        }
        EXPECT_TRUE(servesRare) << id;
    }
}

}  // namespace
