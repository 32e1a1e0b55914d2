// The editor's pages and their widgets, as a designer uses them.
#include <ranges>

#include "app/models/editor/gametables.h"
#include "app/models/editor/heroeditor.h"
#include "app/models/editor/skilleditor.h"
#include "app/models/editor/soldiereditor.h"
#include "editorgame.h"
#include "script/script.h"

using script::Table;
using script::Value;

namespace {

struct EditorPages : EditorGame {};

}  // namespace

TEST_F(EditorPages, ASoldierIsMadeEditedAndRenumbered) {
    TemplateList& soldiers = ClearList(GetManager<SoldierEditor>().list);
    Open("editor.soldier.soldiereditview");
    Tap("add");
    Tap("add");
    ASSERT_EQ(soldiers.m_tRecords.size(), 2u);
    EXPECT_FALSE(soldiers.m_nSelID);
    TapRow(2);
    EXPECT_EQ(soldiers.m_nSelID, 2);
    TakeScreenshot("soldierlist");
    Tap("prop");
    EXPECT_EQ(Text("name"), "刀盾骷髅");
    EXPECT_EQ(Text("isfly"), "false");
    Type("name", "Guard");
    Type("hp", "25.5");
    Type("isfly", "true");
    Type("rank", "");
    TakeScreenshot("soldierprop");
    Table record = soldiers.Find(2);
    EXPECT_EQ(record.Text("name"), "Guard");
    EXPECT_EQ(record.Number("hp"), 25.5);
    EXPECT_TRUE(record.IsTrue("isfly"));
    EXPECT_FALSE(record.Has("rank"));
    EXPECT_EQ(Text("rank"), "nil");

    const auto giveUp = [&](const char* field) {
        Tap(field);
        dynamic_cast<engine::EditBox&>(Find(field)).Type("7");
        engine::TheEngine().touches.DispatchKey("back");
        Step();
    };
    giveUp("hp");
    EXPECT_EQ(record.Number("hp"), 25.5);
    EXPECT_EQ(Text("hp"), "25.5");
    Tap("soldier");
    giveUp("id");
    EXPECT_EQ(soldiers.Ids(), (std::vector<Value>{1, 2}));
}

TEST_F(EditorPages, SkillsAreChosenFromTheSkillEditor) {
    ClearList(GetManager<SoldierEditor>().list).Add();
    GetManager<SoldierEditor>().list.ChangeSel(1);
    TemplateList& skills = ClearList(GetManager<SkillEditor>().list);
    for (int i = 0; i < 3; ++i) skills.Add();
    skills.Find(3).Set("name", "冲锋");
    Open("editor.soldier.soldierproperty")->SetPosition(0, 0);
    Table soldier = GetManager<SoldierEditor>().list.Selected();
    soldier.Set("skills", Table::List({99, 2}));  // skill 99 doesn't exist any more
    Tap("skills");
    TapRow(3);
    TapRow(1);
    TapRow(2);
    Tap("confirm");
    EXPECT_EQ(soldier.Sub("skills").Numbers(), (std::vector<double>{3, 1}));
    EXPECT_EQ(Text("skills"), "3,1");

    Tap("skills");
    Type("search", "冲锋");
    TapRow(1);
    TapAt({20, 20});  // a tap beside the list closes it
    EXPECT_FALSE(Shows("search"));
    EXPECT_EQ(soldier.Sub("skills").Numbers(), (std::vector<double>{1}));
}

