#include "app/controls/hastytap.h"

#include "app/controls/popup.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "engine/node.h"
#include "rules/economy/costmgr.h"

using engine::TheEngine;

namespace {

constexpr double rest = 0.28;  // seconds: whoever taps on without looking is quicker
constexpr float near = 60;

double Now() { return base::TheClock().Monotonic(); }

struct {
    double time = -rest;  // since then the finger rests, and the screen
    uint64_t frame = 0;
    engine::Vec2 place;
    std::weak_ptr<engine::Node> wish;  // also while something lies over it
    bool isQuick = false, isHasty = false;
} taps;

// Two fingers, or one that shifts, may tap on a wide button that has come beneath both.
bool IsBeneathTheLast(const engine::Touch& touch) {
    if (touch.position.Distance(taps.place) < near) return true;
    const auto target = touch.target.lock();
    if (!target) return false;
    const auto [width, height] = target->GetSize();
    return base::Rect{0, 0, width, height}.Contains(target->ToLocal(taps.place));
}

void Ended(const engine::Touch& touch) {
    const auto target = touch.target.lock();
    taps.isQuick = Now() - taps.time < rest;
    const bool goesOn = taps.isQuick && IsBeneathTheLast(touch);
    if (!goesOn) taps.wish = target;
    taps.isHasty = goesOn && (!target || target != taps.wish.lock());
    taps.time = Now();
    taps.frame = TheEngine().FrameCount();
    taps.place = touch.position;
}

}  // namespace

void InstallHastyTaps() {
    constexpr int beforeTheScene = -1;
    static const auto listener =
        TheEngine().touches.ListenFixed(beforeTheScene, engine::MultiTouchListener{.ended = Ended});
    OnSecondaryView([](ViewBase&) { taps.time = Now(); });
    TheEngine().scheduler.Every(0, [](double) {  // an answer may take its time
        if (!TheEngine().touches.IsEnabled()) taps.time = Now();
    });
    CostMgr::isHasty = IsHastyTap;
}

bool IsHastyTap() { return TheEngine().FrameCount() == taps.frame && taps.isHasty; }
bool IsHastyAnswer() { return TheEngine().FrameCount() == taps.frame && taps.isQuick; }
void BringsUnseen() { taps.wish.reset(); }
void RestFinger() { taps.time = -rest; }
