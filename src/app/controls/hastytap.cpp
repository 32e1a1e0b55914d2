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
#include "rules/economy/costmgr.h"

using namespace engine;

namespace {

// Seconds.
constexpr double glance = 0.22;    // least time to notice a new page or a shaking button, and tap on it
constexpr double wayAbout = 0.5;   // least time to find one's way on a new screen
constexpr double look = 0.3;       // least time to look at a random result before drawing again
constexpr double rest = 0.6;       // after this pause, the player has seen what is there now
constexpr double reading = 0.8;    // least time to read a question
constexpr double turns = 0.45;     // when two thumbs tap in turn, each is back sooner than this
constexpr double doubleTap = 0.2;  // longest time between its taps; a reply might come between them
constexpr double memory = 1;

struct Tap {
    Vec2 place;
    double time = 0, counted = time;  // `counted` is `time` plus the time that the player has waited since
    std::weak_ptr<Node> on;
    std::string_view wish;
    bool isRefused = false, bringsNewContent = false;

    bool WasAnswered() const { return counted > time; }
};
std::deque<Tap> taps;  // the last one first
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

// The node was visible for at least `glance` seconds before that tap, and this isn't the second tap of a
// double tap.
bool WasThere(const NodePtr& node, const Tap& tap, double time) {
    return node && node->ShownSince() + glance < tap.time &&
           (time - tap.time > doubleTap || !tap.WasAnswered());
}

bool IsNew(const Node* shown, double toSee) {
    const double came = shown ? shown->ShownSince() : seen;
    return came > seen && base::TheClock().Monotonic() - came < toSee;
}

void Tapped(Vec2 place, const NodePtr& node) {
    const double time = base::TheClock().Monotonic();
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
        now.isKnown |= tap.on.lock() == node && WasThere(node, tap, time);
    }
    now.isQuick = now.goesOn || time - turned < glance || IsNew(node.get(), glance) ||
                  IsNew(TheEngine().RunningScene(), wayAbout);
    taps.push_front({.place = place, .time = time, .on = node, .bringsNewContent = now.isUnseen});
}

void Ended(const Touch& touch) {
    Tapped(touch.position, touch.target.lock());
    if (touch.reach > Widget::slipDistance)
        taps.front().counted = -memory;  // ignored from now on: the player looks at what they drag
}

void Refuse(const NodePtr& node) {
    if (const auto button = std::dynamic_pointer_cast<Widget>(node)) ShakeRefused(*button);
    if (!now.goesOn && !now.isUnseen)
        return taps.pop_front();  // the finger came from elsewhere, so the player may tap again
    taps.front().on.reset();
    for (Tap& tap : taps) tap.isRefused = true;  // the player has seen the button shake
}

bool RefuseIf(bool isTooQuick) {
    if (TheEngine().FrameCount() != now.frame || !isTooQuick) return false;
    if (!std::exchange(now.isRefused, true)) Refuse(taps.front().on.lock());
    return true;
}

void RenewViewOf(const Tap& tap) {
    Node* view = tap.on.lock().get();
    while (view && view->Parent() && !dynamic_cast<ViewBase*>(view)) view = view->Parent();
    if (view) view->MarkAsNew();
}

// Notes changes of screens. Time during which touches are off doesn't count, because the player can't see the
// result yet.
void WatchScreens(double elapsed) {
    static const void* shown = nullptr;
    const auto& popups = OpenSecondaryViews();
    const void* top = popups.empty() ? static_cast<const void*>(TheEngine().RunningScene()) : popups.back();
    const double time = base::TheClock().Monotonic();
    if (std::exchange(shown, top) != top || scenestack.IsChanging()) turned = time;
    if (TheEngine().touches.IsEnabled()) return;
    for (Tap& tap : taps) tap.counted += elapsed;
    const auto heard = std::ranges::find_if(taps, [](const Tap& tap) { return !tap.on.expired(); });
    if (heard != taps.end() && heard->bringsNewContent) RenewViewOf(*heard);
}

}  // namespace

void InstallHastyTaps() {
    constexpr int beforeTheScene = -1;
    static const auto listener =
        TheEngine().touches.ListenFixed(beforeTheScene, MultiTouchListener{.ended = Ended});
    TheEngine().touches.onBlockedTouch = [](Vec2 place) {
        const auto button = WidgetAt(place);
        Tapped(place, button);
        now.goesOn = true;
        Refuse(button);
    };
    TheEngine().scheduler.Every(0, WatchScreens);
    OnGuidesTurn([] { turned = base::TheClock().Monotonic(); });  // a celebration has begun or ended
    CostMgr::isHasty = [] { return IsHastyTap(); };
}

bool IsHastyTap(std::string_view wish) {
    const auto isSame = [wish](const Tap& tap) {
        return tap.wish == wish && WasThere(taps.front().on.lock(), tap, taps.front().time);
    };
    const bool goesOn = !wish.empty() && std::ranges::any_of(taps, isSame);
    if (RefuseIf(now.isQuick && !now.isKnown && !goesOn)) return true;
    if (taps.empty()) return false;
    taps.front().bringsNewContent = false;  // the player has seen what they take
    if (!wish.empty()) taps.front().wish = wish;
    return false;
}
bool HasJustAppeared(const Node& popup) { return IsNew(&popup, look); }
bool IsHastyAnswer() { return RefuseIf(now.isQuick || now.isUnread || now.isUnseen); }
void ExpectNewContent() {
    if (taps.empty()) return;
    taps.front().bringsNewContent = true;
    RenewViewOf(taps.front());
}
void ForgetTaps() {
    taps.clear();
    now = {};
    turned = -glance;
    seen = base::TheClock().Monotonic();
}