TEST_F(EditorPages, ParametersAreNumbersOrFormulas) {
    ClearList(BuffEffects()).Add();
    Table effect = BuffEffects().Find(1);
    effect.Set("type", 6);
    effect.Set("params", {});
    BuffEffects().ChangeSel(1);
    Open("editor.buff.effectproperty")->SetPosition(0, 0);
    Type("prob", "6000");
    Type("times", "function(level) return level end");
    EXPECT_EQ(effect.Sub("params")["prob"], Value(6000));
    EXPECT_EQ(effect.Sub("params").Text("times"), "function(level) return level end");

    // Lists with texts and nested lists can be edited as text, too.
    effect.Sub("params").Set("grouplist", script::ReadLiteral("{5,\"own\",{7}}"));
    Tap("kind");
    Type("search", "10:");
    TapRow(1);
    EXPECT_EQ(Text("grouplist"), "5,\"own\",{7}");
    Type("grouplist", Text("grouplist") + ",8");
    EXPECT_EQ(effect.Sub("params").Sub("grouplist").Sub(3).Number(1), 7);
    EXPECT_EQ(effect.Sub("params").Sub("grouplist").Number(4), 8);
}

TEST_F(EditorPages, TalentsAreCheckedBeforeTheyAreSaved) {
    ClearList(GetManager<HeroEditor>().list).Add();
    GetManager<HeroEditor>().list.ChangeSel(1);
    ClearList(GetManager<SkillEditor>().list).Add();
    Open("editor.hero.heroproperty")->SetPosition(0, 0);
    Table hero = GetManager<HeroEditor>().list.Selected();
    Tap("quality");
    TapRow(3);
    EXPECT_EQ(hero.Number("quality"), 3);
    EXPECT_EQ(Text("quality"), "3");

    EXPECT_EQ(Text("talent"), "nil");
    Tap("talent");
    Tap("＋");
    Tap("skill");
    TapRow(1);
    TapAt({20, 20});
    EXPECT_EQ(Text("error"), "未选择第1行，栏位star的数据");
    TapAt({20, 20});
    EXPECT_TRUE(Shows("＋")) << "the page stays open while the list is unfinished";
    Tap("star");
    TapRow(4);
    TapAt({20, 20});
    for (int i = 0; i < 3; ++i) Tap("＋");
    EXPECT_EQ(Text("error"), "未选择第2行，栏位skill的数据");
    TakeScreenshot("talents");
    for (int i = 0; i < 3; ++i) {
        const auto& rows = Find("－").Parent()->Children();
        Tap(**std::ranges::find(rows | std::views::reverse, "－", &engine::Node::Name));  // the last row
    }
    TapAt({20, 20});
    EXPECT_FALSE(Shows("＋"));
    ASSERT_EQ(hero.Sub("talent").Length(), 1);
    EXPECT_EQ(hero.Sub("talent").Sub(1).Number("skill"), 1);
    EXPECT_EQ(hero.Sub("talent").Sub(1).Number("star"), 3);
    EXPECT_EQ(Text("talent"), "skill=近战普通攻击(1),star=3星激活");

    Tap("talent");
    Tap("－");
    Tap("取消");
    EXPECT_EQ(hero.Sub("talent").Length(), 1);

    // A talent that is chosen at random from a group is kept when other talents are edited.
    hero.Sub("talent").Append(Table::New({{"skillGrp", 2}}));
    Type("name", "Ada");
    Tap("talent");
    Tap("star");
    TapRow(1);
    TapAt({20, 20});
    TapAt({20, 20});
    EXPECT_EQ(hero.Sub("talent").Sub(1).Number("star", -1), 0);
    EXPECT_EQ(hero.Sub("talent").Sub(2).Number("skillGrp"), 2);
}

TEST_F(EditorPages, TheBarShowsOnePageAtATime) {
    AddGameTables(ClearList(GetManager<SoldierEditor>().list));
    script::SetGlobal("EDITOR_PAGES", "all");
    Open("editor.MainScene", "soldier edit");
    Type("search", "弓箭");
    TapRow(1);
    EXPECT_EQ(GetManager<SoldierEditor>().list.m_nSelID, 1102);
    TakeScreenshot("barsoldier");
    Tap("hero edit");
    EXPECT_FALSE(Shows("editor.soldier.soldiereditview"));
    TakeScreenshot("barhero");
    AppStatic->enterScene("editor.MainScene");  // as at the end of a battle
    Step(0.3);
    EXPECT_TRUE(Shows("editor.simulator.simulatorview"));
    script::SetGlobal("EDITOR_PAGES", {});
}
