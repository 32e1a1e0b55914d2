#include "app/controls/mapcamera.h"
#include "app/controls/screenturn.h"
#include "support/game.h"

using engine::Node;

namespace {

// A map of 3000 x 2000 units. The camera looks at its middle, on a screen of 1136 x 640.
struct LargeMap : Game {
    std::shared_ptr<Node> map;
    std::optional<MapCamera> camera;
    int clicks = 0;

    void Show(MapKind kind) {
        camera.reset();
        map = engine::New<Node>();
        map->SetAnchor({0, 0});
        Scene().AddChild(map);
        camera.emplace(
            *map, *map, engine::Rect{0, 0, 3000, 2000},
            CameraOptions{.kind = kind, .lowest = 0.6f, .highest = 1.5f, .clicked = [this] { ++clicks; }});
        camera->SetCameraViewPort({{1500, 1000}, 1});
    }
    void TearDown() override {
        camera.reset();
        Game::TearDown();
    }
    bool IsInside() {
        auto view = camera->Current();
        return view.Equals(camera->FixPos(view));
    }
    // Lifts the finger while it moves at 1200 units per second. Returns how far the map glides on, and for
    // how long.
    std::pair<float, double> Fling(float from = 900) {
        auto& touches = engine::TheEngine().touches;
        touches.Began(1, {from, 300});
        for (int i = 1; i <= 18; ++i) {
            touches.Moved(1, {from - 20.f * static_cast<float>(i), 300});
            Step(1 / 60.0);
        }
        touches.Ended(1, {from - 360, 300});
        const float released = camera->Current().pos.x;
        double seconds = 0;
        for (float last = released - 1; camera->Current().pos.x != last && seconds < 5; seconds += 0.1) {
            last = camera->Current().pos.x;
            Step(0.1);
        }
        return {camera->Current().pos.x - released, seconds};
    }
};

}  // namespace

TEST_F(LargeMap, EachMapGlidesDifferentlyAfterAFling) {
    struct {
        MapKind kind;
        float way;
        double seconds;
    } maps[] = {{MapKind::City, 0, 0.1},
                {MapKind::World, 360, 1.1},
                {MapKind::War, 400, 1},
                {MapKind::Battle, 240, 1.1}};
    for (const auto& expected : maps) {
        Show(expected.kind);
        const auto [way, seconds] = Fling();
        EXPECT_NEAR(way, expected.way, expected.way * 0.1) << static_cast<int>(expected.kind);
        EXPECT_NEAR(seconds, expected.seconds, 0.35) << static_cast<int>(expected.kind);
    }
}

TEST_F(LargeMap, AFingerThatRestsBeforeLiftingStopsTheMap) {
    for (MapKind kind : {MapKind::World, MapKind::War, MapKind::Battle}) {
        Show(kind);
        auto& touches = engine::TheEngine().touches;
        touches.Began(1, {700, 300});
        touches.Moved(1, {500, 300});
        Step(0.4);
        touches.Ended(1, {500, 300});
        Step(2);
        EXPECT_NEAR(camera->Current().pos.x, 1700, 2) << static_cast<int>(kind);
    }
}

TEST_F(LargeMap, DistinguishesTapsFromDrags) {
    Show(MapKind::War);
    TapAt({500, 300});
    EXPECT_EQ(clicks, 1);
    Drag({500, 300}, {300, 300});
    Step(2);
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(camera->m_bTouchMoved);
    EXPECT_TRUE(camera->ClaimTap());
    EXPECT_FALSE(camera->ClaimTap()) << "one tap opens only one of two things at the same place";
    Step(0.1);
    EXPECT_TRUE(camera->ClaimTap());
}

TEST_F(LargeMap, ARestingThumbDoesntBlockTheOtherHandsTaps) {
    Show(MapKind::War);
    auto& touches = engine::TheEngine().touches;
    touches.Began(1, {100, 300});
    for (int tap = 1; tap <= 2; ++tap) {
        touches.Began(2, {700, 300});
        touches.Moved(1, {100 + 3.f * static_cast<float>(tap), 300});
        touches.Ended(2, {700, 300});
        EXPECT_EQ(clicks, tap);
        Step(0.1);
    }
    touches.Ended(1, {106, 300});
    EXPECT_EQ(clicks, 2) << "lifting the resting thumb taps nothing";
    touches.DispatchWheel({500, 300}, 0.1f);
    EXPECT_EQ(clicks, 2) << "turning the wheel taps nothing";
}

TEST_F(LargeMap, ARestingThumbTapsNothingAfterAFlight) {
    Show(MapKind::World);
    auto& touches = engine::TheEngine().touches;
    touches.Began(1, {100, 300});
    for (float place : {1700.f, 1000.f}) {
        touches.Began(2, {700, 300});
        touches.Ended(2, {700, 300});
        camera->MoveCameraViewPort({{place, 1000}, 1});  // moves to what the other hand has tapped
        Step(2);
    }
    touches.Ended(1, {100, 300});
    EXPECT_EQ(clicks, 2);
}

TEST_F(LargeMap, TwoThumbsCanTapInTurn) {
    Show(MapKind::War);
    auto& touches = engine::TheEngine().touches;
    touches.Began(1, {100, 300});
    touches.Began(2, {700, 300});
    touches.Ended(1, {100, 300});
    Step(0.1);
    touches.Ended(2, {700, 300});
    EXPECT_EQ(clicks, 2);
}

