// Tests the counters and notices of the display that lies over every map.
#include "app/controls/scenestack.h"
#include "app/views/base/rewardbar.h"
#include "engine/richtext.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/records/changes.h"
#include "support/onlinegame.h"

namespace {

struct Display : OnlineGame {
    engine::Node* bar = nullptr;
    void SetUp() override {
        OnlineGame::SetUp();
        bar = AppStatic->createView("worldmap.ui.uimain", 2, nullptr).get();
        Scene().AddChild(bar->Self());
        Step(0.2);
    }
    static int RunningNotices(engine::Node& lanes) {
        return static_cast<int>(
            std::ranges::count_if(lanes.Children(), [](const auto& lane) { return lane->IsVisible(); }));
    }
};

}  // namespace

TEST_F(Display, NoticesRunOneBehindTheOther) {
    engine::NodePtr lanes = bar->Find("lyNotice");
    EXPECT_FALSE(Shows("ndNotice"));
    for (const char* text : {"第一条公告", "第二条公告"})
        World().Add<record::notice>(
            {.startTime = ServerTime() - 5, .endTime = ServerTime() + 500, .content = text});
    SyncWorld();
    EXPECT_TRUE(Shows("ndNotice"));
    EXPECT_EQ(RunningNotices(*lanes), 1);
    bool together = false;  // the second notice enters while the first one leaves
    for (int i = 0; i < 100 && !together; ++i) {
        Step(0.1);
        together = RunningNotices(*lanes) == 2;
    }
    EXPECT_TRUE(together);
    TakeScreenshot("notices");
    Step(15);
    EXPECT_EQ(RunningNotices(*lanes), 0);
    EXPECT_FALSE(Shows("ndNotice"));
    DispatchPlayerDataChangeImmediately("playerReset");
    EXPECT_TRUE(RunUntil([&] { return Shows("ndNotice"); }, 12)) << "the next player gets the notices, too";
}

TEST_F(Display, AnOldNoticeIsShownOnceAfterAnAbsence) {
    constexpr int64_t interval = 100, away = 10 * interval;
    const engine::NodePtr lanes = bar->Find("lyNotice");
    World().Add<record::notice>({.startTime = ServerTime() - 5,
                                 .intervalTime = interval,
                                 .endTime = ServerTime() + 2 * away,
                                 .content = "第一条公告"});
    SyncWorld();
    Step(20);
    ASSERT_EQ(RunningNotices(*lanes), 0);
    server.realm.timeOffset += away;
    SyncClock();
    EXPECT_TRUE(RunUntil([&] { return RunningNotices(*lanes) == 1; }, 12));
    Step(20);
    EXPECT_EQ(RunningNotices(*lanes), 0);
}

TEST_F(Display, ActionPointsCountUpWhileRewardsLand) {
    std::string whole = Text("lbActPt");
    auto& points = dynamic_cast<RewardBar&>(*bar);
    points.LockCurrency(CURRENCY_TYPE::ActionPt, "test", 60);
    points.AddCurrency(CURRENCY_TYPE::ActionPt, 7);
    EXPECT_NE(Text("lbActPt"), whole);
    Step(1.5);
    EXPECT_NE(Text("lbActPt"), whole);
    points.UnlockCurrency(CURRENCY_TYPE::ActionPt, "test");
    Step(1.5);
    EXPECT_EQ(Text("lbActPt"), whole);
}
