#include "app/controls/hintbase.h"
#include "app/controls/layoutlook.h"
#include "app/controls/pager.h"
#include "app/controls/readable.h"
#include "app/controls/sliderbar.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timelineutil.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/optionarc.h"
#include "changedlayouts.h"
#include "engine/editbox.h"
#include "engine/layout.h"
#include "rules/records/mergeinfo.h"
#include "rules/records/playerdatamgr.h"
#include "support/game.h"

using namespace engine;

namespace {

struct Components : Game {
    std::string log;
    NodePtr Add(const std::string& layout) {
        NodePtr node = LoadLayout(layout);
        Scene().AddChild(node);
        return node;
    }
};

bool hasNews = false;
const ViewDot dot{"test.tabtwo", {"mail"}, [] { return hasNews; }};
const ViewDot both{"test.tabs", {"test.tabone", "test.tabtwo"}};
class TabOne final : public ViewBase {};
const ViewClass tabOne{"test.tabone", {}, Make<TabOne>}, tabTwo{"test.tabtwo", {}, Make<TabOne>},
    tabs{"test.tabs", {}, Make<TabOne>};

}  // namespace

TEST_F(Components, ATabBarKeepsOneTabChosen) {
    NodePtr row = Add("ui/debug/tabs.csb");
    Tab bar;
    int refused = 0;
    std::vector<std::shared_ptr<Button>> buttons;
    for (int i = 1; i <= 3; ++i) {
        buttons.push_back(row->Find<Button>("tab" + std::to_string(i)));
        buttons.back()->ChildByName("imgDot")->SetVisible(true);  // an artist may have left it visible
        bar.AddTabButton(
            *buttons.back(),
            [&](int number) {
                log += "+" + std::to_string(number);
                return number != refused;
            },
            [&](int number) { log += "-" + std::to_string(number); });
    }
    ViewPtr host = Open("test.tabs");
    hasNews = true;
    bar.startAutoTabView(*host, *host, {"test.tabone", "test.tabtwo"});
    EXPECT_TRUE(buttons[1]->ChildByName("imgDot")->IsVisible());
    for (int quiet : {0, 2}) EXPECT_FALSE(buttons[quiet]->ChildByName("imgDot")->IsVisible());
    EXPECT_EQ(ListenTag("test.tabs"), std::vector<std::string>{"mail"});

    Tap("tab1");
    Tap("tab1");  // does nothing: the selected tab is disabled
    EXPECT_EQ(bar.TabView()->getName(), "test.tabone");
    Tap("tab2");
    EXPECT_EQ(std::exchange(log, ""), "+1+2-1");
    EXPECT_EQ(host->Children().size(), 1u);
    refused = 3;
    Tap("tab3");
    EXPECT_EQ(bar.GetIdx(), 2);
    EXPECT_EQ(bar.TabView()->getName(), "test.tabtwo");
    EXPECT_FALSE(buttons[1]->IsEnabled());
    EXPECT_FALSE(buttons[1]->IsBright());
    EXPECT_TRUE(buttons[2]->IsEnabled());
    TakeScreenshot("tabs");
}

TEST_F(Components, HeldButtonsCountEverFaster) {
    NodePtr row = Add("ui/common/amount.csb");
    row->SetPosition(500, 300);
    auto label = New<engine::Text>("{1}/{2}");
    row->AddChild(label);
    auto slider = row->Find<Slider>("sliderBuy");
    auto most = New<Button>("art/button.png");
    most->SetName("most");
    most->SetPosition(-200, 0);
    row->AddChild(most);
    UISliderBar bar(*row,
                    {*row->Find<Widget>("btnMinus"), *row->Find<Widget>("btnPlus"), slider.get(), label.get(),
                     most.get()},
                    30, [this](int amount) { log += std::to_string(amount) + " "; });
    bar.setCurAmount(0);
    Tap("btnPlus");
    EXPECT_EQ(std::exchange(log, ""), "1 2 ");
    Node& plus = Find("btnPlus");
    Vec2 place = plus.ToWorld({10, 10});
    TheEngine().touches.Began(1, place);
    Step(0.69);
    EXPECT_EQ(log, "");
    Step(0.04 + 4 * 0.11);
    TheEngine().touches.Ended(1, place);
    EXPECT_EQ(log, "3 4 6 8 10 ");
    EXPECT_EQ(label->GetText(), "10/30");
    EXPECT_EQ(slider->GetPercent(), 32);  // 9 of 29, rounded up
    bar.setMaxAmount(5);
    EXPECT_EQ(bar.Amount(), 5);
    bar.setCurAmount(1);
    place = most->ToWorld({10, 10});
    TheEngine().touches.Began(1, place);
    Step(0.1);
    EXPECT_FLOAT_EQ(most->EffectScale().x, 1.2f);
    TheEngine().touches.Ended(1, place);
    Step(0.3);
    EXPECT_FLOAT_EQ(most->EffectScale().x, 1);
    EXPECT_EQ(bar.Amount(), 5);
}

