#include "engine/applifecycle.h"

#include <cstdio>
#include <cstdlib>

#include "base/clock.h"
#include "base/log.h"
#include "engine/audio.h"
#include "engine/device.h"
#include "engine/engine.h"

namespace engine {

AppLifecycle& TheAppLifecycle() {
    static auto* lifecycle = new AppLifecycle;
    return *lifecycle;
}

template <class... T>
std::shared_ptr<void> AppLifecycle::Handlers<T...>::Add(std::function<void(T...)> handler) {
    auto kept = std::make_shared<std::function<void(T...)>>(std::move(handler));
    all.push_back(kept);
    return kept;
}

template <class... T>
void AppLifecycle::Handlers<T...>::Call(T... values) {
    std::erase_if(all, [](const auto& handler) { return handler.expired(); });
    for (const auto& handler : std::vector(all))
        if (auto kept = handler.lock()) base::RunGuarded("presence", [&] { (*kept)(values...); });
}

std::shared_ptr<void> AppLifecycle::OnLeave(std::function<void()> handler) {
    return leaving_.Add(std::move(handler));
}
std::shared_ptr<void> AppLifecycle::OnReturn(std::function<void(double)> handler) {
    return returning_.Add(std::move(handler));
}

void AppLifecycle::Leave() {
    if (std::exchange(isAway_, true)) return;
    printInfo("the player leaves");
    left_ = base::TheClock().DeviceTime();  // the other clocks stop while a phone sleeps
    TheEngine().touches.CancelAll();
    TheAudio().Pause();
    leaving_.Call();
}

void AppLifecycle::Return() {
    if (!std::exchange(isAway_, false)) return;
    const double seconds = std::max(0.0, base::TheClock().DeviceTime() - left_);
    printInfo("the player is back after %.0f s", seconds);
    TheAudio().Resume();
    returning_.Call(seconds);
}

// On a phone, this function ends the process, because the process would continue after `main`. The
// system would then show the last frame forever, or call `main` again with everything that the
// first run has left in memory.
void AppLifecycle::End(int result) {
    Leave();
    if (!TheDevice().IsPhone()) return;
    std::fflush(nullptr);
    std::_Exit(result);
}

}  // namespace engine
