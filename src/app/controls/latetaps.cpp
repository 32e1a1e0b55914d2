#include "app/controls/latetaps.h"

#include "app/controls/pressaction.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "engine/text.h"
#include "engine/unheard.h"

using namespace engine;

namespace {

struct UnheardTap {
    int finger = 0;
    Vec2 place;
    double time = 0;
    std::weak_ptr<Widget> target;
    std::string words;  // that he read
    bool hasEnded = false;
};
std::deque<UnheardTap> unheard;
int framesSince = 0;  // the wait
LateTap told = LateTap::No;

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
    std::erase_if(unheard,
                  [&touch](const UnheardTap& tap) { return tap.finger == touch.id && !tap.hasEnded; });
    if (!unheard.empty() && unheard.back().target.lock() == target) unheard.pop_back();  // he is impatient
    unheard.push_back({.finger = touch.id,
                       .place = touch.start,
                       .time = base::TheClock().Monotonic(),
                       .target = target,
                       .words = WordsBeside(*target)});
}

void EndedUnheard(const Touch& touch) {
    constexpr float slip = 20;
    const auto tap = std::ranges::find_if(
        unheard, [&touch](const UnheardTap& each) { return each.finger == touch.id && !each.hasEnded; });
    if (tap == unheard.end()) return;
    tap->hasEnded = true;
    if (touch.position.Distance(tap->place) > slip) unheard.erase(tap);
}

void TellFirst() {
    constexpr double longest = 1;
    constexpr int itsFinger = 99;
    const auto isTooLate = [now = base::TheClock().Monotonic()](const UnheardTap& tap) {
        return now - tap.time > longest;
    };
    std::erase_if(unheard, [&](const UnheardTap& tap) { return !tap.hasEnded && isTooLate(tap); });
    const auto first = std::ranges::find_if(unheard, &UnheardTap::hasEnded);
    if (first == unheard.end()) return;
    const UnheardTap tap = std::move(*first);
    unheard.erase(first);
    const auto target = tap.target.lock();
    if (!target || target->IsPressed() || target != WidgetAt(tap.place)) return;
    if (isTooLate(tap)) return ShakeRefused(*target);
    told = tap.words == WordsBeside(*target) ? LateTap::AsRead : LateTap::Changed;
    TheEngine().touches.Began(itsFinger, tap.place);
    TheEngine().touches.Ended(itsFinger, tap.place);
    told = LateTap::No;
}

void LateTapsFrame(double) {
    constexpr int drawn = 2;  // frames: what the answer has changed stands there
    framesSince = TheEngine().touches.IsEnabled() ? framesSince + 1 : 0;
    if (framesSince > drawn && !unheard.empty()) TellFirst();
}

}  // namespace

void InstallLateTaps() {
    UnheardTouches() = {.began = BeganUnheard, .ended = EndedUnheard};
    TheEngine().scheduler.Every(0, LateTapsFrame);
}

LateTap ToldLate() { return told; }
