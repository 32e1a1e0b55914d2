// Tests where the editor differs from the game. Battles lead back to the editor. An error is shown, and ends
// the handler in which it occurs.
#include "app/controls/feedback.h"
#include "app/models/editor/mapeditor.h"
#include "app/models/editor/skilleditor.h"
#include "app/models/editor/soldiereditor.h"
#include "base/log.h"
#include "base/markup.h"
#include "combatview/battles.h"
#include "config/skills.h"
#include "editor/editormain.h"
#include "editor/firstlists.h"
#include "editorgame.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"

namespace {

struct EditorStart : EditorGame {
    void SetUp() override {
        EditorGame::SetUp();
        script::SetGlobal("IS_EDITOR", true);
    }
    void TearDown() override {
        script::SetGlobal("IS_EDITOR", {});
        base::SetErrorsThrow(false);
        Combats().field = nullptr;
        EditorGame::TearDown();
    }
};

}  // namespace

TEST_F(EditorStart, ABattleLeadsBackToThePages) {
    Combats().field =
        Battles::Prepare({Battles::Team(514, "", 5, 0, {1101})}, {Battles::Team(421, "", 5, 0, {1401})});
    AppStatic->enterScene("combat.combatscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnGiveup"); }));
    Step(1);
    Tap("btnGiveup");
    ASSERT_TRUE(RunUntil([&] { return Shows("editor.pagetab"); }));
    EXPECT_FALSE(Shows("btnGiveup"));
}

TEST_F(EditorStart, AnErrorEndsTheHandlerAndIsShown) {
    base::SetErrorsThrow(true);
    bool wentOn = false;
    auto button = engine::New<engine::Widget>();
    button->SetSize({100, 100});
    button->SetPosition(300, 300);
    button->SetName("button");
    button->OnClick([&] {
        printError("no skill %d", 7);
        wentOn = true;
    });
    Scene().AddChild(button);
    Tap("button");
    EXPECT_FALSE(wentOn);
    std::vector<std::string> errors = TakeErrors();
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_TRUE(errors[0].starts_with("no skill 7\n"));
    AlertImportant(base::EscapeMarkup(ShortError(errors[0])));
    Step(0.5);
    TakeScreenshot("error");
    Tap("btAlertSure");
}

// Exported tables are used at once, without a restart.
TEST_F(EditorStart, ChangedTemplatesAreUsedAtOnce) {
    base::TheFiles().AddSearchPath(TheEditor().m_sExportPath + "res", true);
    auto skills = Start<SkillEditor>();
    skills->list.Add();
    for (const char* name : {"Cut", "Thrust"}) {
        skills->list.Find(1).Set("name", name);
        skills->Save();
        EXPECT_EQ(Skills().GetSkillTmpl(1).name(), name);
    }
    auto maps = Start<MapEditor>();
    maps->list.Add();
    for (const int rows : {5, 7}) {
        maps->list.Find(1).Set("rows", rows);
        maps->Save();
        EXPECT_EQ(CombatMaps().GetMapTemplate(1)->table.Int("rows"), rows);
    }
}

