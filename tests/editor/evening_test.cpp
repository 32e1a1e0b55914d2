// A designer's work from start to end, also with the data of an earlier editor: nothing gets lost, and the
// new templates can fight in the game.
#include "app/controls/app.h"
#include "app/models/editor/gametables.h"
#include "app/models/editor/simulator.h"
#include "editorgame.h"
#include "rules/army/combatteammgr.h"
#include "script/script.h"
#include "support/fulldisk.h"

using script::Table;

namespace {

struct EditorSession : EditorGame {
    std::string work = TheEditor().m_sWorkPath, exported = TheEditor().m_sExportPath + "res/config/",
                sources = work + "edited/";

    void SetUp() override {
        EditorGame::SetUp();
        script::SetGlobal("EDITOR_PAGES", "all");
    }
    void TearDown() override {
        script::SetGlobal("EDITOR_PAGES", {});
        TheEditor().editedTables.clear();
        EditorGame::TearDown();
    }
    void ReadAlert(const std::string& part) {
        Step(0.5);
        ASSERT_TRUE(Shows("btAlertSure")) << part;
        EXPECT_NE(Text("alertDesc").find(part), std::string::npos) << Text("alertDesc");
        TakeScreenshot("alert");
        Tap("btAlertSure");
        Step(0.5);
    }
    // Returns all files of the work folder with their texts.
    std::map<std::string, std::string> Files() const {
        std::map<std::string, std::string> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(work))
            if (entry.is_regular_file())
                files[entry.path().lexically_relative(work)] =
                    base::Files::ReadPath(entry.path()).value_or("");
        return files;
    }
    void Write(const std::string& name, const std::string& text) const {
        base::Files::WritePath(work + name, text);
    }
    std::string ReadBack(const std::string& name) const {
        return base::Files::ReadPath(work + name).value_or("");
    }
};

}  // namespace

TEST_F(EditorSession, NewRecordsAreSavedAndCanFight) {
    TheEditor().editedTables = sources;
    base::TheFiles().AddSearchPath(sources, true);
    RestartEditor();
    TemplateList& heroes = ListOf<HeroEditor>();

    // Adds a hero. Texts of rows that are scrolled out of the list don't catch taps on the tabs.
    Open("editor.MainScene", "hero edit");
    Tap("add");
    const double id = heroes.m_tRecords.back().Number("tmplid");
    TapRow(18);
    ASSERT_EQ(heroes.m_nSelID, id);
    Tap("prop");
    EXPECT_EQ(heroes.m_nSelID, id);
    Type("name", "Ada");
    Type("race", "1");
    Type("soldiers", "30");
    Tap("save");

    // The next save is interrupted: it writes the list, but doesn't export the tables. The next start exports
    // them.
    heroes.Selected().Set("soldiers", 40);
    const std::string name = "heros/" + script::Value(id).Text();
    const std::string former = base::Files::ReadPath(exported + name + ".lua").value_or("");
    ASSERT_TRUE(heroes.SaveList());
    RestartEditor();
    EXPECT_EQ(Exported(name).Number("soldiers"), 40);
    EXPECT_NE(base::Files::ReadPath(exported + name + ".lua"), former);

    // A second editor works in the same folder.
    const auto other = Start<HeroEditor>();
    other->list.Add();
    EXPECT_EQ(other->list.m_tRecords.back().Number("tmplid"), id + 1);
    other->list.Find(id).Set("desc", "of the other one");
    other->list.Find(421).Set("name", "Other");
    other->Save();
    heroes.Find(432).Set("name", "Mine");
    heroes.Find(id).Set("name", "Eve");
    Open("editor.MainScene", "hero edit");
    Tap("add");
    EXPECT_EQ(heroes.m_tRecords.back().Number("tmplid"), id + 2)
        << "the new hero's number is free in the other editor, too";
    Tap("save");
    ReadAlert("Both have changed " + script::Value(id).Text());
    EXPECT_EQ(Table(script::ReadLiteral(ReadBack("EditorConfig/hero/config.lua")).AsTable()).Length(),
              static_cast<int>(heroes.m_tRecords.size()) - 1);
    Tap("save");
    RestartEditor();
    EXPECT_EQ(heroes.Find(421).Text("name"), "Other");
    EXPECT_EQ(heroes.Find(432).Text("name"), "Mine");
    EXPECT_EQ(heroes.Find(id).Text("name"), "Eve");
    EXPECT_TRUE(heroes.Find(id + 1));
    EXPECT_TRUE(heroes.Find(id + 2));

    // The game's source tables contain the new hero, and no tables that weren't changed.
    EXPECT_EQ(TablesIn(sources + "config/heros").size(), 5u);
    EXPECT_TRUE(TablesIn(sources + "config/skills").empty());
    const Table team = CombatTeams().GetTeamInfoByTmpl(script::ReadLiteral(base::Format(
        "{hero={tmplId=%s,level=5,star=0,skills={}},soldiers={{tmplId=1101,count=9,level=5,star=0,initpos=1}}}",
        script::Value(id).Text())));
    Simulator().settings.Set("m_nMapID", 1);
    const CombatSimulator::Army army = Simulator().Read({team});
    EXPECT_EQ(army[0]->heroInfo->tmplid, id);
    Simulator().Prepare(army, army);
    EXPECT_NE(Simulator().Fight(7), battle::RESULT::NONE);

    // The edited source tables are deleted, and later another designer changes one.
    base::Files::RemovePath(sources);
    RestartEditor();
    ReadAlert("and so from hero/config.lua");
    base::Files::WritePath(sources + "config/heros/421.lua", "{tmplid=421,name=\"New\"}");
    RestartEditor();
    EXPECT_EQ(heroes.Find(421).Text("name"), "New");
    EXPECT_FALSE(heroes.Find(id));
    EXPECT_NE(ReadBack("EditorConfig/hero/former/" + script::Value(id).Text() + ".lua").find("Eve"),
              std::string::npos);
}

