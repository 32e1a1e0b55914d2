#include "battle/timer.h"

#include <gtest/gtest.h>

#include <memory>
#include <random>

using namespace battle;

TEST(TinyTimerQueue, RunsInOrderAndMakesUpForMissedCalls) {
    TinyTimerQueue queue;
    std::string order;
    auto write = [&](char name) { return [&order, name] { order += name; }; };
    TinyTimer slow, fast, late;
    queue.Start(slow, 100, write('s'));
    queue.Start(late, 20, write('l'));
    queue.Start(fast, 10, write('f'), 4, 30);
    queue.CallOnceAt(100, write('c'));
    queue.RunDueTimers(9);
    EXPECT_EQ(order, "");
    queue.RunDueTimers(100);  // the fast one is due at 10, 40, 70 and 100: all four at once
    EXPECT_EQ(order, "fffflsc");
    EXPECT_FALSE(fast.IsRunning());
    EXPECT_EQ(queue.Size(), 0u);
}

TEST(TinyTimerQueue, ATimerMayChangeItselfAndOthers) {
    TinyTimerQueue queue;
    int calls = 0;
    auto owner = std::make_unique<TinyTimer>();
    queue.Start(*owner, 0, [&] { ++calls, owner.reset(); }, 100, 1);
    TinyTimer shifted, stopped, again;
    queue.Start(shifted, 5, [&] { calls += 10; });
    queue.Start(stopped, 3, [&] { calls += 100; });
    queue.Start(again, 1, [&] { stopped.Stop(), queue.Start(again, 2, [&] { calls += 1000; }); }, 5, 1);
    shifted.Shift(10);
    queue.RunDueTimers(14);
    EXPECT_EQ(calls, 1001);
    shifted.Shift(-10);
    queue.RunDueTimers(14);
    EXPECT_EQ(calls, 1011);
}

TEST(TinyTimerQueue, KeepsItsOrderUnderManyChanges) {
    TinyTimerQueue queue;
    std::mt19937 random(7);
    std::vector<std::unique_ptr<TinyTimer>> timers;
    std::vector<double> ran;
    for (int i = 0; i < 500; ++i) {
        TinyTimer& timer = *timers.emplace_back(std::make_unique<TinyTimer>());
        queue.Start(timer, random() % 1000, [&] { ran.push_back(timer.NextTime()); });
        if (i % 3 == 0) timers[random() % timers.size()]->Shift(random() % 50);
        if (i % 5 == 0) timers[random() % timers.size()]->Stop();
    }
    const size_t waiting = queue.Size();
    queue.RunDueTimers(2000);
    EXPECT_EQ(ran.size(), waiting);
    EXPECT_TRUE(std::is_sorted(ran.begin(), ran.end()));
}
