// Lists of templates: their numbers and files, and the exported tables as the game reads them.
#include <set>

#include "app/models/editor/effecttemplate.h"
#include "app/models/editor/gametables.h"
#include "app/models/editor/heroeditor.h"
#include "app/models/editor/mapeditor.h"
#include "app/models/editor/prereqtemplate.h"
#include "app/models/editor/projectileeditor.h"
#include "app/models/editor/serialize.h"
#include "app/models/editor/skilleditor.h"
#include "app/models/editor/skilltargets.h"
#include "app/models/editor/soldiereditor.h"
#include "app/models/editor/spelleditor.h"
#include "app/models/editor/spelltargets.h"
#include "app/models/editor/teameditor.h"
#include "app/models/editor/triggertemplate.h"
#include "app/models/editor/usagetemplate.h"
#include "base/format.h"
#include "config/heroes.h"
#include "editorgame.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/fieldtables.h"
#include "rules/hero/heromanager.h"
#include "script/script.h"
#include "support/answers.h"

using script::Table;
using script::Value;

namespace {

struct EditorLists : EditorGame {
    template <class Manager>
    void CheckNumbers() {
        auto manager = Start<Manager>();
        TemplateList& list = manager->list;
        SCOPED_TRACE(list.kind.configFolder);
        EXPECT_EQ(base::Files::ReadPath(list.configFile), "{}");
        EXPECT_TRUE(list.isNew);
        int told = 0;
        engine::Node listener;
        for (int tag : {list.kind.listChanged, list.kind.selectionChanged})
            NotifyDispatch.AddNotifyListener(tag,
                                             listener.WeakCallback([&told](const Notification&) { ++told; }));

        EXPECT_EQ(list.Add().Number(list.kind.idField), 1);
        list.Add();
        EXPECT_TRUE(list.ChangeID(2, 20));
        EXPECT_FALSE(list.ChangeID(20, 20));
        EXPECT_FALSE(list.ChangeID(20, 1));
        EXPECT_FALSE(list.ChangeID(7, 8));
        EXPECT_TRUE(list.ChangeID(20, 5));
        EXPECT_EQ(list.Add().Number(list.kind.idField), 21);
        EXPECT_EQ(told, 3);
        list.ChangeSel(5);
        list.ChangeSel(5);
        EXPECT_EQ(told, 4);
        list.Del(0);
        EXPECT_EQ(told, 4);
        list.Del(5);
        EXPECT_EQ(told, 5);
        EXPECT_FALSE(list.Selected());

        // A save removes exported tables of deleted records. The next start reads the records that are left.
        std::string folder = TheEditor().m_sExportPath + list.kind.exportFolder;
        base::Files::WritePath(folder + "5.lua", "{}");
        manager->Save();
        EXPECT_FALSE(base::Files::ReadPath(folder + "5.lua"));
        EXPECT_TRUE(base::Files::ReadPath(folder + "21.lua"));
        auto again = Start<Manager>();
        EXPECT_EQ(again->list.m_tRecords.size(), 2u);
        EXPECT_EQ(again->list.m_nSeqID, 22);
        for (int id : {1, 21}) again->list.Del(id);
        again->Save();
        EXPECT_FALSE(Start<Manager>()->list.isNew)
            << "a saved empty list isn't new, or the game's tables would come back";
        listener.Cleanup();
    }
};

}  // namespace

TEST_F(EditorLists, EveryListNumbersSavesAndExportsItsRecords) {
    CheckNumbers<SoldierEditor>();
    CheckNumbers<HeroEditor>();
    CheckNumbers<ProjectileEditor>();
    CheckNumbers<SkillEditor>();
    CheckNumbers<SpellEditor>();
    CheckNumbers<TeamEditor>();
    CheckNumbers<MapEditor>();
}

