#include "app/controls/latetaps.h"

#include "app/controls/hastytap.h"
#include "app/controls/pressaction.h"
#include "base/clock.h"
#include "engine/engine.h"
#include "engine/text.h"
#include "engine/unheard.h"

using namespace engine;

namespace {

struct UnheardTap {
    Vec2 place;
    double time = 0;
    std::weak_ptr<Widget> target;
    std::string words;  // that he read
};
std::map<int, UnheardTap> begun;  // by finger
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
    begun.erase(touch.id);
    if (const auto target = WidgetAt(touch.start))
        begun[touch.id] = {touch.start, base::TheClock().Monotonic(), target, WordsBeside(*target)};
}

void EndedUnheard(const Touch& touch) {
    constexpr float slip = 20;
    const auto ended = begun.extract(touch.id);
    if (!ended || touch.position.Distance(ended.mapped().place) > slip) return;
    const auto target = ended.mapped().target.lock();
    Touch felt = touch;
    felt.target = target;
    WishUnheard(felt);
    if (target != WidgetAt(touch.position)) return;
    if (!unheard.empty() && unheard.back().target.lock() == target) unheard.pop_back();  // he is impatient
    unheard.push_back(ended.mapped());
}

void TellFirst() {
    constexpr double longest = 1;
    constexpr int itsFinger = 99;
    const UnheardTap tap = std::move(unheard.front());
    unheard.pop_front();
    const auto target = tap.target.lock();
    if (!target || target->IsPressed() || target != WidgetAt(tap.place)) return;
    if (base::TheClock().Monotonic() - tap.time > longest) return ShakeRefused(*target);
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