TEST_F(LargeMap, SpringsBackFromBeyondItsEdges) {
    for (MapKind kind : {MapKind::World, MapKind::War}) {
        Show(kind);
        camera->SetCameraViewPort({{568, 1000}, 1});
        engine::TheEngine().touches.Began(1, {200, 300});
        engine::TheEngine().touches.Moved(1, {600, 300});
        Step(0.3);
        float dragged = camera->Current().pos.x;
        EXPECT_LT(dragged, 568);
        EXPECT_GT(dragged, 168);  // beyond its edge, the map moves less than the finger
        EXPECT_GE(camera->FixPos(camera->Current()).pos.x, 567);
        if (kind == MapKind::World) {
            engine::TheEngine().touches.Ended(1, {600, 300});
        } else {  // as if the other hand had opened a panel
            engine::TheEngine().PushScene(engine::New<engine::Scene>());
            engine::TheEngine().PopScene();
        }
        Step(3);
        EXPECT_TRUE(IsInside());
    }
}

TEST_F(LargeMap, TheCityNeverLeavesTheScreensEdge) {
    Show(MapKind::City);
    auto& touches = engine::TheEngine().touches;
    auto stays = [&] {
        Step(0.02);
        EXPECT_TRUE(IsInside());
        EXPECT_GE(map->Scale(), 1136 / 3000.f);
        EXPECT_LE(map->Scale(), 1.5f);
    };
    touches.Began(1, {100, 100});
    for (float x : {400.f, 900.f, 1100.f}) {
        touches.Moved(1, {x, 600});
        stays();
    }
    touches.Began(2, {200, 100});
    for (float x : {800.f, 1000.f, 1090.f}) {
        touches.Moved(2, {x, 590});
        stays();
    }
    touches.CancelAll();
    stays();
}

TEST_F(LargeMap, TwoFingersZoomWithinLimitsWithoutAJump) {
    Show(MapKind::World);
    auto& touches = engine::TheEngine().touches;
    touches.Began(1, {500, 300});
    touches.Moved(1, {450, 300});
    Step(0.3);
    auto before = camera->Current();
    touches.Began(2, {650, 300});
    touches.Moved(2, {651, 300});
    Step(0.3);
    EXPECT_NEAR(camera->Current().pos.x, before.pos.x, 2);
    touches.Moved(2, {1100, 300});
    Step(0.3);
    EXPECT_GT(map->Scale(), 1.5f);
    touches.Ended(2, {1100, 300});
    touches.Ended(1, {450, 300});
    Step(3);
    EXPECT_NEAR(map->Scale(), 1.5f, 0.01);
    touches.Began(1, {500, 300});
    touches.Began(2, {500, 300});  // both fingers on one point can't pinch
    touches.Moved(2, {600, 300});
    EXPECT_TRUE(std::isfinite(map->Scale()));
    touches.CancelAll();
}

TEST_F(LargeMap, AZoomTowardsAnEdgeShowsNothingBeyondIt) {
    Show(MapKind::World);
    const engine::Vec2 place{600, 400};
    camera->SetCameraViewPort({place, 0.6f}, true);
    int ended = 0;
    camera->ZoomTo({place, 1}, [&] { ++ended; });
    for (int i = 0; i < 12; ++i) {
        EXPECT_TRUE(IsInside()) << i;
        Step(0.1);
    }
    EXPECT_LT(camera->Current().pos.Distance(place), 2);
    EXPECT_EQ(ended, 1);
}

// A pinch keeps the point under the fingers in the city, and the middle of the screen on other maps.
TEST_F(LargeMap, APinchZoomsAroundAFixedPoint) {
    auto& touches = engine::TheEngine().touches;
    for (MapKind kind : {MapKind::City, MapKind::War}) {
        Show(kind);
        const bool isCity = kind == MapKind::City;
        const engine::Vec2 middle = isCity ? engine::Vec2{900, 500} : engine::Vec2{568, 320};
        const engine::Vec2 held = map->ToLocal(middle);
        touches.Began(1, {800, 500});
        touches.Began(2, {1000, 500});
        touches.Moved(1, {770, 500});
        touches.Moved(2, {1030, 500});
        Step(0.05);
        EXPECT_NEAR(map->Scale(), 1.3f, 0.01);
        EXPECT_LT(map->ToLocal(middle).Distance(held), 1.5f) << isCity;
        touches.CancelAll();
    }
}

TEST_F(LargeMap, ABattlefieldHasNoZoom) {
    Show(MapKind::Battle);
    auto& touches = engine::TheEngine().touches;
    touches.DispatchWheel({568, 320}, -3);
    touches.Began(1, {400, 300});
    touches.Began(2, {700, 300});
    touches.Moved(2, {500, 300});
    Step(0.3);
    EXPECT_EQ(map->Scale(), 1);
    EXPECT_NEAR(camera->Current().pos.x, 1600, 1) << "two fingers slide the map instead of zooming";
    touches.Ended(2, {500, 300});
    touches.Ended(1, {400, 300});
    EXPECT_EQ(clicks, 0);
}

TEST_F(LargeMap, ACameraFlightEndsWithItsCallback) {
    for (MapKind kind : {MapKind::World, MapKind::War}) {
        Show(kind);
        int done = 0;
        camera->MoveCameraViewPort({{99999, 1000}, 1}, [&] { ++done; });
        Step(0.1);
        Drag({500, 300}, {900, 300});  // touches are refused during the flight
        EXPECT_FALSE(IsScreenFree(ScreenPriority::Guide));
        if (kind == MapKind::War) {  // 932 units take a second and a half
            Step(1.2);
            EXPECT_EQ(done, 0);
        }
        Step(2);
        EXPECT_EQ(done, 1);
        EXPECT_TRUE(IsScreenFree(ScreenPriority::MapNews));
        EXPECT_NEAR(camera->Current().pos.x, 3000 - 568, 1);
    }
}
