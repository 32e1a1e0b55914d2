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
constexpr double glance = 0.22;    // nobody sees a new page, or a button tremble, and taps on it sooner
constexpr double wayAbout = 0.5;   // nor finds his way about a new screen
constexpr double look = 0.3;       // at what he has drawn by lot, before he draws again
constexpr double rest = 0.6;       // then whoever taps on at one place has seen what is there now
constexpr double reading = 0.8;    // the same for a question
constexpr double turns = 0.45;     // two thumbs are back at their places sooner; one finger aims anew
constexpr double doubleTap = 0.2;  // its second one comes sooner, and may come behind the answer to the first
constexpr double memory = 1;

struct Tap {
    Vec2 place;
    double time = 0, counted = time;  // without what he has waited since
    std::weak_ptr<Node> on;
    std::string_view wish;
    bool isRefused = false, bringsUnseen = false;

    bool WasAnswered() const { return counted > time; }
};
std::deque<Tap> taps;  // the last one in front
double turned = -glance, seen = -glance;  // what came before has been seen
struct {
    uint64_t frame = 0;
    bool goesOn = false, isQuick = false, isKnown = false, isUnread = false, isUnseen = false,
         isRefused = false;
} now;

// Two fingers, or one that shifts, may tap on a wide button that has come beneath both.
bool IsNear(Vec2 place, const Tap& tap, const Node* node) {
    constexpr float near = 60, edge = 10;  // it may tremble
    if (place.Distance(tap.place) < near) return true;
    if (!node) return false;
    const auto [width, height] = node->GetSize();
    return Rect{-edge, -edge, width + 2 * edge, height + 2 * edge}.Contains(node->ToLocal(tap.place));
}

// It had come a glance before that tap, by itself or with its page, and this is no double tap.
bool WasThere(const NodePtr& node, const Tap& tap, double time) {
    return node && node->CameAt() + glance < tap.time && (time - tap.time > doubleTap || !tap.WasAnswered());
}

bool IsNew(const Node* shown, double toSee) {
    const double came = shown ? shown->CameAt() : seen;
    return came > seen && base::TheClock().Monotonic() - came < toSee;
}

void Tapped(Vec2 place, const NodePtr& node) {
    const double time = base::TheClock().Monotonic();
    std::erase_if(taps, [time](const Tap& tap) { return time - tap.counted > memory; });
    now = {TheEngine().FrameCount()};
    for (const Tap& tap : taps) {
        if (!IsNear(place, tap, node.get())) continue;
        const bool isLast = &tap == &taps.front();
        const bool isSame = isLast ? time - tap.counted < rest : time - tap.time < turns;  // finger
        now.goesOn |= isSame && !(tap.isRefused && time - tap.counted > (tap.bringsUnseen ? look : glance));
        now.isUnseen |= (isLast || isSame) && tap.bringsUnseen;
        now.isUnread |= isSame && time - turned < reading;
        now.isKnown |= tap.on.lock() == node && WasThere(node, tap, time);
    }
    now.isQuick = now.goesOn || time - turned < glance || IsNew(node.get(), glance) ||
                  IsNew(TheEngine().RunningScene(), wayAbout);
    taps.push_front({.place = place, .time = time, .on = node, .bringsUnseen = now.isUnseen});
}

void Ended(const Touch& touch) {
    Tapped(touch.position, touch.target.lock());
    if (touch.reach > Widget::slipDistance)
        taps.front().counted = -memory;  // forgotten: he looks at what he drags
}

void Refuse(const NodePtr& node) {
    if (const auto button = std::dynamic_pointer_cast<Widget>(node)) ShakeRefused(*button);
    if (!now.goesOn && !now.isUnseen)
        return taps.pop_front();  // he has come from elsewhere, and may tap again
    taps.front().on.reset();
    for (Tap& tap : taps) tap.isRefused = true;  // he has seen that
}

bool IsRefused(bool isTooQuick) {
    if (TheEngine().FrameCount() != now.frame || !isTooQuick) return false;
    if (!std::exchange(now.isRefused, true)) Refuse(taps.front().on.lock());
    return true;
}

void RenewViewOf(const Tap& tap) {
    Node* view = tap.on.lock().get();
    while (view && view->Parent() && !dynamic_cast<ViewBase*>(view)) view = view->Parent();
    if (view) view->ComeAnew();
}

// What he waits for, or turns to, doesn't show yet.
void Look(double elapsed) {
    static const void* shown = nullptr;
    const auto& popups = OpenSecondaryViews();
    const void* top = popups.empty() ? static_cast<const void*>(TheEngine().RunningScene()) : popups.back();
    const double time = base::TheClock().Monotonic();
    if (std::exchange(shown, top) != top || scenestack.IsChanging()) turned = time;
    if (TheEngine().touches.IsEnabled()) return;
    for (Tap& tap : taps) tap.counted += elapsed;
    const auto heard = std::ranges::find_if(taps, [](const Tap& tap) { return !tap.on.expired(); });
    if (heard != taps.end() && heard->bringsUnseen) RenewViewOf(*heard);
}

}  // namespace

void InstallHastyTaps() {
    constexpr int beforeTheScene = -1;
    static const auto listener =
        TheEngine().touches.ListenFixed(beforeTheScene, MultiTouchListener{.ended = Ended});
    TheEngine().touches.unheard = [](Vec2 place) {
        const auto button = WidgetAt(place);
        Tapped(place, button);
        now.goesOn = true;
        Refuse(button);
    };
    TheEngine().scheduler.Every(0, Look);
    OnGuidesTurn(
        [] { turned = base::TheClock().Monotonic(); });  // a feast over all that was there, or its end
    CostMgr::isHasty = [] { return IsHastyTap(); };
}

bool IsHastyTap(std::string_view wish) {
    const auto isSame = [wish](const Tap& tap) {
        return tap.wish == wish && WasThere(taps.front().on.lock(), tap, taps.front().time);
    };
    const bool goesOn = !wish.empty() && std::ranges::any_of(taps, isSame);
    if (IsRefused(now.isQuick && !now.isKnown && !goesOn)) return true;
    if (taps.empty()) return false;
    taps.front().bringsUnseen = false;  // he has seen what he takes
    if (!wish.empty()) taps.front().wish = wish;
    return false;
}
bool HasJustCome(const Node& popup) { return IsNew(&popup, look); }
bool IsHastyAnswer() { return IsRefused(now.isQuick || now.isUnread || now.isUnseen); }
void BringsUnseen() {
    if (taps.empty()) return;
    taps.front().bringsUnseen = true;
    RenewViewOf(taps.front());
}
void RestFinger() {
    taps.clear();
    now = {};
    turned = -glance;
    seen = base::TheClock().Monotonic();
}
