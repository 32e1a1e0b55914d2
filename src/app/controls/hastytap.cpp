#include "app/controls/hastytap.h"

#include "app/controls/latetaps.h"
#include "app/controls/popup.h"
#include "app/controls/pressaction.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "rules/economy/costmgr.h"

using namespace engine;

namespace {

constexpr double rest = 0.28;  // seconds: whoever taps on without looking is quicker
constexpr float near = 60;

double Now() { return base::TheClock().Monotonic(); }

struct Wish {
    Vec2 place;
    std::weak_ptr<Node> target;  // also while something lies over it
    bool isHeard = true;
};

struct {
    double time = -rest;  // since then the fingers rest, and the screen
    uint64_t frame = 0;
    std::weak_ptr<Node> target;
    bool isQuick = false, isHasty = false;
    std::deque<Wish> wishes;  // of two fingers, the last in front
} taps;

// Two fingers, or one that shifts, may tap on a wide button that has come beneath both.
bool GoesOn(const Touch& touch, const Wish& wish) {
    if (touch.position.Distance(wish.place) < near) return true;
    const auto target = touch.target.lock();
    if (!target) return false;
    constexpr float edge = 10;  // it may shake
    const auto [width, height] = target->GetSize();
    return Rect{-edge, -edge, width + 2 * edge, height + 2 * edge}.Contains(target->ToLocal(wish.place));
}

// The nearest: of two fingers, its own.
auto FormerWish(const Touch& touch) {
    auto former = taps.wishes.end();
    for (auto wish = taps.wishes.begin(); wish != taps.wishes.end(); ++wish)
        if (GoesOn(touch, *wish) &&
            (former == taps.wishes.end() ||
             touch.position.Distance(wish->place) < touch.position.Distance(former->place)))
            former = wish;
    return former;
}

void Keep(const Wish& wish) {
    taps.wishes.push_front(wish);
    if (taps.wishes.size() > 2) taps.wishes.pop_back();
}

void Ended(const Touch& touch) {
    const auto target = touch.target.lock();
    taps.isQuick = Now() - taps.time < rest;
    if (!taps.isQuick) taps.wishes.clear();
    taps.isHasty = ToldLate() == LateTap::Changed;
    Wish wish{touch.position, target};
    if (const auto former = FormerWish(touch); former != taps.wishes.end()) {
        wish.target = former->target;
        const bool isSecond = ToldLate() != LateTap::No && former->isHeard;
        if (isSecond || !target || target != wish.target.lock()) taps.isHasty = true;
        // On a whole page two fingers want the same, but what comes then lies beneath one of them.
        if (touch.position.Distance(former->place) < near) taps.wishes.erase(former);
    }
    Keep(wish);
    taps.time = Now();
    taps.frame = TheEngine().FrameCount();
    taps.target = target;
}

bool IsRefused(bool isTooQuick) {
    if (TheEngine().FrameCount() != taps.frame || !isTooQuick) return false;
    if (const auto button = std::dynamic_pointer_cast<Widget>(taps.target.lock())) ShakeRefused(*button);
    return true;
}

}  // namespace

void InstallHastyTaps() {
    constexpr int beforeTheScene = -1;
    static const auto listener =
        TheEngine().touches.ListenFixed(beforeTheScene, MultiTouchListener{.ended = Ended});
    OnSecondaryView([](ViewBase&) { taps.time = Now(); });
    TheEngine().scheduler.Every(0, [](double) {
        if (!TheEngine().touches.IsEnabled()) taps.time = Now();  // an answer may take its time
    });
    CostMgr::isHasty = IsHastyTap;
}

bool IsHastyTap() { return IsRefused(taps.isHasty); }
bool IsHastyAnswer() { return IsRefused(taps.isQuick); }
void WishUnheard(const Touch& touch) {
    if (FormerWish(touch) == taps.wishes.end()) Keep({touch.position, touch.target, false});
}
void BringsUnseen() {
    if (!taps.wishes.empty()) taps.wishes.front().target.reset();
}
void RestFinger() { taps.time = -rest; }
