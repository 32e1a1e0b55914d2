#include "app/controls/keepcurrent.h"
#include "record/goods.h"
#include "record/player.h"

#include <gtest/gtest.h>

#include "app/controls/tableviewutil.h"
#include "app/controls/waitingutil.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "rules/clock/servertime.h"
#include "rules/records/changes.h"
#include "rules/records/cached.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/records.h"
#include "support/playerrecords.h"

using namespace engine;

namespace {

struct RedrawnNodes : testing::Test {
    void SetUp() override {
        TheEngine().RunScene(scene);
        player = &world.Add<record::player>({.level = 3});
        item = &world.Add<record::item>({.tmplId = 7, .stack = 1});
        Tell();
        scene->AddChild(node);
    }
    void TearDown() override { node->Cleanup(); }
    void Tell() {
        for (const TqrNetMsg& changes : world.TakeChanges()) GetManager<PlayerDataMgr>().OnSyncData(changes);
    }
    // Delivers a change from the server and runs the frame in which it arrives.
    template <class Kind>
    void Change(Kind& row, const typename Kind::Fields& fields) {
        row.Set(fields);
        Tell();
        TheEngine().Step(0);
    }
    // Shows the items while `showsItems` is set, otherwise the player's level.
    void Draw() {
        const KeepCurrent kept(*node, [this] { Draw(); });
        ++count;
        shown = showsItems ? OneRecord<record::item>()->stack() : PlayerRecord()->level();
        if (hides) node->SetVisible(shown > 5);
    }

    PlayerRecords world;
    std::shared_ptr<Scene> scene = New<Scene>();
    NodePtr node = New<Node>();
    record::player* player = nullptr;
    record::item* item = nullptr;
    bool showsItems = false, hides = false;
    int count = 0;
    int64_t shown = 0;
};

}  // namespace

TEST_F(RedrawnNodes, ANodeIsRedrawnWhenARecordThatItReadChanges) {
    Draw();
    Change(*item, {.stack = 2});
    EXPECT_EQ(count, 1);
    player->Set({.level = 4});
    Tell();
    player->Set({.level = 5});
    Tell();
    TheEngine().Step(0);
    EXPECT_EQ(count, 2) << "several changes in one frame redraw the node once";
    EXPECT_EQ(shown, 5);
    showsItems = true;
    Draw();  // a direct call updates the list of records that the function reads
    Change(*player, {.level = 6});
    EXPECT_EQ(count, 3);
    Change(*item, {.stack = 9});
    EXPECT_EQ(shown, 9);
}

TEST_F(RedrawnNodes, AHiddenNodeIsRedrawnWhenItIsShownAgain) {
    Draw();
    scene->SetVisible(false);
    Change(*player, {.level = 4});
    EXPECT_EQ(count, 1);
    scene->SetVisible(true);
    TheEngine().Step(0);
    EXPECT_EQ(shown, 4) << "a node that was hidden is redrawn when it is shown again";
    hides = true;
    Draw();
    ASSERT_FALSE(node->IsVisible());
    Change(*player, {.level = 8});
    EXPECT_TRUE(node->IsVisible()) << "a node that has hidden itself is redrawn, too";
    node->RemoveFromParent();
    Change(*player, {.level = 9});
    EXPECT_EQ(shown, 8);
}

TEST_F(RedrawnNodes, ANodeIsRedrawnWhenAModelReportsAChange) {
    static constexpr const char* told = "test.seen";
    int seen = 1, drawings = 0;
    Cached<int> answer;
    std::function<void()> draw = [&] {
        const KeepCurrent kept(*node, draw);
        ++drawings;
        shown = answer([&] {
            ReadTracker::TrackEvent(told);
            return seen;
        });
    };
    draw();
    draw();  // uses the cached result
    seen = 2;
    DispatchPlayerDataChangeImmediately(told);
    TheEngine().Step(0);
    EXPECT_EQ(drawings, 3);
    EXPECT_EQ(shown, 2);
}

TEST_F(RedrawnNodes, ANodeIsRedrawnWhenTimeChangesAnAnswer) {
    constexpr int64_t midnight = 20000 * secondsPerDay;
    SyncTimer.ApplyServerTime(midnight - 10, 0);
    int drawings = 0;
    Cached<bool> isToday;
    std::function<void()> draw = [&] {
        const KeepCurrent kept(*node, draw);
        ++drawings;
        shown = isToday([] { return IsToday(midnight - 20); }) + IsInFuture(midnight - 5);
    };
    draw();
    draw();  // uses the cached result
    for (const int64_t expected : {1, 0, 0}) {
        TheEngine().Step(6);
        EXPECT_EQ(shown, expected);
    }
    EXPECT_EQ(drawings, 4);
    SyncTimer.Reset();
}

TEST_F(RedrawnNodes, ANodeIsRedrawnWhileItCounts) {
    constexpr int64_t begin = 20000 * secondsPerDay;
    SyncTimer.ApplyServerTime(begin, 0);
    std::vector<int64_t> drawn;
    std::function<void()> draw = [&] {
        const KeepCurrent kept(*node, draw);
        drawn.push_back(SecondsUntil(begin + 3));
    };
    draw();
    for (int second = 0; second < 5; ++second) TheEngine().Step(1);
    EXPECT_EQ(drawn, (std::vector<int64_t>{3, 2, 1, 0}));
    drawn.clear();
    draw = [&] {
        const KeepCurrent kept(*node, draw);
        drawn.push_back(PeriodsSince(begin, 4) * 10 + PeriodsUntil(begin + 15, 4));
    };
    draw();  // 5 seconds after the beginning
    for (int second = 0; second < 12; ++second) TheEngine().Step(1);
    EXPECT_EQ(drawn, (std::vector<int64_t>{13, 12, 22, 21, 31, 30, 40}));
    SyncTimer.Reset();
}

TEST_F(RedrawnNodes, ARequestThatLocksTheInputDuringARedrawIsReported) {
    std::function<void()> draw = [&] {
        const KeepCurrent kept(*node, draw);
        shown = PlayerRecord()->level();
        StartWait();
    };
    draw();
    const int before = base::ErrorCount();
    Change(*player, {.level = 4});
    EXPECT_EQ(base::ErrorCount(), before + 1);
    StopWait();
}

TEST_F(RedrawnNodes, ANodeIsRedrawnForRecordsThatListRowsReadLater) {
    auto list = New<ListView>(Size{100, 100});
    node->AddChild(list);
    list->Setup({.make = [] { return New<Node>(); },
                 .cellSize = {100, 60},
                 .update = [](Node&, int64_t row) { row < 5 ? 0 : OneRecord<record::item>()->stack(); }});
    int drawings = 0;
    std::function<void()> draw = [&] {
        const KeepCurrent kept(*node, draw);
        ++drawings;
        list->UpdateData({1, 2, 3, 4, 5, 6});
    };
    draw();
    Change(*item, {.stack = 2});
    EXPECT_EQ(drawings, 1);
    list->ScrollToCell(5);
    TheEngine().Step(1);
    Change(*item, {.stack = 3});
    EXPECT_EQ(drawings, 2);
}
