#include "app/controls/hastytap.h"

#include "app/controls/popup.h"
#include "app/controls/pressaction.h"
#include "app/controls/scenestack.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/widgetat.h"
#include "rules/economy/costmgr.h"

using namespace engine;

namespace {

// Seconds.
constexpr double doubleTap = 0.15;  // its second one comes sooner behind an answer
constexpr double glance = 0.3;      // nobody sees a new page, or a button tremble, and taps on it sooner
constexpr double rest = 0.6;        // then whoever taps on at one place has seen what is there now
constexpr double memory = 1;

struct Tap {
    Vec2 place;
    double time = 0;
    std::weak_ptr<Node> on;
    bool isRefused = false;
};
std::deque<Tap> taps;  // the last one in front
double turned = -glance, answered = -doubleTap;
struct {
    uint64_t frame = 0;
    bool goesOn = false, isQuick = false, isKnown = false;
} now;

// Two fingers, or one that shifts, may tap on a wide button that has come beneath both.
bool IsNear(Vec2 place, const Tap& tap, const Node* node) {
    constexpr float near = 60, edge = 10;  // it may tremble
    if (place.Distance(tap.place) < near) return true;
    if (!node) return false;
    const auto [width, height] = node->GetSize();
    return Rect{-edge, -edge, width + 2 * edge, height + 2 * edge}.Contains(node->ToLocal(tap.place));
}

void Tapped(Vec2 place, const NodePtr& node) {
    const double time = base::TheClock().Monotonic();
    std::erase_if(taps, [time](const Tap& tap) { return time - tap.time > memory; });
    now = {TheEngine().FrameCount()};
    for (const Tap& tap : taps) {
        if (!IsNear(place, tap, node.get())) continue;
        now.goesOn |= time - tap.time < (tap.isRefused ? glance : rest);
        now.isKnown |= node && tap.on.lock() == node && time - answered > doubleTap;
    }
    now.isQuick = now.goesOn || time - turned < glance;
    taps.push_front({place, time, node});
}

void Refuse(const NodePtr& node) {
    if (const auto button = std::dynamic_pointer_cast<Widget>(node)) ShakeRefused(*button);
    if (!now.goesOn) return taps.pop_front();  // he has come from elsewhere, and may tap again
    taps.front().on.reset();
    for (Tap& tap : taps) tap.isRefused = true;  // he has seen that
}

bool IsRefused(bool isTooQuick) {
    if (TheEngine().FrameCount() != now.frame || !isTooQuick || taps.empty()) return false;
    Refuse(taps.front().on.lock());
    return true;
}

// What he waits for, or turns to, doesn't show yet.
void Look(double elapsed) {
    static const void* shown = nullptr;
    const auto& popups = OpenSecondaryViews();
    const void* top = popups.empty() ? static_cast<const void*>(TheEngine().RunningScene()) : popups.back();
    const double time = base::TheClock().Monotonic();
    if (std::exchange(shown, top) != top || scenestack.IsChanging()) turned = time;
    if (TheEngine().touches.IsEnabled()) return;
    answered = time;
    for (Tap& tap : taps) tap.time += elapsed;
}

}  // namespace

void InstallHastyTaps() {
    constexpr int beforeTheScene = -1;
    static const auto listener = TheEngine().touches.ListenFixed(
        beforeTheScene,
        MultiTouchListener{.ended = [](const Touch& touch) { Tapped(touch.position, touch.target.lock()); }});
    TheEngine().touches.unheard = [](Vec2 place) {
        const auto button = WidgetAt(place);
        Tapped(place, button);
        now.goesOn = true;
        Refuse(button);
    };
    TheEngine().scheduler.Every(0, Look);
    CostMgr::isHasty = IsHastyTap;
}

bool IsHastyTap() { return IsRefused(now.isQuick && !now.isKnown); }
bool IsHastyAnswer() { return IsRefused(now.isQuick); }
void BringsUnseen() {
    if (taps.empty()) return;
    const NodePtr same = taps.front().on.lock();
    for (Tap& tap : taps)
        if (tap.on.lock() == same) tap.on.reset();
}
void ShowsPrice() { turned = base::TheClock().Monotonic(); }
void RestFinger() {
    taps.clear();
    turned = -glance;
}
