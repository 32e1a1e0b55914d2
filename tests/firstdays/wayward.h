// A player who does something else than the hand shows before each of the king's tasks, and then follows the
// hand again.
#pragma once
#include "app/models/guide/guidemgr.h"
#include "rules/tasks/taskmgr.h"
#include "support/playedlord.h"

struct Wayward : PlayedLord {
    virtual void GoAstray() = 0;  // called before each task
    virtual void IsDone() {}  // called when a task is done, before its reward is taken
    virtual std::string Holdings() { return ""; }
    // Returns how many nights a task may take for players who have spent everything on something else.
    virtual int Nights(int64_t task) const {
        static const std::set<int64_t> works{
            50011, 50012, 50016, 50019, 50021,
            50022, 50026, 50031, 50209},  // more expensive than what the guards leave them
            ranks{50023, 50122, 50141},  // the soldiers' ranks cost too much, too
            silver{50216, 50219},  // more than an evening's cities bring
            recruits{50051};       // the food went to soldiers who are lost
        return works.contains(task) || ranks.contains(task) || silver.contains(task) ||
               recruits.contains(task);
    }
    virtual int64_t NextPause() { return 12 * 3600; }  // seconds, when nothing is left to do
    virtual void IsStuck(int64_t task) {
        ADD_FAILURE() << task << " " << Tasks().GetTaskTmpl(task).Text("name") << ": " << last << "\n"
                      << Guides().Explain();
    }

    static bool IsPaid() { return OneRecord("task")->Int("completeTmplId") != 0; }
    // A large city may take several armies, and a gift may need the silver of another city.
    bool Ends(int64_t task) {
        constexpr double patience = 15;
        const auto isDone = [task] { return Task() != task || IsPaid(); };
        bool isEnded = FollowHand(patience, isDone);
        for (slept = 0; !isEnded && slept < Nights(task); isEnded = FollowHand(patience, isDone)) {
            printf("%6.2f  %lld  the player sleeps\n%s%s", Minutes(), static_cast<long long>(task),
                   Holdings().c_str(), Guides().Explain().c_str());
            const int64_t pause = NextPause();
            ++slept;
            StayAway(pause);
        }
        return isEnded;
    }
    void LiveUntil(int64_t end, int64_t from = 10001) {
        constexpr double most = 30;  // minutes
        Begin();
        ASSERT_TRUE(FollowHand(600, [from] { return HasCome(from); })) << last;
        while (!HasCome(end)) {
            const int64_t task = Task();
            GoAstray();
            // A player who is stuck is reported and continues after the task.
            if (!Ends(task)) {
                IsStuck(task);
                dev::Row& row = server.FirstLord()->Must("task", {{"tmplId", task}});
                row.Set("value", -1);
                row.Set("completeTmplId", task);
                server.FirstLord()->Sync();
                Watch(1);
            }
            IsDone();
            ASSERT_TRUE(FollowHand(most, [task] { return Task() != task; }))
                << task << " is complete, but its reward isn't taken";
        }
    }

    int slept = 0;  // nights that the latest task has taken
};
