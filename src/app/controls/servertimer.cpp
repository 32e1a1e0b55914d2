#include "app/controls/servertimer.h"

#include "base/log.h"
#include "engine/engine.h"
#include "engine/node.h"
#include "rules/clock/synctimer.h"

namespace {

struct Timers {
    std::set<std::pair<double, int>> order;  // time, id
    std::map<int, std::pair<double, std::function<void()>>> waiting;
    int lastId = 0;
    double now = 0;
    engine::Scheduler::Id check = 0;
    bool hooked = false;

    void StopWhenEmpty() {
        if (waiting.empty()) engine::TheEngine().scheduler.Cancel(std::exchange(check, 0));
    }
    void Run(double elapsed) {
        now += elapsed;
        while (!order.empty() && order.begin()->first <= now) {
            int id = order.begin()->second;
            auto function = std::move(waiting[id].second);
            RemoveTimer(id);
            base::RunGuarded("server timer", function);
        }
    }
} timers;

}  // namespace

int AddTimer(double serverTime, Kept<void()> function) {
    int id = ++timers.lastId;
    timers.order.insert({serverTime, id});
    timers.waiting[id] = {serverTime, std::move(function)};
    if (!timers.check) {
        timers.now = SyncTimer.Now();
        timers.check =
            engine::TheEngine().scheduler.Every(engine::frameSeconds, [](double t) { timers.Run(t); });
    }
    engine::Node* scene = engine::TheEngine().RunningScene();
    if (!timers.hooked && scene) {
        timers.hooked = true;
        scene->OnCleanup([] {
            engine::TheEngine().scheduler.Cancel(timers.check);
            timers = {};
        });
    }
    return id;
}

void AdvanceTimers(double seconds) { timers.now += seconds; }

void RemoveTimer(int id) {
    auto found = timers.waiting.find(id);
    if (found == timers.waiting.end()) return;
    timers.order.erase({found->second.first, id});
    timers.waiting.erase(found);
    timers.StopWhenEmpty();
}
