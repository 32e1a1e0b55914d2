// Functions of the game that are unlocked, temporary records of the server, and stories.
#include "app/controls/feedback.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/screenturn.h"
#include "guide/guidegame.h"
#include "native/tags/tasks.h"
#include "record/guide.h"
#include "support/openline.h"

namespace {
struct GuideSources : GuideGame {};
}  // namespace

TEST_F(GuideSources, FunctionsAreKnownByTheirBits) {
    Add<record::openfunc>({.index = 0, .value0 = static_cast<int64_t>(1u << 31 | 1)});
    Add<record::openfunc>({.index = 1, .value2 = 1});
    SendChanges();
    DispatchPlayerDataChangeImmediately("playerReset");
    for (auto [id, open] : {std::pair{1, true}, {2, false}, {32, true}, {193, true}})
        EXPECT_EQ(Guides().IsFuncOpen(id), open) << id;
}

TEST_F(GuideSources, AFunctionOpensWhileItsPlaceIsShown) {
    auto& functions = Add<record::openfunc>({.index = 0, .value0 = 4});
    Table("openfuncs/20",
          "{viewName='base.view.uiannounce', acPot={x=0,y=0}, rect={x=100,y=100,width=90,height=90}}");
    SendChanges();
    functions.Set({.value0 = 4 | 1 << 19 | 1 << 20});  // unlocks 20, and 21, which has no place on the screen
    SendChanges();
    EXPECT_FALSE(Guides().IsFuncOpen(20));
    ViewPtr place = Open("base.view.uiemptyview", "ui/common/hint.csb");
    Table("openfuncs/20",
          "{viewName='base.view.uiemptyview', acPot={x=0,y=0}, rect={x=100,y=100,width=90,height=90}}");
    Guides().Trigger();
    Step(0.2);
    ASSERT_TRUE(Shows("guide.uiguideopenfunc"));
    EXPECT_FALSE(Guides().IsFuncOpen(20));
    bool isTold = false;
    ShowWhenScreenIsFree(ScreenPriority::News, [&] { isTold = true; });
    Step(0.4);
    EXPECT_TRUE(Guides().IsFuncOpen(20));
    EXPECT_FALSE(isTold) << "news waits, since it would cover the new function";
    EXPECT_TRUE(RunUntil([] { return Guides().IsFuncOpen(21); }))
        << "the next function opens when the animation ends";
    EXPECT_FALSE(Shows("guide.uiguideopenfunc"));
    EXPECT_TRUE(RunUntil([&] { return isTold; }));
}

TEST_F(GuideSources, AFunctionOpensWithoutItsEffect) {
    auto& functions = Add<record::openfunc>({.index = 0, .value0 = 4});
    Table("openfuncs/20",
          "{viewName='base.view.uiemptyview', acPot={x=0,y=0}, rect={x=100,y=100,width=90,height=90}}");
    SendChanges();
    Open("base.view.uiemptyview", "ui/common/hint.csb");
    base::TheFiles().SetVariants(
        {{"skeleton/ui/btopen/skeleton.json", "skeleton/ui/guidehalo/skeleton.json"}});
    functions.Set({.value0 = 4 | 1 << 19});
    SendChanges();
    EXPECT_TRUE(RunUntil([] { return Guides().IsFuncOpen(20); }));
    base::TheFiles().SetVariants({});
    EXPECT_EQ(TakeErrors().size(), 1u) << "the missing effect is reported once";
}

TEST_F(GuideSources, NewFunctionsAreShownBeforeNews) {
    auto& functions = Add<record::openfunc>({.index = 0, .value0 = 4});
    Table("openfuncs/20",
          "{viewName='base.view.uiemptyview', acPot={x=0,y=0}, rect={x=100,y=100,width=90,height=90}}");
    SendChanges();
    ViewPtr place = Open("base.view.uiemptyview", "ui/common/hint.csb");
    HoldScreen(*place);
    functions.Set({.value0 = 4 | 1 << 19});
    SendChanges();
    bool isTold = false;
    ShowWhenScreenIsFree(ScreenPriority::News, [&] { isTold = true; });
    engine::TheEngine().Step(0.02);  // waiting news check in the next frame whether the screen is free
    ReleaseScreen(*place);
    Step(0.2);
    EXPECT_TRUE(Shows("guide.uiguideopenfunc"));
    EXPECT_FALSE(isTold);
    EXPECT_TRUE(RunUntil([&] { return isTold; }));
}

TEST_F(GuideSources, NoGuideLeadsToTheOpenPage) {
    auto& functions = Add<record::openfunc>({.index = 0, .value0 = 4});
    Table("openfuncs/20", "{viewName='worldmap.mapscene', leadsTo='base.view.uiemptyview'}");
    SendChanges();
    Open("base.view.uiemptyview", "ui/common/hint.csb");
    functions.Set({.value0 = 4 | 1 << 19});
    SendChanges();
    EXPECT_TRUE(RunUntil([] { return Guides().IsFuncOpen(20); }));
    EXPECT_FALSE(Shows("guide.uiguideopenfunc"));
}

