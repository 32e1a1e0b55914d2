#include "app/controls/hastytap.h"

#include "app/controls/popup.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "engine/text.h"
#include "engine/unheard.h"
#include "engine/widget.h"
#include "rules/economy/costmgr.h"

using namespace engine;

namespace {

constexpr double rest = 0.28;  // seconds: whoever taps on without looking is quicker
constexpr float near = 60;

double Now() { return base::TheClock().Monotonic(); }

struct Wish {
    Vec2 place;
    std::weak_ptr<Node> target;  // also while something lies over it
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
    const auto [width, height] = target->GetSize();
    return Rect{0, 0, width, height}.Contains(target->ToLocal(wish.place));
}

// ---- a refused tap

struct Shaken {
    std::weak_ptr<Widget> button;
    float upright = 0;
    double since = 0;
};
std::vector<Shaken> shaken;

bool ShakeOn(const Shaken& one) {
    constexpr double length = 0.25;
    constexpr float way = 5;  // of its edges, however wide it is
    const auto button = one.button.lock();
    if (!button) return false;
    const double passed = (Now() - one.since) / length;
    const float tilt = way / std::max(1.f, button->GetSize().width / 2) * 57.3f;
    button->SetRotation(one.upright + (passed < 1 ? tilt * static_cast<float>(std::sin(passed * 12.57)) : 0));
    return passed < 1;
}

// He sees that it was felt, and taps again.
void Refuse(const NodePtr& target) {
    constexpr float widest = 500;  // no list, no whole page
    const auto button = std::dynamic_pointer_cast<Widget>(target);
    const auto isShaking = [&button](const Shaken& one) { return one.button.lock() == button; };
    if (button && button->GetSize().width < widest && std::ranges::none_of(shaken, isShaking))
        shaken.push_back({button, button->Rotation(), Now()});
}

// ---- taps while the player waits for the server

struct LateTap {
    int finger = 0;
    Vec2 place;
    double time = 0;
    std::weak_ptr<Widget> target;
    std::string words;  // that he read
    bool hasEnded = false;
};
std::deque<LateTap> late;
int framesSince = 0;  // the wait
enum class Repeats { No, Same, Changed } repeats = Repeats::No;

void ReadWords(const Node& node, std::string& words) {
    if (!node.IsVisible()) return;
    if (const auto* text = dynamic_cast<const Text*>(&node)) words += text->GetText() + "\n";
    for (const NodePtr& child : node.Children()) ReadWords(*child, words);
}

std::string WordsBeside(const Widget& button) {
    std::string words;
    ReadWords(*button.Parent(), words);
    return words;
}

void BeganUnheard(const Touch& touch) {
    const auto target = WidgetAt(touch.start);
    if (!target) return;
    std::erase_if(late, [&touch](const LateTap& tap) { return tap.finger == touch.id && !tap.hasEnded; });
    if (!late.empty() && late.back().target.lock() == target) late.pop_back();  // he is impatient
    late.push_back({touch.id, touch.start, Now(), target, WordsBeside(*target)});
}

void EndedUnheard(const Touch& touch) {
    constexpr float slip = 20;
    const auto tap = std::ranges::find_if(
        late, [&touch](const LateTap& each) { return each.finger == touch.id && !each.hasEnded; });
    if (tap == late.end()) return;
    tap->hasEnded = true;
    if (touch.position.Distance(tap->place) > slip) late.erase(tap);
}

// The first of them counts now, if the same still lies there.
void RepeatOne() {
    constexpr double longest = 1;
    constexpr int itsFinger = 99;
    const auto isTooLate = [](const LateTap& tap) { return Now() - tap.time > longest; };
    std::erase_if(late, [&](const LateTap& tap) { return !tap.hasEnded && isTooLate(tap); });
    const auto first = std::ranges::find_if(late, &LateTap::hasEnded);
    if (first == late.end()) return;
    const LateTap tap = std::move(*first);
    late.erase(first);
    const auto target = tap.target.lock();
    if (!target || target != WidgetAt(tap.place)) return;
    if (isTooLate(tap)) return Refuse(target);
    repeats = tap.words == WordsBeside(*target) ? Repeats::Same : Repeats::Changed;
    TheEngine().touches.Began(itsFinger, tap.place);
    TheEngine().touches.Ended(itsFinger, tap.place);
    repeats = Repeats::No;
}

void Ended(const Touch& touch) {
    const auto target = touch.target.lock();
    taps.isQuick = Now() - taps.time < rest;
    if (!taps.isQuick) taps.wishes.clear();
    const auto former =
        std::ranges::find_if(taps.wishes, [&touch](const Wish& wish) { return GoesOn(touch, wish); });
    taps.isHasty = repeats == Repeats::Changed;
    Wish wish{touch.position, target};
    if (former != taps.wishes.end()) {
        wish.target = former->target;
        taps.wishes.erase(former);
        if (repeats != Repeats::No || !target || target != wish.target.lock()) taps.isHasty = true;
    }
    taps.wishes.push_front(wish);
    if (taps.wishes.size() > 2) taps.wishes.pop_back();
    taps.time = Now();
    taps.frame = TheEngine().FrameCount();
    taps.target = target;
}

void TapsFrame(double) {
    std::erase_if(shaken, [](const Shaken& one) { return !ShakeOn(one); });
    if (!TheEngine().touches.IsEnabled()) {  // an answer may take its time
        taps.time = Now();
        framesSince = 0;
    } else if (constexpr int drawn = 2; ++framesSince > drawn && !late.empty()) {
        RepeatOne();
    }
}

bool IsRefused(bool isTooQuick) {
    if (TheEngine().FrameCount() != taps.frame || !isTooQuick) return false;
    Refuse(taps.target.lock());
    return true;
}

}  // namespace

void InstallHastyTaps() {
    constexpr int beforeTheScene = -1;
    static const auto listener =
        TheEngine().touches.ListenFixed(beforeTheScene, MultiTouchListener{.ended = Ended});
    UnheardTouches() = {.began = BeganUnheard, .ended = EndedUnheard};
    OnSecondaryView([](ViewBase&) { taps.time = Now(); });
    TheEngine().scheduler.Every(0, TapsFrame);
    CostMgr::isHasty = IsHastyTap;
}

bool IsHastyTap() { return IsRefused(taps.isHasty); }
bool IsHastyAnswer() { return IsRefused(taps.isQuick); }
void BringsUnseen() {
    if (!taps.wishes.empty()) taps.wishes.front().target.reset();
}
void RestFinger() { taps.time = -rest; }