TEST_F(Components, TooltipsOpenTowardsTheMiddleAndCloseAtTheNextTouch) {
    // Waits until the game has created the views that it prepares after its start, because they would close
    // the tooltips.
    for (int i = 0; i < 30; ++i) Step();
    static int changes = 0;  // static, because listeners stay until the program ends
    HintBase::OnChange([] { ++changes; });
    auto button = New<Widget>();
    button->SetName("help");
    button->SetSize({80, 40});
    Scene().AddChild(button);
    auto box = [this] { return Find("panel_hint").WorldBox(); };
    struct Case {
        Vec2 place;
        const char* side;
    };
    for (auto [place, side] : {Case{{100, 320}, "right"},
                               {{1000, 320}, "left"},
                               {{568, 30}, "up"},
                               {{568, 600}, "down"},
                               {{60, 40}, "up"}}) {
        button->SetPosition(place);
        HintString("一条<font color='#f2bb4a'>提示</font>，说明这个按钮。", *button);
        Step(0.3);
        Rect own = button->WorldBox(), panel = box();
        std::string found = panel.x > own.Right()   ? "right"
                            : panel.Right() < own.x ? "left"
                            : panel.y > own.Top()   ? "up"
                                                    : "down";
        EXPECT_EQ(found, side) << place.x << " " << place.y;
        EXPECT_GE(panel.x, 10);
        EXPECT_LE(panel.Right(), 1126);
        TakeScreenshot(std::string("hint_") + side);
        TapAt({568, 320});
        EXPECT_FALSE(Shows("panel_hint"));
    }
    EXPECT_EQ(changes, 10);
    HintTitleString("标题", "第一", *button);
    HintTitleString("标题", "第二", *button);
    Step(0.3);
    EXPECT_EQ(Text("strDesc"), "第二");
    HintBase::CloseHint();
    Step(0.3);
    EXPECT_FALSE(Shows("panel_hint"));
    HintString("第三", *button);
    engine::TheEngine().SetScreenSize({1024, 768});  // moves the button
    Step(0.3);
    EXPECT_FALSE(Shows("panel_hint"));
}

TEST_F(Components, AWindowIsAsHighAsItsRows) {
    ViewPtr view =
        AppStatic->createView("base.view.uiemptyview", "ui/campaign_battle/campaign_main_ranking.csb");
    Scene().AddChild(view);
    const Node &window = *view->getResourceNode(), &area = *view->BoundNode("lyList"),
               &empty = *area.ChildByName("empty");
    const float whole = window.GetSize().height, room = area.GetSize().height,
                row = 80;  // the layout's row height
    const auto list =
        AddList(*view->BoundNode("lyList"), {.make = [] { return New<Node>(); }, .cellSize = {700, 60}});
    const auto heightWith = [&](size_t rows) {
        list->UpdateData(ListRows(rows, 1));
        EXPECT_EQ(empty.IsVisible(), rows == 0);
        EXPECT_EQ(area.GetSize().height - room, window.GetSize().height - whole);
        return window.GetSize().height;
    };
    EXPECT_EQ(heightWith(4), whole - room + 4 * row);
    EXPECT_EQ(heightWith(50), whole);
    EXPECT_LT(heightWith(0), heightWith(4));  // leaves room for the text about the empty list

    const auto edges = [&] { return std::pair(window.WorldBox().Top(), window.WorldBox().y); };
    const auto [top, bottom] = edges();
    heightWith(3);
    EXPECT_EQ(edges(), std::pair(top, bottom + row))
        << "the window keeps its top, so the next row moves under the finger";
    heightWith(4);
    EXPECT_EQ(edges(), std::pair(top, bottom));
}