// The game's source tables receive the designer's changes and nothing else.
TEST_F(EditorStart, ChangesReachTheTablesOfTheGame) {
    const std::string edited = TheEditor().m_sWorkPath + "edited/";
    TheEditor().editedTables = edited;
    RestartEditor();
    EXPECT_TRUE(ListFilesIn(edited).empty());

    Open("editor.map.mapeditview");  // opens a board without changing it
    GetManager<MapEditor>().list.ChangeSel(1);
    GetManager<MapEditor>().Save();
    auto& skills = GetManager<SkillEditor>();
    skills.list.Find(30082).Set("name", "Cut");
    skills.Save();
    auto& soldiers = GetManager<SoldierEditor>();
    const double added = soldiers.list.Add().Number("tmplid");
    soldiers.list.Find(added).Set("skills", script::Table::List({21010}));
    soldiers.Save();
    Open("editor.worldmap.navmeshgenerator");
    Tap("convert xls template");

    std::set<std::string> names;
    for (const auto& file : std::filesystem::recursive_directory_iterator(edited))
        if (file.is_regular_file()) names.insert(file.path().lexically_relative(edited));
    EXPECT_EQ(names, (std::set<std::string>{"config/activity/sign/sign.lua", "config/skills/30082.lua",
                                            "config/soldiers/" + script::Value(added).Text() + ".lua"}));
    const std::string signs = Serialize.serialize(Serialize.ReadFile("config/activity/sign/sign.lua"));
    base::TheFiles().AddSearchPath(edited, true);
    EXPECT_EQ(Skills().GetSkillTmpl(30082).name(), "Cut");
    EXPECT_TRUE(Soldiers().GetSoldierAttrs(static_cast<int64_t>(added), 0, 20, false).Find("attack"));
    EXPECT_EQ(Serialize.serialize(Serialize.ReadFile("config/activity/sign/sign.lua")), signs);

    // After a restart deleted records stay deleted, and changed numbers are kept.
    skills.list.Del(30082);
    ASSERT_TRUE(skills.list.ChangeID(21011, 99001));
    const std::string moved = skills.list.Find(99001).Text("name");
    skills.list.ChangeID(21012, 99002);
    skills.Save();
    // The lists also work with another copy of the source tables, in which somebody has changed a table.
    skills.list.Find(99002).Set("name", "Thrust");
    base::Files::WritePath(edited + "config/skills/99002.lua", skills.list.Tables().at("99002.lua"));
    RestartEditor();
    skills.Save();
    EXPECT_EQ(Config<config::skill>(99002).name(), "Thrust");
    EXPECT_FALSE(skills.list.Find(30082));
    EXPECT_FALSE(skills.list.Find(21011));
    EXPECT_EQ(skills.list.Find(99001).Text("name"), moved);
    EXPECT_FALSE(Config<config::skill>(30082));
    EXPECT_TRUE(Config<config::skill>(99001));

    // A merge adds, changes and removes tables while the editor is open.
    const std::string brought = edited + "config/skills/99003.lua",
                      changed = edited + "config/skills/99001.lua",
                      taken = edited + "config/skills/99002.lua";
    for (const std::string& file : {brought, changed})
        base::Files::WritePath(file, "{id=99003,name=\"Parry\"}\n");
    base::Files::RemovePath(taken);
    skills.list.Find(30081).Set("name", "Slash");
    skills.list.Find(99001).Set("name", "Riposte");
    skills.Save();
    Step(0.5);
    EXPECT_NE(Text("alertDesc").find("Both have changed 99001"), std::string::npos) << Text("alertDesc");
    EXPECT_NE(Text("alertDesc").find("Gone there, and so here: 99002.lua"), std::string::npos);
    TakeScreenshot("merged");
    Tap("btAlertSure");
    EXPECT_FALSE(base::Files::ReadPath(edited + "config/skills/30081.lua"));
    EXPECT_EQ(skills.list.Find(99003).Text("name"), "Parry");
    EXPECT_FALSE(skills.list.Find(99002));
    skills.Save();
    EXPECT_TRUE(base::Files::ReadPath(edited + "config/skills/30081.lua"));
    EXPECT_EQ(base::Files::ReadPath(brought), "{id=99003,name=\"Parry\"}\n");
    EXPECT_NE(base::Files::ReadPath(changed)->find("Riposte"), std::string::npos);
    EXPECT_NE(base::Files::ReadPath(TheEditor().m_sConfigPath + "skill/former/99001.lua")->find("Parry"),
              std::string::npos);
    EXPECT_FALSE(base::Files::ReadPath(taken));
    EXPECT_EQ(base::Files::ReadPath(edited + "config/skills/30082.lua"), "");

    TheEditor().editedTables = TheEditor().m_sWorkPath + "another/";
    Tap("convert xls template");
    EXPECT_TRUE(base::Files::ReadPath(TheEditor().editedTables + "config/activity/sign/sign.lua"));
    TheEditor().editedTables.clear();
}
