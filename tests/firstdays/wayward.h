// A lord who does otherwise than the hand says before each of the king's tasks, and then follows it again.
#pragma once
#include "app/models/guide/guidemgr.h"
#include "rules/tasks/taskmgr.h"
#include "support/playedlord.h"

struct Wayward : PlayedLord {
    virtual void GoAstray() = 0;  // before each task
    virtual void IsDone() {}  // one, and he is about to be paid

    static bool IsPaid() { return OneRecord("task")->Int("completeTmplId") != 0; }
    // Ten minutes for a task, or some more in the morning: a large city may take several armies.
    bool Ends(int64_t task) {
        constexpr double patience = 10, morning = 15;
        constexpr int64_t night = 12 * 3600;
        const auto isDone = [task] { return Task() != task || IsPaid(); };
        if (FollowHand(patience, isDone)) return true;
        printf("%6.2f  %lld  sleeps\n", Minutes(), static_cast<long long>(task));
        StayAway(night);
        return FollowHand(morning, isDone);
    }
    void LiveUntil(int64_t end, int64_t from = 10001) {
        constexpr double most = 30;  // minutes
        Begin();
        ASSERT_TRUE(FollowHand(600, [from] { return HasCome(from); })) << last;
        while (!HasCome(end)) {
            const int64_t task = Task();
            GoAstray();
            // Whoever is stuck is told, and goes on behind it.
            if (!Ends(task)) {
                ADD_FAILURE() << task << " " << Tasks().GetTaskTmpl(task).Text("name") << ": " << last << "\n"
                              << Guides().Explain();
                dev::Row& row = server.FirstLord()->Must("task", {{"tmplId", task}});
                row.Set("value", -1);
                row.Set("completeTmplId", task);
                server.FirstLord()->Sync();
                Watch(1);
            }
            IsDone();
            ASSERT_TRUE(FollowHand(most, [task] { return Task() != task; })) << task << " isn't paid";
        }
    }
};