TEST_F(Components, APlainNodeCanReplaceAButton) {
    ChangedLayouts layouts;
    layouts.Put("ui/base/base_drop.csb", R"(<Node w="300" h="200">
        <Panel name="#ndBeneath" w="100" h="60" x="50" y="50"/>
        <Node name="#ndGo" w="100" h="60" x="50" y="50"> <Node name="#btSure" w="20" h="20"/> </Node>
        <Node name="#ndRest" w="100" h="60" x="200" y="50"/>
    </Node>)");
    const ViewPtr view = AppStatic->createView("base.view.uiemptyview", "ui/base/base_drop.csb");
    Scene().AddChild(view);
    std::string taps;
    view->Part<Widget>("ndGo").OnClick([&] { taps += "go "; });
    view->Part<Button>("btSure").OnClick([&] { taps += "sure "; });
    view->Part<Widget>("ndRest");
    EXPECT_FALSE(TakeErrors().empty());
    Step();
    const auto tap = [&](const char* name, Vec2 place) { TapAt(Find(name).ToWorld(place)); };
    tap("ndGo", {10, 10});
    tap("btSure", {10, 10});
    tap("ndRest", {10, 10});
    EXPECT_EQ(taps, "go sure ");
    auto& dragPolicy = view->Part<Widget>("ndBeneath");
    dragPolicy.OnClick([&] { taps += "beneath "; });
    tap("ndGo", {10, 10});
    view->Part<Widget>("ndGo").SetSwallowTouches(false);
    tap("ndGo", {10, 10});
    EXPECT_EQ(taps, "go sure go go beneath ");

    taps.clear();
    dragPolicy.SetTouchEnabled(false);
    const Vec2 there = Find("ndGo").ToWorld({10, 10});
    view->Part<Widget>("ndGo").SetVisible(false);
    TapAt(there);
    EXPECT_EQ(taps, "");
}

TEST_F(Components, APanelCanReplaceListsAndInputs) {
    ChangedLayouts layouts;
    layouts.Put("ui/base/base_drop.csb", R"(<Node w="300" h="200">
        <Panel name="#svRows" w="200" h="100" x="150" y="140"> <Image pic="art/board.png"/> </Panel>
        <Panel name="#svParts" w="40" h="40" x="20" y="40"> <Node w="40" h="40"> <Button name="#btPart" w="40" h="40"/> </Node> </Panel>
        <Panel name="#edit" w="200" h="40" x="150" y="40"/>
    </Node>)");
    const ViewPtr view = AppStatic->createView("base.view.uiemptyview", "ui/base/base_drop.csb");
    Scene().AddChild(view);
    auto& rows = view->Part<ScrollView>("svRows");
    auto& edit = view->Part<EditBox>("edit");
    EXPECT_FALSE(TakeErrors().empty());
    rows.Content().AddChild(New<Node>());
    EXPECT_TRUE(rows.Content().IsShown());
    EXPECT_EQ(rows.GetSize().width, 200);
    Tap(edit);
    EXPECT_TRUE(edit.HasFocus());

    // The panel "svParts" stands in for a scroll view. The button inside it must be visible and take taps.
    bool isTapped = false;
    view->Part<ScrollView>("svParts").SetVisible(true);
    view->Part<Button>("btPart").OnClick([&] { isTapped = true; });
    EXPECT_FALSE(TakeErrors().empty());
    TapAt(Find("btPart").ToWorld({20, 20}));
    EXPECT_TRUE(isTapped);
    view->Part<ScrollView>("svParts").SetVisible(false);
    EXPECT_FALSE(Shows("btPart"));
}