TEST_F(EditorLists, CataloguesDescribeExistingParameters) {
    int described = 0;
    for (const KindCatalogue* kinds : {&EffectTemplates, &TriggerTemplates, &PreReqTemplates,
                                       &TargetTemplates, &SpellTargetTemplates, &UsageTemplates})
        for (const auto& [number, kind] : *kinds) {
            std::set<std::string> taken;
            for (const TemplateField& field : kind.define) taken.insert(field.name);
            for (const auto& [name, text] : kind.desc) EXPECT_TRUE(taken.contains(name)) << kind.name << name;
            for (const script::Entry& entry : script::ReadLiteral(kind.defaults).AsTable().Entries())
                EXPECT_TRUE(taken.contains(entry.key.Text())) << kind.name << entry.key.Text();
            described += static_cast<int>(kind.desc.size());
        }
    EXPECT_GT(described, 100);
}

TEST_F(EditorLists, FaultyListsAreReportedAndKept) {
    for (auto [text, said] : {std::pair{"{{name=\"a\"}}", "row 1: the field tmplid holds nil"},
                              {"{{},\n{x}", "config.lua: line 2"},
                              {"{[4]={tmplid=1},\n[4]={tmplid=2}}", "line 2: this key"},
                              {"{tmplid=1}", "row tmplid"},
                              {"7", "contains no list"}}) {
        try {
            Start<SoldierEditor>("soldier/", text);
            ADD_FAILURE() << text;
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find(said), std::string::npos) << error.what();
            EXPECT_NE(std::string(error.what()).find("soldier/config.lua"), std::string::npos);
        }
        EXPECT_EQ(base::Files::ReadPath(TheEditor().m_sConfigPath + "soldier/config.lua"), text);
    }
}

// Rows were removed by hand, and others were copied from another designer's list.
TEST_F(EditorLists, MergedListsKeepEveryRecord) {
    auto manager = Start<SoldierEditor>(
        "soldier/",
        "{[2]={tmplid=4,name=\"a\"},[3]={tmplid=6},[4]={tmplid=4,name=\"b\"},[9]={tmplid=7},[12]={tmplid=8}}");
    EXPECT_EQ(manager->list.m_tRecords.size(), 5u);
    EXPECT_EQ(manager->list.Find(4).Text("name"), "b");
    EXPECT_EQ(manager->list.Find(9).Text("name"), "a");
    Step(0.5);
    EXPECT_NE(Text("alertDesc").find("The first 4 has the number 9 now"), std::string::npos);
    Tap("btAlertSure");
    manager->list.Del(9);
    manager->Save();
    EXPECT_EQ(Exported("soldiers/4").Text("name"), "b");
    EXPECT_EQ(manager->list.Tables().size(), 4u);
}

TEST_F(EditorLists, ASoldiersPicturesHaveItsNumberByDefault) {
    auto manager = Start<SoldierEditor>("soldier/", "{{tmplid=3,old=true},{tmplid=7,resid=1101}}");
    EXPECT_EQ(manager->list.Find(3).Int("resid"), 3);
    EXPECT_EQ(manager->list.Find(7).Int("resid"), 1101);
    manager->list.ChangeID(3, 4);
    EXPECT_EQ(manager->list.Find(4).Int("resid"), 3);
    manager->Save();
    EXPECT_TRUE(Exported("soldiers/4").IsTrue("old"));
}

