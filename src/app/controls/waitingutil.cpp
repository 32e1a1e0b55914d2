#include "app/controls/waitingutil.h"

#include "app/controls/messagedelegate.h"
#include "app/controls/reports.h"
#include "app/controls/touchlock.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/skeleton.h"

using engine::TheEngine;

namespace {

constexpr double silentSeconds = 3, reportSeconds = 10;

struct {
    std::set<std::string> tags;
    int times = 0;
    double elapsed = 0, untilReport = 0;
    std::weak_ptr<engine::Node> wheel;
} waiting;

void Frame(double elapsed) {
    if (waiting.tags.empty()) return;
    waiting.elapsed += elapsed;
    engine::Node* scene = TheEngine().RunningScene();
    if (waiting.elapsed <= silentSeconds || !scene) return;
    auto wheel = waiting.wheel.lock();
    if (!wheel || wheel->Parent() != scene) {
        if (wheel) wheel->RemoveFromParent();  // its scene is covered now
        auto skeleton = engine::New<engine::Skeleton>("skeleton/ui/loading/skeleton.json");
        skeleton->Play("animation", true);
        engine::Size screen = TheEngine().VisibleSize();
        skeleton->SetPosition(screen.width / 2, screen.height / 2);
        scene->AddChild(skeleton, 999);
        waiting.wheel = skeleton;
        waiting.untilReport = 0;
    }
    waiting.untilReport -= elapsed;
    if (waiting.untilReport > 0) return;
    waiting.untilReport = reportSeconds;
    if (std::string what = MsgDelegate.GetWaitingDesc(); !what.empty()) ReportBug(what);
}

}  // namespace

bool IsWaiting() { return !waiting.tags.empty(); }
int WaitCount() { return waiting.times; }

void StartWait(const std::string& tag) {
    if (tag == "default") ++waiting.times;
    bool first = waiting.tags.empty();
    waiting.tags.insert(tag);
    if (!first) return;
    waiting.elapsed = 0;
    LockTouch("WaitingUtil", true, LockScope::Everywhere);
}

void StopWait(const std::string& tag) {
    if (!waiting.tags.erase(tag) || !waiting.tags.empty()) return;
    if (auto wheel = waiting.wheel.lock()) wheel->RemoveFromParent();
    LockTouch("WaitingUtil", false);
}

void InstallWaiting() {
    TheEngine().scheduler.Every(0, Frame);
    MsgDelegate.startWaiting = [] { StartWait(); };
    MsgDelegate.stopWaiting = [] { StopWait(); };
}