TEST_F(Components, RowsKeepTheirCellsWhenOneLeaves) {
    const auto area = New<Node>();
    area->SetSize({300, 300});
    Scene().AddChild(area);
    ListRows rows;
    for (int number = 1; number <= 9; ++number) rows.push_back(script::Table::New({{"number", number}}));
    const auto list = AddList(*area, {.make = [] { return New<Node>(); }, .cellSize = {300, 60}});
    list->UpdateData(rows);
    std::vector<engine::NodePtr> before;
    for (int row = 0; row < 5; ++row) before.push_back(list->ViewAt(row));
    rows.erase(rows.begin() + 1);
    list->UpdateData(rows);
    EXPECT_EQ(list->ViewAt(0), before[0]);
    for (int row = 1; row < 4; ++row) EXPECT_EQ(list->ViewAt(row), before[static_cast<size_t>(row) + 1]);

    for (int row : {3, 1, 0}) list->ScrollToCell(row);
    EXPECT_EQ(FindVisibleNode(*list, "cellView"), list->ViewAt(0))
        << "a guide's hand points at the first row";

    const auto cells = [&](const ListRows& shown) {
        list->UpdateData(shown);
        return std::vector{list->ViewAt(0), list->ViewAt(1), list->ViewAt(2)};
    };
    const auto merged = [] {  // builds equal rows with each call
        ListRows some;
        for (int number : {1, 2, 3}) some.emplace_back(MergeInfo({script::Table::New({{"tmplId", number}})}));
        return some;
    };
    auto first = cells(merged());
    EXPECT_EQ(cells(merged()), first);
    ListRows owned;
    for (const char* tag : {"item", "equip", "hero"})
        owned.emplace_back(MakeRecord(*GetManager<PlayerDataMgr>().Schema(tag), 5));
    first = cells(owned);
    EXPECT_EQ(cells(owned), first) << "records with the same id but other tags have cells of their own";
}

TEST_F(Components, FadingRowsContinueAfterAnUpdate) {
    const auto area = New<Node>();
    area->SetSize({300, 300});
    Scene().AddChild(area);
    const auto list =
        AddList(*area, {.make = [] { return New<Node>(); }, .cellSize = {300, 60}, .appearDelay = 0});
    list->UpdateData({1, 2, 3});
    Step(0.25);
    const int opacity = list->ViewAt(0)->Opacity();
    EXPECT_GT(opacity, 100);
    list->UpdateData({1, 2, 3});
    EXPECT_EQ(list->ViewAt(0)->Opacity(), opacity);
    list->UpdateData({4, 2, 3});
    EXPECT_EQ(list->ViewAt(0)->Opacity(), 0) << "a new row fades in";
    Step(0.25);
    EXPECT_EQ(list->ViewAt(2)->Opacity(), 255);
}

TEST_F(Components, RowsKeepTheirHeightWhileTheirWindowOpens) {
    const auto window = New<Node>(), area = New<Node>();
    window->SetScale(0.5f);
    area->SetSize({300, 300});
    window->AddChild(area);
    Scene().AddChild(window);
    const auto make = [] {
        const auto row = New<Node>();
        row->SetSize({300, 60});
        return row;
    };
    const auto list = AddList(*area, {.make = make, .appearDelay = 0});
    for (const char* filled : {"first", "again"}) {
        list->UpdateData({1, 2});
        Step(0.1);
        EXPECT_EQ(list->CellAt(1)->GetSize().height, 60) << filled;
    }
}

TEST_F(Components, PagesReturnToTheirPlaceAfterAnUpdate) {
    const auto view = New<Node>();
    const auto left = New<Widget>(), right = New<Widget>();
    Scene().AddChild(view);
    const auto give = [&] {
        SetSwapDataAction({.view = *view, .left = *left, .right = *right, .count = 2, .show = [](int) {}});
    };
    give();
    for (int turn = 0; turn < 2; ++turn) {
        SlideToPage(*view, 1, [] {});
        Step(0.1);
        give();
        Step(0.5);
        EXPECT_EQ(view->Position(), Vec2());
    }
}