// After an import into the editor and an export, the game's tables mean the same for a battle.
TEST_F(EditorLists, SavedTablesKeepTheirMeaning) {
    FieldTables game;
    auto describe = [&](int soldier, int hero, int skill) {
        auto info = game.GetSoldierInfo(soldier, 5, 10);
        std::string text =
            base::Format("%d %d", info->skills.size(), game.GetSoldierTemplate(soldier).Int("baseRange"));
        for (const auto& entry : info->skills) text += base::Format(" %d", entry.tmpl->id);
        auto tmpl = game.GetSoldierSkillTmpl(skill);
        return text + base::Format(" %s %d %g", Serialize.serialize(game.GetHeroTemplate(hero)), tmpl->range,
                                   tmpl->table.Number("atkcold"));
    };
    std::string before = describe(1101, 221, 30082);
    std::string work = TheEditor().m_sExportPath + "res";
    auto soldiers = Start<SoldierEditor>();
    auto heroes = Start<HeroEditor>();
    auto skills = Start<SkillEditor>();
    for (TemplateList* list : {&soldiers->list, &heroes->list, &skills->list}) {
        AddGameTables(*list);
        list->ExportToClient();
    }
    ASSERT_TRUE(Exported("skills/30082"));
    auto teams = Start<TeamEditor>();
    AddGameTables(teams->list);
    for (Table team : teams->list.m_tRecords) {
        std::string name = "combatteam/" + team.Text("tmplid");
        std::string former =
            Serialize.serialize(Serialize.ReadFile("config/" + name + ".lua").AsTable().Sub("hero"));
        teams->list.kind.toGame(team);
        EXPECT_EQ(Serialize.serialize(team.Sub("hero")), former) << name;
    }
    base::TheFiles().AddSearchPath(work, true);
    EXPECT_EQ(describe(1101, 221, 30082), before);

    skills->list.Find(30082).Set("atkcold", 7);
    skills->ExportToClient();
    EXPECT_EQ(game.GetSoldierSkillTmpl(30082)->table.Number("atkcold"), 7000);
}

TEST_F(EditorLists, ANewTeamIsExportedWithItsHeroAndPlaces) {
    auto teams = Start<TeamEditor>();
    teams->list.Add();
    teams->list.ChangeSel(1);
    EXPECT_EQ(teams->m_nSelPos, 1);
    for (int pos : {1, 2, 3, 4, 5}) {
        teams->ChangeSelPos(pos);
        teams->AddSoldier();
        teams->AddSoldier();
        teams->GetCurSelectSoldier().Set("id", 1100 + std::min(pos, 4));
    }
    teams->ChangeSelPos(6);
    EXPECT_EQ(teams->m_nSelPos, 5);
    teams->MoveSoldierPos(1, 12);
    teams->MoveSoldierPos(2, 3);
    teams->MoveSoldierPos(1, 4);  // this place is empty now
    teams->ChangeSelPos(1);
    teams->AddSoldier();  // ignored: a place is free, but the team is full
    for (auto [field, value] : {std::pair{"heroid", 111}, {"herolevel", 9}, {"herostar", 2}})
        teams->list.Selected().Set(field, value);
    teams->Save();
    const Table team = CombatTeams().GetTeamInfoByTmpl(Exported("combatteam/1"));
    std::vector<int64_t> places;
    for (const Table& stack : team.Sub("soldiers").Rows()) places.push_back(stack.Int("initpos"));
    EXPECT_EQ(places, (std::vector<int64_t>{12, 3, 2, 4, 5}));
    EXPECT_EQ(team.Sub("heroInfo").Sub("template").Int("tmplid"), 111);
    EXPECT_EQ(team.Sub("heroInfo").Int("level"), 9);
}

TEST_F(EditorLists, ANewHeroChangesTheTalentsOfATeam) {
    TemplateList& heroes = ClearList(ListOf<HeroEditor>());
    for (const int id : {111, 514}) heroes.Put(id, Config<config::hero>(id));
    const auto hero = Config<config::hero>(514);
    const int64_t talent = hero.talent().Rows().front().skill();
    const auto level = [&](int star) { return Heroes().GetTalentLv(hero.quality(), star); };
    ASSERT_NE(level(0), level(5));
    auto teams =
        Start<TeamEditor>("team/",
                          "{{tmplid=1,heroid=111,herolevel=9,herostar=1,hero={tmplId=111,level=9,star=1,"
                          "skills={{tmplId=63101,level=3}}},soldiers={},spells={}}}");
    const auto skills = [&](int id) {
        std::string text;
        const Table team = Serialize.unserialize(teams->list.TableOf(teams->list.Find(id))).AsTable();
        for (const Table& skill : team.Sub("hero").Sub("skills").Rows())
            text += skill.Text("tmplId") + ":" + skill.Text("level") + " ";
        return text;
    };
    const auto has = [&](int star) { return base::Format("%d:%d ", talent, level(star)); };
    EXPECT_EQ(skills(1), "63101:3 ");
    teams->list.Find(1).Set("heroid", 514);
    EXPECT_EQ(skills(1).find("63101"), std::string::npos) << skills(1);
    EXPECT_NE(skills(1).find(has(1)), std::string::npos) << skills(1);
    teams->list.Find(1).Set("herostar", 5);
    EXPECT_NE(skills(1).find(has(5)), std::string::npos) << skills(1);

    teams->list.Add();
    EXPECT_EQ(skills(2), "");
    teams->list.Find(2).Set("heroid", 514);
    EXPECT_EQ(skills(2), has(0)) << "talents that are drawn for each player don't belong to the team";
}