TEST_F(EditorSession, ExistingListsAndTablesAreKept) {
    Write(
        "EditorConfig/skill/config.lua",
        "{{id=5,name=\"Cut\",hitdelay=500,anilength=1000,atkcold=2000,minrange=0,maxrange=1,range=3,bufflist={}},{id=6,atkcold=1.5}}");
    Write("EditorConfig/team/config.lua",
          "{{tmplid=1,soldiers={{tmplId=1101,count=5,initpos=1}},spells={}}}");
    Write("EditorConfig/spell/config.lua", "{{id=2,cold=3000}}");
    const std::string table = R"({
    ["tmplid"] = 7, -- "quoted"
    ["params"] = { compareFunc = function(own, enemy)
        if own.attributes["attack"] > enemy.attributes.attack then -- the end
            return true
        end
    end },
    ["trigprobfunc"]= "function(level) return 10000 end",
})";
    std::filesystem::create_directories(TheEditor().m_sExportPath);
    base::Files::WritePath(exported + "buff/triggers/7.lua", table);
    base::Files::WritePath(exported + "combatteam/9.lua", "{tmplid=9,soldiers={5}}");
    Write("res/config/heros/111.lua", "{tmplid=111,name=\"His\"}");
    base::Files::WritePath(exported + "skills/9.lua", "{id=9}");  // the list lacks this skill
    // Units store this effect under its "tmplid" 3, not under the file's number 8.
    base::Files::WritePath(exported + "buff/effects/8.lua", "{tmplid=3}");

    const auto before = Files();
    RestartEditor();
    for (const auto& [name, text] : Files())
        EXPECT_EQ(before.contains(name) ? before.at(name) : "{}", text)
            << name << " was changed before anybody saved";

    EXPECT_EQ(ListOf<HeroEditor>().Find(111).Text("name"), "His");
    ListOf<SkillEditor>().Add();
    for (TemplateEditor* editor : std::initializer_list<TemplateEditor*>{
             &GetManager<SkillEditor>(), &GetManager<TeamEditor>(), &GetManager<SpellEditor>()})
        editor->Save();
    GetManager<BuffEditor>().Save();
    const Table skill = Exported("skills/5");
    for (const auto& [field, value] :
         {std::pair{"hitdelay", 500}, {"anilength", 1000}, {"atkcold", 2000}, {"range", 3}, {"maxrange", 1}})
        EXPECT_EQ(skill.Number(field), value) << field;
    EXPECT_EQ(Exported("skills/6").Number("atkcold"), 1500) << "a cooldown below 100 is in seconds";
    EXPECT_TRUE(Exported("skills/9"));
    EXPECT_TRUE(Exported("combatteam/9")) << "an odd team is kept";
    EXPECT_EQ(Exported("spells/2").Number("cold"), 3000);
    EXPECT_EQ(BuffEffects().m_tRecords.at(0).Int("tmplid"), 8);
    EXPECT_EQ(Serialize.serialize(Exported("buff/effects/8")), "{\n    [\"tmplid\"]=3,\n}");
    EXPECT_EQ(Exported("combatteam/1").Sub("soldiers").Sub(1).Int("tmplId"), 1101);

    // Tables that the designer or a workbook had written are kept beside the list, with their comments.
    EXPECT_EQ(ReadBack("EditorConfig/buff/trigger/former/7.lua"), table);
    base::Files::WritePath(exported + "skills/6.lua", "{id=6} -- from a workbook");
    ListOf<SkillEditor>().Find(5).Set("name", "Thrust");
    GetManager<SkillEditor>().Save();
    EXPECT_EQ(Exported("skills/6").Number("atkcold"), 1500);
    EXPECT_EQ(ReadBack("EditorConfig/skill/former/6.lua"), "{id=6} -- from a workbook");
    EXPECT_EQ(ListFilesIn(work + "EditorConfig/skill/former").size(), 2u)
        << "only 6 and 9 are kept, not what was changed here";
    GetManager<SkillEditor>().list.Del(5);
    GetManager<SkillEditor>().Save();
    EXPECT_FALSE(Exported("skills/5"));
    base::Files::WritePath(exported + "skills/5.lua", ReadBack("EditorConfig/skill/former/5.lua"));
    EXPECT_EQ(Start<SkillEditor>()->list.Find(5).Text("name"), "Thrust")
        << "a table that the designer puts back returns to the list";

    // The function has become a text, which the game compiles.
    ASSERT_EQ(BuffTriggers().m_tRecords.size(), 1u);
    const Table trigger = Exported("buff/triggers/7");
    EXPECT_TRUE(trigger.Sub("params").Text("compareFunc").starts_with("function(own, enemy)\n"));
    script::CompileFormulas(trigger, "7.lua");
    const Table strong = script::Evaluate("{attributes={attack=2}}", "").AsTable(),
                weak = script::Evaluate("{attributes={attack=1}}", "").AsTable();
    EXPECT_TRUE(trigger.Sub("params")["compareFunc"].AsFunction()(strong, weak).IsTrue());
    EXPECT_FALSE(trigger.Sub("params")["compareFunc"].AsFunction()(weak, strong).IsTrue());
}

