// Tests config scripts that create a view and fill it with lists, tab bars and texts.
#include "script/script.h"
#include "support/game.h"

namespace {

struct ScriptedViews : Game {
    // Runs the script, which has a view of its own, `view`. The script's functions append to `said`.
    void Run(const std::string& layout, const std::string& text) {
        script::Evaluate(
            "function(layout) said = '' view = AppStatic:createView('base.view.uiemptyview', layout) "
            "AppStatic:PopUpView(view) view:setPosition(568, 320) " +
                text + " end",
            "test")
            .AsFunction()(layout);
        Step(0.1);
    }
    static std::string Told(const std::string& expression) {
        std::string told;
        const auto function =
            script::Evaluate("function() return " + expression + " end", "test").AsFunction();
        for (const script::Value& result : function.CallAll(script::Args(nullptr, 0)))
            told += (told.empty() ? "" : " ") + result.Text();
        return told;
    }
    void TearDown() override {
        Told("table.remove(AppStatic.component.tab.changeListener)");
        for (const char* name : {"view", "said", "list", "bar", "hint", "rich"})
            script::SetGlobal(name, nullptr);
        Game::TearDown();
    }
};

const char* const cells = R"(
    local function cell() return AppStatic:createView('base.view.uiemptyview', 'ui/base/base_drop.csb') end
    local function show(cell, row, index)
        cell:setPosition(60, 60)
        cell.lbAmt:setVisible(false)
        cell.lbName:setString(index .. row.name)
    end
    local function touched(row, number, cell) said = said .. row.name .. number .. cell.lbName:getString() .. ' ' end
)";

}  // namespace

TEST_F(ScriptedViews, AListFollowsATabBar) {
    Run("ui/alliance/p2p.csb", std::string(cells) + R"(
        local lists = AppStatic.component.tableViewUtil
        list = lists.CreateTableView(770, 400, cell, 770, function(row) return row.height end, {}, show, touched)
        view.lyPage:addChild(list)
        bar = AppStatic.component.tab.create()
        local function told(what) return function(number) said = said .. what .. number .. bar:GetIdx() .. ' ' end end
        bar:AddTabButton(view.btTab[1], function(number)
            lists.UpdateData(list, {{name = 'ore', height = 100}, {name = 'wood', height = 150}})
            told('choose')(number)
        end, told('leave'), told('left'))
        bar:AddTabButton(view.btTab[2], function(number)
            if refused then return false end
            lists.UpdateData(list, {{name = 'gold', height = 100}})
        end)
        table.insert(AppStatic.component.tab.changeListener, function() said = said .. 'changed ' end)
        bar:ClickTabButton(view.btTab[1])
    )");
    EXPECT_EQ(Told("said, list:cellAtIndex(1):getChildByName('cellView').lbName:getString()"),
              "choose11 changed  1wood");
    EXPECT_EQ(
        Told("list:cellAtIndex(1):getContentSize().height, list:cellAtIndex(1).dataIdx, #list.cellDataAry"),
        "150 2 2");

    script::Evaluate("function() said = '' refused = true end", "test").AsFunction()();
    Tap("btTab_2");
    EXPECT_EQ(Told("said .. bar:GetIdx()"), "1") << "a tab that refuses isn't selected";
    script::Evaluate("function() refused = nil end", "test").AsFunction()();
    Tap("btTab_2");
    EXPECT_EQ(Told("said .. bar:GetIdx()"), "leave12 left12 changed 2");
    EXPECT_EQ(Text("lbName"), "0gold");

    Told("table.insert(list.cellDataAry, {name = 'iron', height = 100}), list:reload()");
    const engine::Rect place = script::GetGlobal("list").GetOrThrow<engine::Node>().WorldBox();
    Told("(function() said = '' end)()");
    TapAt({place.x + 400, place.Top() - 150});
    EXPECT_EQ(Told("said"), "iron21iron ");
}

TEST_F(ScriptedViews, AHugeListAsksForMoreAndKnowsHeightsByKey) {
    Run("ui/alliance/p2p.csb", std::string(cells) + R"(
        local lists, rows = AppStatic.component.hugeListUtil, {}
        list = lists.Create(770, 400, cell, function(row, known) return known or row.height end, rows, false,
            function(row) return row.id end, show, touched, function()
                said = said .. 'more '
                table.insert(rows, {id = #rows + 1, name = 'row', height = 90})
                lists.Update(list, rows, #rows == 3)
            end)
        view.lyPage:addChild(list)
    )");
    Step(0.5);
    EXPECT_EQ(Told("said, #list.cellDataAry, list.cellHeight[2], list.compWidth"),
              "more more more  3 90 770");
    EXPECT_TRUE(Shows("emptyDesc"));
    Told("(function() list.cellHeight[1] = 120 list:relayout() end)()");
    EXPECT_EQ(
        Told(
            "list:cellAtIndex(0):getContentSize().height, list:cellAtIndex(3):getChildByName('statusView') ~= nil"),
        "120 true");
}

TEST_F(ScriptedViews, ScriptsUseLayoutsAnimationsPopupsAndTexts) {
    Run("ui/war/lucky_box.csb", R"(
        AppStatic.component.timelineUtil.create(view):play('start', 100, function() said = said .. 'end' end)
    )");
    EXPECT_EQ(Told("said"), "");
    Step(0.4);
    EXPECT_EQ(Told("said"), "end");

    Run("ui/hero/hero_clear_rare_node.csb", R"(
        view.lbName:setVisible(false)
        view.lbLucky:setVisible(false)
        view.ndStar.setStar(2)
        hint = AppStatic:createView('base.view.uihintstring', 'words')
        hint:ShowHint({x = 300, y = 300}, hint.DIRECTION.UP, {width = 10, height = 10})
        rich = AppStatic.component.richtext.RichText.create('a<font color="#ff0000">b</font>', 300, {r = 1, g = 2, b = 3})
        view:addChild(rich)
        AppStatic.component.secondaryview.StackAdd(view, AppStatic:createView('base.view.uihintstring', 'goes at once'))
    )");
    for (const auto& [expression, told] : std::initializer_list<std::pair<const char*, const char*>>{
             {"(pcall(rich.setMaxWidth, view, 1)), (pcall(hint.ShowHint, rich))",
              "false false"},  // nodes of the wrong kind
             {"rich:getString(), rich:getBoundingBox().width == rich:getContentSize().width",
              "a<font color=\"#ff0000\">b</font> true"},
             {"rich:setString('')", "nil"},
             {"rich:getBoundingBox()", "nil"},
             {"AppStatic.component.tableViewUtil.getCustomCellSize(view, 100, 90)", "100 90"},
             {"hint:getPositionX()", "300"},
             {"hint:HideHint()", "nil"},
             {"AppStatic.component.btPressAction.create(view.lbName, 0.1):resetZoomScale(0.2)", "nil"},
             {"#AppStatic.component.secondaryview.openingView", "0"},
             {"AppStatic.component.secondaryview.StackAdd(nil, view)", "nil"},
             {"AppStatic.component.secondaryview.CloseAll()", "nil"},
             {"#AppStatic.component.secondaryview.openingView", "0"}})
        EXPECT_EQ(Told(expression), told) << expression;
}
