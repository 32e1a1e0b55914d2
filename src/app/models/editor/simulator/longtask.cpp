#include "app/models/editor/simulator/longtask.h"

#include <vector>

#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "base/clock.h"

namespace {

constexpr double budget = 0.02;  // seconds per frame
std::vector<std::weak_ptr<LongTask>> runs;

void ContinueRun(const std::shared_ptr<LongTask>& steps);
void ContinueNextFrame(const std::shared_ptr<LongTask>& steps) {
    CallLater([steps] { FindSceneView("editor.MainScene") ? ContinueRun(steps) : ContinueNextFrame(steps); });
}

void ContinueRun(const std::shared_ptr<LongTask>& steps) {
    const double end = base::TheClock().ProcessorTime() + budget;
    do {
        if (steps->isStopped) return;
        if (!steps->Step()) return;
    } while (base::TheClock().ProcessorTime() < end);
    ContinueNextFrame(steps);
}

}  // namespace

bool LongTask::Step() {
    std::coroutine_handle<> next = paused_ ? paused_ : handle_;
    next.resume();
    paused_ = std::exchange(Pause::last, nullptr);
    if (!handle_.done()) return true;
    await_resume();
    return false;
}

std::weak_ptr<LongTask> RunInFrames(LongTask steps) {
    auto running = std::make_shared<LongTask>(std::move(steps));
    std::erase_if(runs, [](const auto& run) { return run.expired(); });
    runs.push_back(running);
    ContinueRun(running);
    return running;
}

bool StopRuns() {
    bool isAny = false;
    for (const auto& run : std::exchange(runs, {}))
        if (const auto steps = run.lock()) isAny = steps->isStopped = true;
    return isAny;
}
