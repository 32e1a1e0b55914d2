// A lord who does otherwise than the hand says before each of the king's tasks, and then follows it again.
#pragma once
#include "app/models/guide/guidemgr.h"
#include "rules/tasks/taskmgr.h"
#include "support/playedlord.h"

struct Wayward : PlayedLord {
    virtual void GoAstray() = 0;  // before each task
    virtual void IsDone() {}  // one, and he is about to be paid
    virtual std::string Holdings() { return ""; }
    // That it may take for whoever has spent everything on something else.
    virtual int Nights(int64_t task) const {
        static const std::set<int64_t> works{
            50011, 50012, 50016, 50019, 50021,
            50022, 50026, 50031, 50209},  // dearer than what guards leave him
            ranks{50023, 50122, 50141},  // as is what soldiers take
            silver{50216, 50219},  // more than he wins with cities in an evening
            recruits{50051};       // their food went to those whom he lost
        return works.contains(task) || ranks.contains(task) || silver.contains(task) ||
               recruits.contains(task);
    }
    virtual int64_t NextPause() { return 12 * 3600; }  // for whom nothing is left to do
    virtual void IsStuck(int64_t task) {
        ADD_FAILURE() << task << " " << Tasks().GetTaskTmpl(task).Text("name") << ": " << last << "\n"
                      << Guides().Explain();
    }

    static bool IsPaid() { return OneRecord("task")->Int("completeTmplId") != 0; }
    // A large city may take several armies, and a gift another city's silver.
    bool Ends(int64_t task) {
        constexpr double patience = 15;
        const auto isDone = [task] { return Task() != task || IsPaid(); };
        bool isEnded = FollowHand(patience, isDone);
        for (slept = 0; !isEnded && slept < Nights(task); isEnded = FollowHand(patience, isDone)) {
            printf("%6.2f  %lld  sleeps\n%s%s", Minutes(), static_cast<long long>(task), Holdings().c_str(),
                   Guides().Explain().c_str());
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
            // Whoever is stuck is told, and goes on behind it.
            if (!Ends(task)) {
                IsStuck(task);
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

    int slept = 0;  // nights, over the latest task
};
