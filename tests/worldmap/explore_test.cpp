// Tests the exploration of a map: the chests of its places, and the final chest for all of them.
#include "app/controls/messagedelegate.h"
#include "app/controls/scenestack.h"
#include "config/lands.h"
#include "native/tags/lands.h"
#include "record/world.h"
#include "rules/world/mapmanager.h"
#include "support/firstland.h"
#include "support/screentexts.h"

namespace {

struct Exploration : FirstLand {
    void Visit() {
        AppStatic->enterScene("worldmap.mapscene");
        ASSERT_TRUE(RunUntil([&] { return Shows("lyDiscovery") && !scenestack.IsChanging(); }));
        Step(1);
    }
    void Hold(size_t count) {
        const script::Table places = Maps().GetDiscoveryInfo(1)->table;
        for (size_t i = 1; i <= count; ++i)
            World().Add<record::building>(
                {.tmplId = places.Sub(static_cast<int>(i)).Int("buildId"), .status = 1});
        SyncWorld();
    }
    int64_t Taken() { return OneRecord<record::mapOpen>({.mapId = 1})->bonus(); }
    int places = 6;
};

}  // namespace

TEST_F(Exploration, TheLastChestWaitsForAllOthers) {
    Hold(static_cast<size_t>(places));
    Open("worldmap.uiexplore");
    EXPECT_EQ(Text("lbDiscovery"), "晨曦平原  探索度 6/6");
    TakeScreenshot("explore_all");
    Tap("btClose");
    EXPECT_TRUE(Shows("lbDiscovery")) << "the last chest is ready";
    Tap("ndBoxBonus");
    Step(0.5);
    Tap("btOpen");
    EXPECT_EQ(server.requests[MSG_TAG::Map_TakeDiscoveryBonus], 0)
        << "the last chest waits for the small ones";
    Tap("btClose");
    Step(0.5);

    World().FindOrThrow<record::mapOpen>({.mapId = 1}).Set({.bonus = (1 << (places - 1)) - 1});
    SyncWorld();
    const int64_t last = Maps().GetDiscoveryInfo(1)->table.Sub(places).buildId();
    Open("worldmap.uiexploreconfirm", Maps().GetMapExploreBuilding(1, last), 1, places);
    server.RefuseNext(MSG_TAG::Map_TakeDiscoveryBonus, "再等等");
    Tap("btOpen");
    EXPECT_TRUE(RunUntil([&] { return !MsgDelegate.IsWaiting(MSG_TAG::Map_TakeDiscoveryBonus); }));
    Step(0.5);
    EXPECT_TRUE(Shows("btOpen"));
    Tap("btOpen");
    ASSERT_TRUE(RunUntil([&] { return Shows("lbDiscovery"); })) << "the map shows again, with its last chest";
    Tap("ndBoxBonus");
    Step(0.5);
    Tap("btOpen");
    EXPECT_TRUE(RunUntil([&] { return Taken() == -1; }));
}

TEST_F(Exploration, AnotherPlayersDiscoveriesArentAnnounced) {
    Visit();
    AppStatic->enterScene("MainScene");
    ASSERT_TRUE(RunUntil([&] { return Shows("MainScene") && !scenestack.IsChanging(); }));
    Hold(5);
    DispatchPlayerDataChangeImmediately("playerReset");
    Visit();
    EXPECT_FALSE(Shows("worldmap.uiexplore"));
}

TEST_F(Exploration, ProgressFromAFightIsShownOnTheMap) {
    Visit();
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("btOutCity") && !scenestack.IsChanging(); }));
    Hold(1);
    Visit();
    EXPECT_TRUE(RunUntil([] { return ShowsText("探索度:1/6"); }, 5))
        << "the message is shown after the transition";
}
