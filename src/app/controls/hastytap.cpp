#include "app/controls/hastytap.h"

#include "app/controls/popup.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "engine/node.h"
#include "rules/economy/costmgr.h"

using engine::TheEngine;

namespace {

constexpr double rest = 0.4;  // seconds
constexpr float near = 60;

double Now() { return base::TheClock().Monotonic(); }

struct {
    double time = -rest;  // since then the finger rests, and the screen
    uint64_t frame = 0;
    engine::Vec2 place;
    std::weak_ptr<engine::Node> wish;  // none any more once something else was hit
    bool isHasty = false;
} taps;

void Ended(const engine::Touch& touch) {
    const bool goesOn = Now() - taps.time < rest && touch.position.Distance(taps.place) < near;
    if (!goesOn)
        taps.wish = touch.target;
    else if (touch.target.lock() != taps.wish.lock())
        taps.wish.reset();
    taps.isHasty = goesOn && taps.wish.expired();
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
void BringsUnseen() { taps.wish.reset(); }
void RestFinger() { taps.time = -rest; }