TEST_F(GuideSources, TheHintAtANewFunctionClosesWithTheScreen) {
    auto& functions = Add<record::openfunc>({.index = 0, .value0 = 4});
    Table("openfuncs/20",
          "{viewName='base.view.uiemptyview', direction='UP', acPot={x=0,y=0}, "
          "rect={x=100,y=100,width=90,height=90}}");
    SendChanges();
    Open("base.view.uiemptyview", "ui/common/hint.csb");
    functions.Set({.value0 = 4 | 1 << 19});
    SendChanges();
    Step(3);
    EXPECT_TRUE(Shows("guide.uiguideopenfunc"))
        << "the hand points at the new function until the screen changes";
    bool isTold = false;
    ShowWhenScreenIsFree(ScreenPriority::News, [&] { isTold = true; });
    Step(0.2);
    EXPECT_TRUE(isTold);
    Alert("一");
    Step(0.5);
    EXPECT_FALSE(Shows("guide.uiguideopenfunc"));
    EXPECT_TRUE(Guides().IsFuncOpen(20));
}

TEST_F(GuideSources, TapsCountOnceTheGuideShowsTheNewFunction) {
    auto& functions = Add<record::openfunc>({.index = 0, .value0 = 4});
    Table("openfuncs/20", "{viewName='base.view.uiemptyview', at='btNew', direction='UP'}");
    SendChanges();
    int taps = 0;
    const auto button = engine::New<engine::Button>();
    button->SetName("btNew");
    button->SetSize({120, 50});
    button->OnClick([&taps] { ++taps; });
    Open("base.view.uiemptyview", "ui/common/hint.csb")->AddChild(button);
    functions.Set({.value0 = 4 | 1 << 19});
    SendChanges();
    for (int beats = 0; beats < 20 && !taps; ++beats) {
        const engine::Vec2 place = button->ToWorld({60, 25});
        engine::TheEngine().touches.Began(1, place);
        engine::TheEngine().touches.Ended(1, place);
        Step(0.3);
    }
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(Guides().IsFuncOpen(20));
}

TEST_F(GuideSources, ATemporaryTriggerFiresOnce) {
    Table("lstempguidetrigger/81",
          "{triggerFunc=function() return marked end, openFunc=function() opened = (opened or 0) + 1 end}");
    script::SetGlobal("marked", false);
    Add<record::lsTempData>({.dataId = 5, .type = 5, .param = 81});
    Add<record::lsTempData>({.dataId = 6, .type = 5, .param = 101});
    SendChanges();
    EXPECT_TRUE(script::GetGlobal("opened").IsNil());
    script::SetGlobal("marked", true);
    for (int i = 0; i < 3; ++i) {
        Guides().Trigger();
        Step(0.1);
    }
    EXPECT_EQ(script::GetGlobal("opened").Int(), 1);
    EXPECT_FALSE(OneRecord<record::lsTempData>({.param = 81}));
    EXPECT_TRUE(OneRecord<record::lsTempData>({.param = 101}));
}

TEST_F(GuideSources, AStoryIsToldLineByLine) {
    Table("plots/91",
          "{client=true, plot={{icon=312, side='left', '一', '二'}, {icon=100, side='right', '三'}}, "
          "action={function() told = (told or 0) + 1 end}}");
    Plots().ForceOpenPlot(91);
    EXPECT_FALSE(IsScreenFree(ScreenPriority::Guide));
    Tap("plotMask");  // too early, so it is ignored
    Step(1);
    EXPECT_EQ(Text("plotDlg"), "一");
    TakeScreenshot("plot_left");
    TakeScreenshot("plot_left_tablet", {1024, 768});
    const engine::Size former = engine::TheEngine().VisibleSize();
    const auto fromEdge = [this] {
        return std::pair{std::round(Find("plotIcon").ToWorld({}).x),
                         std::round(Find("plotDlgBg").ToWorld({}).x)};
    };
    const auto places = fromEdge();
    engine::TheEngine().SetScreenSize({2400, 1080});
    EXPECT_EQ(fromEdge(), places) << "the speaker stays at the edge of an unfolded phone";
    engine::TheEngine().SetScreenSize(former);
    Tap("plotMask");
    Step(1);
    EXPECT_EQ(Text("plotDlg"), "二");
    Tap("plotMask");
    Step(1.5);
    EXPECT_EQ(Text("plotDlg"), "三");
    TakeScreenshot("plot_right");
    Tap("plotMask");
    EXPECT_TRUE(IsScreenFree(ScreenPriority::Guide));
    Step(1);
    EXPECT_FALSE(Shows("plot.uiplot"));
    EXPECT_EQ(script::GetGlobal("told").Int(), 1);
}

TEST_F(GuideSources, AStoryTakesTapsWithoutTheServersReply) {
    Table("plots/92", "{plot={{icon=312, side='left', '一'}}}");
    Plots().ForceOpenPlot(92);
    Step(1);
    Tap("plotMask");
    Step(1);
    EXPECT_FALSE(IsScreenFree(ScreenPriority::Guide));
    const SilentConnection line;
    Tap("plotMask");
    EXPECT_TRUE(MsgDelegate.IsWaiting(MSG_TAG::Plot_Complete));
    MsgDelegate.Reset();
}

TEST_F(GuideSources, AStoryWithoutATableIsReportedOnce) {
    Add<record::plot>({.cityPlotId = 99999});
    SendChanges();
    struct City : engine::Node {
        std::string Name() const override { return "city.uicity"; }
    };
    Scene().AddChild(engine::New<City>());
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(Plots().TriggerPlot().IsNil());
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_THROW(Plots().ForceOpenPlot(99999), base::Mismatch);
    EXPECT_TRUE(IsScreenFree(ScreenPriority::Guide));
}
