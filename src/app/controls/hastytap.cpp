#include "app/controls/hastytap.h"

#include "app/controls/popup.h"
#include "app/controls/pressaction.h"
#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/widgetat.h"
#include "packages/mvc/viewbase.h"

using namespace engine;

namespace {

// Seconds.
constexpr double glance = 0.22;    // least time to notice a new page or a shaking button, and tap on it
constexpr double wayAbout = 0.5;   // least time to find one's way on a new screen
constexpr double look = 0.3;       // least time to look at a random result before drawing again
constexpr double rest = 0.6;       // after this pause, the player has seen what is there now
constexpr double reading = 0.8;    // least time to read a question
constexpr double turns = 0.45;     // when two thumbs tap in turn, each is back sooner than this
constexpr double doubleTap = 0.2;  // longest time between the two taps of a double tap
constexpr double memory = 1;

struct Tap {
    Vec2 place;
    double time = 0, counted = time;  // `counted`: `time`, plus how long touches have been off since
    std::weak_ptr<Node> on;
    std::string_view action;
    bool isRefused = false, bringsNewContent = false;

    bool WasAnswered() const { return counted > time; }
};
std::deque<Tap> taps;  // the latest first
// `turned`: time of the last change of screens. `seen`: the player knows everything that appeared before this
// time.
double turned = -glance, seen = -glance;
struct {
    uint64_t frame = 0;
    bool goesOn = false, isQuick = false, isKnown = false, isUnread = false, isUnseen = false,
         isRefused = false;
} now;

// Whether a place is near an earlier tap. Two taps on the same wide button count as near, because the button
// may have appeared under two fingers, or under a finger that shifts.
bool IsNear(Vec2 place, const Tap& tap, const Node* node) {
    constexpr float near = 60, edge = 10;  // `edge`: the button may be shaking
    if (place.Distance(tap.place) < near) return true;
    if (!node) return false;
    const auto [width, height] = node->GetSize();
    return Rect{-edge, -edge, width + 2 * edge, height + 2 * edge}.Contains(node->ToLocal(tap.place));
}

// Whether the node was visible for at least `glance` seconds before that tap. Returns false for the second
// tap of a double tap if the server has replied between the taps: the player hasn't seen the result.
bool WasVisibleBeforeTap(const NodePtr& node, const Tap& tap, double time) {
    return node && node->ShownSince() + glance < tap.time &&
           (time - tap.time > doubleTap || !tap.WasAnswered());
}

bool AppearedWithin(const Node* shown, double toSee) {
    const double came = shown ? shown->ShownSince() : seen;
    return came > seen && base::TheClock().MonotonicTime() - came < toSee;
}

void RecordTap(Vec2 place, const NodePtr& node) {
    const double time = base::TheClock().MonotonicTime();
    std::erase_if(taps, [time](const Tap& tap) { return time - tap.counted > memory; });
    now = {TheEngine().FrameCount()};
    for (const Tap& tap : taps) {
        if (!IsNear(place, tap, node.get())) continue;
        const bool isLast = &tap == &taps.front();
        // Whether the same finger has tapped here before without aiming again. A finger that has tapped
        // elsewhere since needs at least `turns` to come back and aim.
        const bool isSame = isLast ? time - tap.counted < rest : time - tap.time < turns;
        now.goesOn |=
            isSame && !(tap.isRefused && time - tap.counted > (tap.bringsNewContent ? look : glance));
        now.isUnseen |= (isLast || isSame) && tap.bringsNewContent;
        now.isUnread |= isSame && time - turned < reading;
        now.isKnown |= tap.on.lock() == node && WasVisibleBeforeTap(node, tap, time);
    }
    now.isQuick = now.goesOn || time - turned < glance || AppearedWithin(node.get(), glance) ||
                  AppearedWithin(TheEngine().RunningScene(), wayAbout);
    taps.push_front({.place = place, .time = time, .on = node, .bringsNewContent = now.isUnseen});
}

void RecordTouchEnd(const Touch& touch) {
    RecordTap(touch.position, touch.target.lock());
    if (touch.reach > Widget::slipDistance)
        taps.front().counted = -memory;  // a drag doesn't count as a tap: the player looks at what they drag
}

void RefuseTap(const NodePtr& node) {
    if (const auto button = std::dynamic_pointer_cast<Widget>(node)) ShakeButton(*button);
    if (!now.goesOn && !now.isUnseen)
        return taps.pop_front();  // the finger came from elsewhere: its tap doesn't make the next one hasty
    taps.front().on.reset();
    for (Tap& tap : taps) tap.isRefused = true;  // the player has seen the button shake
}

bool RefuseTapIf(bool isTooQuick) {
    if (TheEngine().FrameCount() != now.frame || !isTooQuick) return false;
    if (!std::exchange(now.isRefused, true)) RefuseTap(taps.front().on.lock());
    return true;
}

void MarkViewAsNew(const Tap& tap) {
    Node* view = tap.on.lock().get();
    while (view && view->Parent() && !dynamic_cast<ViewBase*>(view)) view = view->Parent();
    if (view) view->MarkAsJustShown();
}

// Notes changes of screens. Time during which touches are off doesn't count, because the player can't see the
// result yet.
void WatchScreens(double elapsed) {
    static const void* shown = nullptr;
    const auto& popups = ShownSecondaryViews();
    const void* top = popups.empty() ? static_cast<const void*>(TheEngine().RunningScene()) : popups.back();
    const double time = base::TheClock().MonotonicTime();
    if (std::exchange(shown, top) != top || scenestack.IsChanging()) turned = time;
    if (TheEngine().touches.IsEnabled()) return;
    for (Tap& tap : taps) tap.counted += elapsed;
    const auto heard = std::ranges::find_if(taps, [](const Tap& tap) { return !tap.on.expired(); });
    if (heard != taps.end() && heard->bringsNewContent) MarkViewAsNew(*heard);
}

}  // namespace

void InstallHastyTaps() {
    constexpr int beforeTheScene = -1;
    static const auto listener =
        TheEngine().touches.ListenWithPriority(beforeTheScene, MultiTouchListener{.ended = RecordTouchEnd});
    TheEngine().touches.onBlockedTouch = [](Vec2 place) {
        const auto button = WidgetAt(place);
        RecordTap(place, button);
        now.goesOn = true;
        RefuseTap(button);
    };
    TheEngine().scheduler.Every(0, WatchScreens);
    OnScreenOwnerChange(
        [] { turned = base::TheClock().MonotonicTime(); });  // a celebration has begun or ended
}

bool IsHastyTap(std::string_view action) {
    const auto isSame = [action](const Tap& tap) {
        return tap.action == action && WasVisibleBeforeTap(taps.front().on.lock(), tap, taps.front().time);
    };
    const bool goesOn = !action.empty() && std::ranges::any_of(taps, isSame);
    if (RefuseTapIf(now.isQuick && !now.isKnown && !goesOn)) return true;
    if (taps.empty()) return false;
    taps.front().bringsNewContent = false;  // this tap takes something that the player has seen
    if (!action.empty()) taps.front().action = action;
    return false;
}
bool HasJustAppeared(const Node& popup) { return AppearedWithin(&popup, look); }
bool IsHastyAnswer() { return RefuseTapIf(now.isQuick || now.isUnread || now.isUnseen); }
void RefuseHastyNextTap() {
    if (taps.empty()) return;
    taps.front().bringsNewContent = true;
    MarkViewAsNew(taps.front());
}
void ForgetTaps() {
    taps.clear();
    now = {};
    turned = -glance;
    seen = base::TheClock().MonotonicTime();
}