TEST_F(EditorLists, TeamsFollowTheirHeroesTalents) {
    auto& heroes = GetManager<HeroEditor>();
    auto& teams = GetManager<TeamEditor>();
    for (TemplateList* list : {&heroes.list, &teams.list}) ClearList(*list).Load();
    heroes.list.Add();
    const auto giveTalent = [&](int skill) {
        heroes.list.Find(1).Set("talent", Table::List({Table::New({{"skill", skill}, {"star", 0}})}));
        heroes.Save();
    };
    const auto talent = [] {
        return Exported("combatteam/1").Sub("hero").Sub("skills").Sub(1).Int("tmplId");
    };
    giveTalent(5);
    teams.list.Add();
    teams.list.Find(1).Set("heroid", 1);
    teams.Save();
    ASSERT_EQ(talent(), 5);
    teams.list.Find(1).Set("name", "unsaved");
    giveTalent(6);
    EXPECT_EQ(talent(), 5) << "an unsaved team was exported";
    teams.list.Find(1).Set("name", {});
    giveTalent(7);
    EXPECT_EQ(talent(), 7);

    // The hero's new talent also reaches a team that was read from the game's source tables instead of being
    // made in this list.
    teams.list.Put(1, ReadGameTable(teams.list.kind, 1, teams.list.TableOf(teams.list.Find(1))));
    teams.Save();
    EXPECT_EQ(talent(), 7);
    giveTalent(8);
    EXPECT_EQ(talent(), 8);

    // A merge brings the team back as it was before the talent changed.
    const std::string saved = teams.list.TableOf(teams.list.Find(1));
    giveTalent(9);
    teams.list.Put(1, ReadGameTable(teams.list.kind, 1, saved));
    teams.Save();
    EXPECT_EQ(talent(), 9);
    // The game's source tables may still have the old team, too.
    TheEditor().editedTables = TheEditor().m_sWorkPath + "edited/";
    const std::string source = TheEditor().editedTables + "config/combatteam/1.lua";
    base::Files::WritePath(source, saved);
    giveTalent(10);
    EXPECT_EQ(talent(), 10);
    EXPECT_EQ(base::Files::ReadPath(source), teams.list.TableOf(teams.list.Find(1)));
    TheEditor().editedTables.clear();
}

TEST_F(EditorLists, ANewSkillTakesTheSlotOfTheOneThatItReplaces) {
    const auto soldiers = Start<SoldierEditor>();
    soldiers->list.Put(
        1, ReadGameTable(soldiers->list.kind, 1,
                         "{skills={[-1]={skId=10},[0]={[0]={skId=11},[4]={skId=15}},{skId=12},{skId=13}}}"));
    const auto table = [&](std::vector<Value> skills) {
        soldiers->list.Find(1).Set("skills", Table::List(skills));
        return Serialize.serialize(
            Serialize.unserialize(soldiers->list.TableOf(soldiers->list.Find(1))).AsTable()["skills"]);
    };
    const auto slots = [](const char* text) { return Serialize.serialize(Serialize.unserialize(text)); };
    EXPECT_EQ(table({10, 11, 15, 13, 20}),
              slots("{[-1]={skId=10},[0]={[0]={skId=11},[4]={skId=15}},{skId=20},{skId=13}}"));
    EXPECT_EQ(table({10, 15, 12, 13, 20, 21}),
              slots("{[-1]={skId=10},[0]={[0]={skId=20},[4]={skId=15}},{skId=12},{skId=13},{skId=21}}"));
    EXPECT_EQ(table({10, 12, 13}), slots("{[-1]={skId=10},{skId=12},{skId=13}}"));
}

