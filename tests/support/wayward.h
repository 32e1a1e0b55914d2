// A player who does something else than the hand shows before each of the king's tasks, and then follows the
// hand again.
#pragma once
#include "app/models/guide/guidemgr.h"
#include "config/tasks.h"
#include "record/guide.h"
#include "rules/tasks/taskmgr.h"
#include "support/guidedplayer.h"

struct DistractedPlayer : GuidedPlayer {
    virtual void DeviateFromGuide() = 0;  // called before each task
    virtual void OnTaskDone() {}  // called when a task is done, before its reward is taken
    virtual std::string Holdings() { return ""; }
    // Returns how many nights a task may take for players who have spent everything on something else.
    virtual int Nights(int64_t task) const {
        static const std::set<int64_t> works{
            50011, 50012, 50016, 50019, 50021,
            50022, 50026, 50031, 50209},  // tasks that cost more than beaten guards bring
            ranks{50023, 50122, 50141},  // tasks about soldiers' ranks, which also cost more
            silver{50216, 50219},  // need more silver than the cities of an evening bring
            recruits{50051};       // need the food that was spent on lost soldiers
        return works.contains(task) || ranks.contains(task) || silver.contains(task) ||
               recruits.contains(task);
    }
    virtual int64_t NextPause() { return 12 * 3600; }  // seconds of absence when nothing is left to do
    virtual void OnStuck(int64_t task) {
        ADD_FAILURE() << task << " " << Tasks().GetTaskTmpl(task).name() << ": " << last << "\n"
                      << Guides().Explain();
    }

    static bool IsPaid() { return OneRecord<record::task>()->completeTmplId() != 0; }
    // Follows the guides until the task is done, and returns whether it is. If that takes too long or
    // nothing new happens, the player stays away for a while, at most Nights(task) times.
    bool CompletesTask(int64_t task) {
        // Minutes that a task may take. A large city may need several armies, and a gift may need the silver
        // of another city.
        constexpr double patience = 15;
        const auto isDone = [task] { return CurrentTask() != task || IsPaid(); };
        bool isEnded = FollowGuides(patience, isDone);
        for (slept = 0; !isEnded && slept < Nights(task); isEnded = FollowGuides(patience, isDone)) {
            printf("%6.2f  %lld  the player sleeps\n%s%s", MinutesPlayed(), static_cast<long long>(task),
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
        ASSERT_TRUE(FollowGuides(600, [from] { return HasReachedTask(from); })) << last;
        while (!HasReachedTask(end)) {
            const int64_t task = CurrentTask();
            DeviateFromGuide();
            // A player who is stuck is reported and continues after the task.
            if (!CompletesTask(task)) {
                OnStuck(task);
                auto& row = server.FirstLord()->FindOrThrow<record::task>({.tmplId = task});
                row.Set({.value = -1, .completeTmplId = task});
                server.FirstLord()->SendChanges();
                RunFor(1);
            }
            OnTaskDone();
            ASSERT_TRUE(FollowGuides(most, [task] { return CurrentTask() != task; }))
                << task << " is complete, but its reward isn't taken";
        }
    }

    int slept = 0;  // nights that the latest task has taken
};