TEST_F(Components, RowsAndPagesStayCentredWhenTheirAreaChanges) {
    ChangedLayouts layouts;
    layouts.Put("ui/base/base_drop.csb", R"(<Node w="100" h="40"/>)");
    const auto make = [] { return AppStatic->createView("base.view.uiemptyview", "ui/base/base_drop.csb"); };
    const auto area = New<Node>();
    area->SetSize({300, 100});
    Scene().AddChild(area);
    const auto list = AddList(*area, {.make = make, .sizeOf = [](const script::Value& row, int) {
                                          return Size{0, static_cast<float>(row.Number())};
                                      }});
    list->UpdateData({80, 200, 90, 300, 60});
    for (int row : {0, 3, 1, 4}) {
        list->ScrollToCell(row);
        const NodePtr view = list->ViewAt(row);
        EXPECT_EQ(view->Position(), (Vec2{150, view->Parent()->GetSize().height / 2})) << row;
    }
    const ViewPtr page = make();
    PutInto(*area, page);
    EXPECT_EQ(page->Position(), Vec2(150, 50));
    area->SetSize({400, 200});
    EXPECT_EQ(page->Position(), Vec2(200, 100));

    const auto grid = AddGrid(*area, {.make = make, .cellSize = {100, 40}});
    grid->UpdateData({1, 2, 3, 4});
    EXPECT_EQ(grid->ViewAt(2)->Parent()->Position().x, 200);
    area->SetSize({200, 200});
    EXPECT_EQ(grid->ViewAt(2)->Parent()->Position().x, 0);
}

// A layout's content is either centred on its root node or placed below it, as many artists draw it.
TEST_F(Components, ARowFitsItsCellWithAnyOrigin) {
    ChangedLayouts layouts;
    const auto area = New<Node>();
    area->SetSize({300, 200});
    Scene().AddChild(area);
    const auto placeOf = [&](const char* layout, Size cell) {
        layouts.Put("ui/base/base_drop.csb", layout);
        area->RemoveAllChildren();
        const auto list = AddList(
            *area,
            {.make = [] { return AppStatic->createView("base.view.uiemptyview", "ui/base/base_drop.csb"); },
             .cellSize = cell});
        list->UpdateData({1, 2});
        return list->ViewAt(0)->Position();
    };
    const char *around = R"(<Node w="100" h="40"/>)",
               *hanging = R"(<Node anchor="0 0"><Panel anchor="0 1" x="0" y="0" w="100" h="40"/></Node>)";
    EXPECT_EQ(placeOf(around, {0, 60}), Vec2(150, 30));
    EXPECT_EQ(placeOf(hanging, {0, 60}), Vec2(0, 60));
    EXPECT_EQ(placeOf(around, {}), Vec2(50, 20));  // the cell is as large as the layout
    EXPECT_EQ(placeOf(hanging, {}), Vec2(0, 40));
}

TEST_F(Components, TextsStayReadableInSmallCards) {
    const auto card = New<Node>();
    const auto text = New<engine::Text>("12", 18);
    card->AddChild(text);
    Scene().AddChild(card);
    for (const auto& [scale, size] : std::map<float, int>{{1, 18}, {0.5f, 32}, {0.8f, 20}}) {
        card->SetScale(scale);
        KeepReadable(*text);
        EXPECT_EQ(text->FontSize(), size) << scale;
    }
    card->SetScale(1);
    card->SetEffectScale(0.01f, 1);  // as while the card turns over
    KeepReadable(*text);
    EXPECT_EQ(text->FontSize(), 18);
}

TEST_F(Components, NodesPlacedByCodeMayHaveAnyAnchor) {
    OptionArc arc;
    std::vector<Button*> buttons;
    for (const Vec2 anchor : {Vec2{0, 0}, Vec2{0.5f, 1}}) {
        const auto button = New<Button>();
        Scene().AddChild(button);
        button->SetSize({80, 60});
        button->SetAnchor(anchor);
        buttons.push_back(&*button);
    }
    arc.Show(buttons);
    Step(1);
    EXPECT_EQ(buttons[0]->Box(), (Rect{-100, -82, 80, 60}));
    EXPECT_EQ(buttons[1]->Box(), (Rect{20, -82, 80, 60}));

    ChangedLayouts layouts;
    layouts.Put("ui/guild/guild_lightframe.csb", R"(<Node>
        <Image name="#imgTarget" pic="art/slotchosen.png" scale="0.5" anchor="0 0"/> <Image name="#imgHand" pic="art/hand.png"/>
    </Node>)");
    const ViewPtr frame = AppStatic->createView(
        "guide.uiguideframe", script::Table::New({{"x", 10}, {"y", 20}, {"width", 200}, {"height", 80}}),
        "UP");
    Scene().AddChild(frame);
    frame->SetPosition(300, 300);
    EXPECT_EQ(frame->Find("imgTarget")->WorldBox(), (Rect{210, 280, 200, 80}));
}
