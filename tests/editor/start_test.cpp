// What differs from the game: battles lead back to the editor, errors are shown and end the work in which
// they happen.
#include "app/controls/component/baseutil.h"
#include "app/models/editor/skill/skilleditor.h"
#include "base/log.h"
#include "base/markup.h"
#include "combatview/battles.h"
#include "editor/editormain.h"
#include "editorgame.h"
#include "rules/army/skillmanager.h"

namespace {

struct EditorStart : EditorGame {
    void SetUp() override {
        EditorGame::SetUp();
        script::SetGlobal("IS_EDITOR", true);
        keepsConfigRows = false;
    }
    void TearDown() override {
        script::SetGlobal("IS_EDITOR", {});
        keepsConfigRows = true;
        base::SetErrorsEndWork(false);
        Combats().field = nullptr;
        EditorGame::TearDown();
    }
};

}  // namespace

TEST_F(EditorStart, ABattleLeadsBackToThePages) {
    Combats().field =
        Battles::Prepare({Battles::Team(514, "", 5, 0, {1101})}, {Battles::Team(421, "", 5, 0, {1401})});
    AppStatic->enterScene("combat.combatscene");
    ASSERT_TRUE(Until([&] { return Shows("btnGiveup"); }));
    Step(1);
    Tap("btnGiveup");
    ASSERT_TRUE(Until([&] { return Shows("editor.pagetab"); }));
    EXPECT_FALSE(Shows("btnGiveup"));
}

TEST_F(EditorStart, AnErrorEndsTheHandlerAndIsShown) {
    base::SetErrorsEndWork(true);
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
    Shot("error");
    Tap("btAlertSure");
}

// What was exported during the run is there at once.
TEST_F(EditorStart, TemplatesAreReadAnew) {
    base::TheFiles().AddSearchPath(TheEditor().m_sExportPath + "res", true);
    auto skills = Start<SkillEditor>();
    skills->AddSkill();
    for (const char* name : {"Cut", "Thrust"}) {
        skills->list.Find(1).Set("name", name);
        skills->Save();
        EXPECT_EQ(Skills().GetSkillTmpl(1).Text("name"), name);
    }
}
