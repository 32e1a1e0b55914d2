#include "app/controls/hastytap.h"

#include "base/clock.h"
#include "engine/engine.h"
#include "rules/economy/costmgr.h"

namespace {

struct TapSeen {
    double time = -1;
    engine::Vec2 place;
} formerTap, latestTap;

}  // namespace

void InstallHastyTaps() {
    engine::MultiTouchListener taps;
    taps.ended = [](const engine::Touch& touch) {
        formerTap = std::exchange(latestTap, {base::TheClock().Monotonic(), touch.position});
    };
    constexpr int beforeAll = -2000;
    static const auto listener = engine::TheEngine().touches.ListenFixed(beforeAll, std::move(taps));
    CostMgr::isHasty = IsHastyTap;
}

bool IsHastyTap() {
    constexpr double quick = 0.5;
    constexpr float near = 60;
    const bool isBeingTold = base::TheClock().Monotonic() == latestTap.time;
    return isBeingTold && latestTap.time - formerTap.time < quick &&
           latestTap.place.Distance(formerTap.place) < near;
}
