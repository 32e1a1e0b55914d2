#include <gtest/gtest.h>

#include "app/controls/screenturn.h"
#include "app/controls/servertimer.h"
#include "app/controls/touchlock.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "rules/clock/synctimer.h"

using engine::TheEngine;

namespace {
struct SceneServices : testing::Test {
    void SetUp() override { TheEngine().RunScene(engine::New<engine::Scene>()); }
};
}  // namespace

TEST_F(SceneServices, InputIsOffWhileALockIsHeld) {
    auto isOn = [] { return TheEngine().touches.IsEnabled(); };
    LockTouch("a", true);
    LockTouch("a", true);
    LockTouch("b", true);
    LockTouch("c", false);
    LockTouch("a", false);
    int keys = 0;
    const auto listener = TheEngine().touches.ListenKeys([&](const std::string&) { return ++keys > 0; });
    EXPECT_FALSE(isOn() || TheEngine().touches.DispatchKey("back"));
    LockTouch("b", false);
    EXPECT_TRUE(isOn() && TheEngine().touches.DispatchKey("back"));
    EXPECT_EQ(keys, 1);
    LockTouch("a", true);
    SetUp();  // replaces the scene
    EXPECT_TRUE(isOn());
}

// A camera flight on a scene beneath a panel locks the input only while its own scene is on top.
TEST_F(SceneServices, ACameraFlightLocksOnlyItsSceneForALimitedTime) {
    const auto map = engine::New<engine::Node>();
    TheEngine().RunningScene()->AddChild(map);
    std::optional<ScreenLock> flight;
    const auto isLocked = [] { return IsTouchLocked() && !IsScreenFree(ScreenPriority::Guide); };
    const auto isFree = [] { return !IsTouchLocked() && IsScreenFree(ScreenPriority::Guide); };
    TheEngine().PushScene(engine::New<engine::Scene>());
    flight.emplace(*map);
    EXPECT_TRUE(isFree());
    TheEngine().PopToRootScene();
    EXPECT_TRUE(isLocked());
    flight.reset();
    EXPECT_TRUE(isFree());
    flight.emplace(*map);
    TheEngine().PushScene(engine::New<engine::Scene>());
    TheEngine().Step(30);
    TheEngine().PopToRootScene();
    EXPECT_TRUE(isLocked()) << "the flight was paused beneath the panel";
    TheEngine().Step(21);
    EXPECT_TRUE(isFree()) << "the lock ends by itself, even if the flight fails";
    HoldScreen(*map);
    flight.reset();
    EXPECT_FALSE(isFree()) << "a flight that has lost its lock doesn't release another one";
    ReleaseScreen(*map);
}

TEST_F(SceneServices, TimersRunInOrderAndEndWithTheScene) {
    std::string log;
    double now = SyncTimer.Now();
    std::map<int, int> ids;
    for (int time : {1, 4, 2, 5, 6, 7, 3})
        ids[time] = AddTimer(now + time * 0.1, [&log, time] { log += std::to_string(time); });
    RemoveTimer(ids[5]);
    AddTimer(now - 1, [&] { AddTimer(now - 1, [&] { log += "!"; }); });
    EXPECT_EQ(log, "");
    TheEngine().Step(0.65);
    EXPECT_EQ(log, "!12346");
    SetUp();
    TheEngine().Step(1);
    EXPECT_EQ(log, "!12346");
}
