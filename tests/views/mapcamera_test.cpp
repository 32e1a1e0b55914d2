#include "app/controls/mapcamera.h"
#include "support/game.h"

using engine::Node;

namespace {

// A map of 3000 x 2000 units under a camera that looks at its middle.
struct LargeMap : Game {
    std::shared_ptr<Node> map = engine::New<Node>();
    std::optional<MapCamera> camera;
    int clicks = 0;

    void SetUp() override {
        Game::SetUp();
        map->SetAnchor({0, 0});
        Scene().AddChild(map);
        camera.emplace(*map, *map, engine::Rect{0, 0, 3000, 2000},
                       CameraOptions{.lowest = 0.6f, .highest = 1.5f, .clicked = [this] { ++clicks; }});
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
};

}  // namespace

TEST_F(LargeMap, PansGlidesAndTellsTapsFromDrags) {
    TapAt({500, 300});
    EXPECT_EQ(clicks, 1);
    Drag({500, 300}, {300, 300});
    EXPECT_NEAR(camera->Current().pos.x, 1700, 2);
    Step(2);
    EXPECT_GT(camera->Current().pos.x, 1750);  // it glided on
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(camera->m_bTouchMoved);
    EXPECT_TRUE(camera->TakeClick());
    EXPECT_FALSE(camera->TakeClick()) << "of two things at one place one is opened";
    Step(0.1);
    EXPECT_TRUE(camera->TakeClick());
}

TEST_F(LargeMap, SpringsBackFromBeyondItsEdges) {
    camera->SetCameraViewPort({{568, 1000}, 1});
    engine::TheEngine().touches.Began(1, {200, 300});
    engine::TheEngine().touches.Moved(1, {600, 300});
    Step(0.05);
    float dragged = camera->Current().pos.x;
    EXPECT_LT(dragged, 568);
    EXPECT_GT(dragged, 168);  // against a resistance
    EXPECT_GE(camera->FixPos(camera->Current()).pos.x, 567);
    engine::TheEngine().touches.Ended(1, {600, 300});
    Step(3);
    EXPECT_TRUE(IsInside());
}

TEST_F(LargeMap, TwoFingersZoomWithinLimitsWithoutAJump) {
    auto& touches = engine::TheEngine().touches;
    touches.Began(1, {500, 300});
    touches.Moved(1, {450, 300});
    auto before = camera->Current();
    touches.Began(2, {650, 300});
    touches.Moved(2, {651, 300});
    Step(0.05);
    EXPECT_NEAR(camera->Current().pos.x, before.pos.x, 2);
    touches.Moved(2, {1100, 300});
    Step(0.05);
    EXPECT_GT(map->Scale(), 1.5f);
    touches.Ended(2, {1100, 300});
    touches.Ended(1, {450, 300});
    Step(3);
    EXPECT_NEAR(map->Scale(), 1.5f, 0.01);
    touches.Began(1, {500, 300});
    touches.Began(2, {500, 300});  // one point: nothing to pinch
    touches.Moved(2, {600, 300});
    EXPECT_TRUE(std::isfinite(map->Scale()));
    touches.CancelAll();
}

TEST_F(LargeMap, AZoomTowardsAnEdgeShowsNothingBeyondIt) {
    const engine::Vec2 place{600, 400};
    camera->SetCameraViewPort({place, 0.6f}, true);
    camera->ScaleTo({place, 1});
    for (int i = 0; i < 12; ++i) {
        EXPECT_TRUE(IsInside()) << i;
        Step(0.1);
    }
    EXPECT_LT(camera->Current().pos.Distance(place), 2);
}

TEST_F(LargeMap, WhatLiesUnderThePinchStaysThere) {
    auto& touches = engine::TheEngine().touches;
    touches.Began(1, {800, 500});
    touches.Began(2, {1000, 500});
    const engine::Vec2 held = map->ToLocal({900, 500});
    touches.Moved(1, {780, 480});
    touches.Moved(2, {1040, 480});
    Step(0.05);
    EXPECT_NEAR(map->Scale(), 1.3f, 0.01);
    EXPECT_LT(map->ToLocal({910, 480}).Distance(held), 1.5f);
    touches.CancelAll();
}

TEST_F(LargeMap, AnAnimatedMoveEndsWithItsCall) {
    int done = 0;
    camera->MoveCameraViewPort({{99999, 1000}, 1}, [&] { ++done; });
    Step(0.1);
    Drag({500, 300}, {900, 300});  // refused meanwhile
    Step(4);
    EXPECT_EQ(done, 1);
    EXPECT_NEAR(camera->Current().pos.x, 3000 - 568, 1);
}
