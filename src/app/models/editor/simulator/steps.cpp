#include "app/models/editor/simulator/steps.h"

#include "app/controls/listening.h"
#include "base/clock.h"

namespace {

constexpr double budget = 0.02;  // seconds of each frame

void GoOn(engine::Node& owner, const std::shared_ptr<Steps>& steps) {
    double end = base::TheClock().Processor() + budget;
    do {
        if (!steps->Step()) return;
    } while (base::TheClock().Processor() < end);
    CallLater(owner.Tied([&owner, steps] { GoOn(owner, steps); }));
}

}  // namespace

bool Steps::Step() {
    std::coroutine_handle<> next = paused_ ? paused_ : handle_;
    next.resume();
    paused_ = std::exchange(Pause::last, nullptr);
    if (!handle_.done()) return true;
    await_resume();
    return false;
}

std::weak_ptr<Steps> RunInFrames(engine::Node& owner, Steps steps) {
    auto running = std::make_shared<Steps>(std::move(steps));
    GoOn(owner, running);
    return running;
}
