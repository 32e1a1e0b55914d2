// Tests the screen for activity chests, events and the country's bonus.
#include "app/controls/popup.h"
#include "app/controls/tab.h"
#include "native/tags/war.h"
#include "record/country.h"
#include "record/modes.h"
#include "record/player.h"
#include "row/season.h"
#include "rules/clock/servertime.h"
#include "rules/war/livenessmgr.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

namespace {
struct LivenessScreen : OnlineGame {
    void Show(int tab) {
        SyncWorld();
        Open("liveness.uiliveness", tab);
        Step(0.5);
    }
    int64_t Silver() { return PlayerRecord()->silver(); }
};
}  // namespace

TEST_F(LivenessScreen, OpeningAChestShowsItsContents) {
    World().FindOrThrow<record::liveness>().Set({.liveValue = 650});
    Show(1);
    EXPECT_EQ(Text("lbLiveness"), "650");
    TakeScreenshot("tasks_chests");
    int64_t before = Silver();
    const engine::Widget& open = *FindWidgetIn(Find("ndLivBonus_3"), "btOpen");
    Tap(open);
    ASSERT_TRUE(RunUntil([] { return bool(FindSceneView("bag.uibaggetfloat")); }));
    EXPECT_EQ(Silver(), before + 4000);
    EXPECT_EQ(TheLiveness().ChestsToOpen(3), 0);
    int asked = server.requests[MSG_TAG::Liveness_Take];
    Tap(open);  // none is left, so no request is sent
    Step(0.5);
    EXPECT_EQ(server.requests[MSG_TAG::Liveness_Take], asked);
}

TEST_F(LivenessScreen, EventsShowWhetherTheyRun) {
    LeaveWar();
    World().Add<record::wartime>({.startTime = 100, .seasonTime = 200});
    World().Add<row::waractivity>({.activityType = 1});  // the blessed city
    Show(2);
    TakeScreenshot("tasks_events");
    auto shown = [&](const std::string& name) {
        int count = 0;
        std::function<void(engine::Node&)> visit = [&](engine::Node& node) {
            if (!node.IsVisible()) return;
            count += node.IsNamed(name);
            for (const engine::NodePtr& child : node.Children()) visit(*child);
        };
        visit(Scene());
        return count;
    };
    EXPECT_EQ(shown("isOpen"), 1);  // patrols always run, but their card is scrolled out of view
    EXPECT_GE(shown("notOpen"), 1);
    EXPECT_TRUE(IsHaveDot("liveness.uimapactiveinfo"));
    EXPECT_FALSE(IsHaveDot("liveness.uiliveness")) << "no dot while there is nothing to take";
}

TEST_F(LivenessScreen, TheCountrysBonusIsTakenOnce) {
    LeaveWar();
    int64_t time = TheLiveness().GetForceBonusTime();
    World().Add<record::warjoiner>({.warPlayerId = PlayerId(), .countryId = 2});
    World().Add<record::warcountry>(
        {.force = 410, .bonusForce = 410, .bonusForceRefreshTime = time + 1, .countryId = 2});
    Show(3);
    TakeScreenshot("tasks_force");
    int64_t before = Silver();
    Tap("btTake");
    EXPECT_TRUE(RunUntil([&] { return Silver() == before + 2000; }));
    EXPECT_TRUE(RunUntil([&] { return Shows("lbNoBonus"); }));
    EXPECT_FALSE(Shows("btTake"));
}
