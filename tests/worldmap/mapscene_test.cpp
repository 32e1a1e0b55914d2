// The world map as the player uses it, on the development server's world.
#include "app/views/worldmap/mapscene.h"

#include <thread>

#include "app/controls/component/scenestack.h"
#include "app/controls/component/touchlock.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/worldmap/mapnews.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/obstacle/building.h"
#include "app/views/worldmap/playernode.h"
#include "base/files.h"
#include "rules/world/buildingmanager.h"
#include "support/onlinegame.h"

namespace {

struct WorldMap : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        base::Files::RemovePath(base::TheFiles().WritablePath() +
                                base::Format("savedfog_%d_1.png", PlayerId()));
    }
    void Enter(int x = 500, int y = 500) {
        World().Must("map").Set("posX", x);
        World().Must("map").Set("posY", y);
        SyncWorld();
        ASSERT_TRUE(Until([&] {
            return Maps().GetPlayerPos() == engine::Vec2{static_cast<float>(x), static_cast<float>(y)};
        }));
        AppStatic->enterScene("worldmap.mapscene");
        ASSERT_TRUE(Until([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
        Step(2);  // the camera comes down
    }
    void Hold(int64_t building, int64_t status) {
        World().Add("building", {{"tmplId", building}, {"status", status}});
        SyncWorld();
        ASSERT_TRUE(Until([&] { return BuildingManager::Find(building) != nullptr; }));
    }
    MapScene& Map() { return dynamic_cast<MapScene&>(Find("worldmap.mapscene")); }
    PlayerNode& Marker() { return *Map().m_groundLayer->sprPlayer; }
    engine::Vec2 OnScreen(engine::Vec2 point) { return Map().m_groundLayer->ToWorld(point); }
};

}  // namespace

TEST_F(WorldMap, ATapSendsTheMarkerAndTheServerHearsOfIt) {
    Enter();
    Shot("map");
    const engine::Vec2 start = Marker().Position();
    TapAt(OnScreen({700, 480}));
    EXPECT_TRUE(Map().m_groundLayer->playerMoving);
    Step(0.5);
    Shot("walking");
    Step(1.5);
    EXPECT_FALSE(Map().m_groundLayer->playerMoving);
    EXPECT_NEAR(Marker().Position().x, 700, 2);
    EXPECT_NEAR(Marker().Position().y, 480, 2);
    EXPECT_TRUE(Until([&] { return std::abs(World().Must("map").Int("posX") - 700) < 3; }));
    EXPECT_GT(start.Distance(Marker().Position()), 100);

    TapAt(OnScreen({1500, 1500}));  // into the fog
    EXPECT_FALSE(Map().m_groundLayer->playerMoving);
    Shot("map_tablet", {1024, 768});
}

TEST_F(WorldMap, TheFogStaysCleared) {
    Enter();
    auto covers = [&](engine::Vec2 point) {
        Step(0.2);
        TapAt(OnScreen(point));
        return !std::exchange(Map().m_groundLayer->playerMoving, false);
    };
    EXPECT_TRUE(covers({900, 300}));
    TapAt(OnScreen({740, 440}));
    Step(5);
    EXPECT_FALSE(covers({900, 300}));
    Step(4);
    Tap("btnEnterCity");
    ASSERT_TRUE(Until([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    Step(2);
    Tap("btOutCity");
    ASSERT_TRUE(Until([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
    Step(2);
    Shot("again");
    EXPECT_FALSE(covers({750, 400}));
}

TEST_F(WorldMap, AnOutpostIsVisitedFoughtAndGone) {
    constexpr int64_t outpost = 1051001;
    Enter(1330, 560);
    ASSERT_TRUE(Map().m_groundLayer->FindBuilding(outpost));
    const engine::Rect box = Map().m_groundLayer->FindBuilding(outpost)->HintBox();
    const engine::Vec2 middle{box.x + box.width / 2, box.y + box.height / 2};
    TapAt(OnScreen(middle));
    Step(2);
    ASSERT_TRUE(Shows("worldmap.ui.hintoutpost"));
    EXPECT_LT(Marker().Position().Distance(middle), 150);
    Shot("hint");
    Tap("btnCombat");
    ASSERT_TRUE(Until([&] { return Shows("btnChangeHero") && !Shows("worldmap.ui.hintoutpost"); }));
    Step(0.5);
    Shot("fight");
    Tap("btnCombat");
    ASSERT_TRUE(Until([&] { return Shows("btnStart") && !scenestack.IsChanging(); }));
    ASSERT_TRUE(
        Until([] { return Combats().field->GetTeam(false)->m_tSoldiers[0]->m_sprSoldier != nullptr; }));
    Tap("btnSpeed");
    Tap("btnSpeed");
    Tap("btnStart");
    for (int i = 0; i < 60 && !(Shows("btnSwitch") && Shows("btnClose")); ++i) Step(1);
    Tap("btnClose");
    ASSERT_TRUE(Until([&] { return Shows("labelExp"); }));
    Tap("btnClose");
    ASSERT_TRUE(Until([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
    EXPECT_TRUE(Until([&] { return Buildings().IsBuildingOpened(outpost); }));
    Step(1.5);
    Shot("vanishing");
    Step(3);
    Shot("taken");
    EXPECT_FALSE(std::exchange(Map().m_groundLayer->playerMoving, false));
    TapAt(OnScreen(middle));  // now there is only grass
    EXPECT_TRUE(Map().m_groundLayer->playerMoving);
}

TEST_F(WorldMap, ATreasureBoxIsOpened) {
    Enter(800, 330);
    const int64_t coin = World().Must("player").Int("wood");
    TapAt(OnScreen({936, 355}));
    Step(0.2);
    Shot("treasure");
    EXPECT_TRUE(Until([&] { return World().Must("mapOpen").Int("treasure1") == 1; }));
    EXPECT_GT(World().Must("player").Int("wood"), coin);
    Step(0.5);
    Shot("treasure_taken");
    EXPECT_TRUE(Map().m_groundLayer->m_tTreasure.find("1001") == Map().m_groundLayer->m_tTreasure.end());
}

TEST_F(WorldMap, AnOutpostThatWasTakenOpensItsWay) {
    Enter();
    constexpr int64_t gate = 1051002;
    PathFinder& finder = Map().m_groundLayer->pathfinder;
    EXPECT_FALSE(finder.FindPath({500, 500}, {2500, 500}));
    Hold(gate, 3);
    Step(0.1);
    EXPECT_TRUE(finder.FindPath({500, 500}, {2500, 500}));
}

TEST_F(WorldMap, FingersPanAndZoom) {
    Enter();
    const CameraViewPort start = Map().Camera().Current();
    EXPECT_NEAR(start.scale, 0.7, 0.001);
    Drag({800, 300}, {400, 300});
    Step(3);
    EXPECT_GT(Map().Camera().Current().pos.x, start.pos.x + 500);
    engine::TheEngine().touches.Pinch({500, 300}, 4);
    Step(2);
    EXPECT_NEAR(Map().Camera().Current().scale, 1.05, 0.001);  // it springs back to the largest
    Drag({100, 100}, {1100, 600});
    Drag({100, 100}, {1100, 600});
    Step(3);
    const CameraViewPort corner = Map().Camera().Current();
    EXPECT_EQ(Map().Camera().FixPos(corner).pos, corner.pos);  // within the map again
}

TEST_F(WorldMap, TheMarkerBlinksAndDiscoveriesAreShown) {
    Enter();
    bool isDone = false;
    MapNews().PushBlinkPosition(engine::Vec2{900, 540}, [&] { isDone = true; });
    Step(0.5);
    EXPECT_TRUE(IsTouchLocked());
    Step(5);
    EXPECT_TRUE(isDone);
    EXPECT_FALSE(IsTouchLocked());
    EXPECT_EQ(Marker().Position(), (engine::Vec2{900, 540}));
    EXPECT_EQ(Marker().Opacity(), 255);

    const CameraViewPort home = Map().Camera().Current();
    constexpr int64_t circle = 1030001;
    Hold(circle, 0);
    const engine::Vec2 place = Map().m_tMapConfig->Building(circle)->position;
    bool seen = false;
    for (int i = 0; i < 80 && !seen; ++i) {
        Step(0.1);
        seen = Map().Camera().Current().pos.Distance(place) < 20;
    }
    EXPECT_TRUE(seen);
    Shot("discovery");
    Step(8);
    EXPECT_LT(Map().Camera().Current().pos.Distance(home.pos), 20);
    EXPECT_FALSE(IsTouchLocked());
}