TEST_F(EditorSession, TheNextStartCompletesAnInterruptedSave) {
    TheEditor().editedTables = sources;
    base::TheFiles().AddSearchPath(sources, true);
    Write("EditorConfig/hero/config.lua", "{{tmplid=900,name=\"Ada\"}}");
    RestartEditor();
    TemplateList& heroes = ListOf<HeroEditor>();
    heroes.Find(900).Set("name", "Eve");
    ASSERT_TRUE(heroes.Save());
    heroes.Find(900).Set("name", "Ida");
    ASSERT_TRUE(heroes.SaveList());
    RestartEditor();
    EXPECT_NE(TablesIn(sources + "config/heros").at(900).find("Ida"), std::string::npos);
}

// The lists are new, but the folder of the designer's game has tables already.
TEST_F(EditorSession, ExistingTablesInASeparateFolderAreKept) {
    const std::string game = base::TheFiles().WritablePath() + "client/",
                      table = game + "res/config/skills/9.lua";
    const std::string former = std::exchange(TheEditor().m_sExportPath, game);
    base::Files::WritePath(table, "{id=9}");
    RestartEditor();
    EXPECT_EQ(base::Files::ReadPath(table), "{id=9}");
    EXPECT_EQ(ListOf<SkillEditor>().m_tRecords.size(), 1u);
    {
        const FullDisk disk(0);
        GetManager<SkillEditor>().Save();
    }
    EXPECT_EQ(TakeErrors().size(), 1u);
    RestartEditor();
    EXPECT_EQ(base::Files::ReadPath(table), "{id=9}")
        << "a save that failed deletes no table at the next start";
    base::Files::RemovePath(game);
    TheEditor().m_sExportPath = former;
}