TEST_F(EditorLists, ASkillIsExportedWithTheRangeOnItsPage) {
    const auto skills = Start<SkillEditor>();
    skills->list.Add();
    const std::string table = skills->list.TableOf(skills->list.Find(1));
    skills->list.Put(1, ReadGameTable(skills->list.kind, 1, table));
    skills->list.Find(1).Set("maxrange", 4);
    skills->Save();
    EXPECT_EQ(Exported("skills/1").Number("range"), 4);
}

TEST_F(EditorLists, EditorTextsSurviveARoundTrip) {
    std::string text = "a \"b\" \\ \n\r\t\0015 兵";
    text += '\0';
    Table table = Table::New({{"text", text}, {"half", 0.25}, {"yes", true}, {"list", Table::List({5, 7})}});
    Table read = editor::unserialize(*editor::serialize(table)).AsTable();
    EXPECT_EQ(read["text"].RawText(), text);
    EXPECT_EQ(read.Sub("list").Numbers(), (std::vector<double>{5, 7}));
    EXPECT_EQ(Serialize.unserialize(*editor::serialize(table)).AsTable()["text"].RawText(), text);
    EXPECT_EQ(*editor::serialize(Table::List({5, 7})), "{\n    [1]=5,\n    [2]=7,\n}");
    EXPECT_FALSE(editor::serialize({}));
    EXPECT_EQ(editor::unserialize(7), Value(7));
    for (const char* bad : {"", "return {}", "{1", "{f()}", "function() end"})
        EXPECT_TRUE(editor::unserialize(bad).IsNil()) << bad;
    EXPECT_THROW(editor::serialize(
                     Table::New({{"f", script::Function::Native([](script::Args) { return Value(); })}})),
                 script::Error);
}

TEST_F(EditorLists, ScriptsCallTheFunctionsOfEachList) {
    const char* const lists[][4] = {{"soldier.soldiereditor", "Soldier", "m_tSoldiers", "m_tSoldierByID"},
                                    {"team.teameditor", "Team", "m_tTeams", "m_tTeamByID"},
                                    {"map.mapeditor", "Map", "m_tMapConfigs", "m_tMapConfigsByID"},
                                    {"buff.buffeditor", "Effect", "m_tBuffEffects", "m_tBuffEffByID"},
                                    {"buff.buffeditor", "Trigger", "m_tBuffTriggers", "m_tBuffTriggerByID"}};
    for (const auto& [manager, word, records, byId] : lists) {
        const std::string text = base::Format(
            "(function() local id = #it.%s + 900 it:Add%s() local all = it.%s local new = all[#all] it:%s(new.tmplid or new.id, id) "
            "it:ChangeSel%s(id) local known = it.%s[id] == new it:Del%s(id) return known, it.m_nSel%sID == id, #it.%s < #all end)()",
            records, word, records,
            std::string(word) == "Map" ? "ChangeID" : base::Format("Change%sID", word), word, byId, word,
            word, records);
        ExpectAnswers(std::string("editor.") + manager, {{text.c_str(), "true true true"}});
    }
    ExpectAnswers("editor.map.mapeditor",
                  {{"it.mapConfigFile:match('EditorConfig/.*')", "EditorConfig/map/config.lua"},
                   {"it.m_nSelHex", "nil"}});
    ExpectAnswers(
        "editor.simulator",
        {{"(function() it.m_nMapID = 1 it:SetMap() return it.m_nMapID, it.m_tField.m_tMap.m_tConfig.id end)()",
          "1 1"}});
}
