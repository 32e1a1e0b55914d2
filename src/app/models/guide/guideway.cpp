#include "app/models/guide/guideway.h"

#include "app/controls/hintbase.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/models/guide/guideplaces.h"
#include "base/clock.h"

namespace {

bool IsWayOut(const script::Table& step) {
    const std::string at = step.Text("at");
    return at == "btClose" || at == "btnClose" || at == "btBack";
}

}  // namespace

// Taps the target, and remembers the question or tooltip that this has opened. Only these belong to the hand.
void GuideWay::TapTarget(engine::Node& target, const script::Table& step) {
    if (step && !(isLost_ && IsWayOut(step))) {
        led_ = step;
        ledIn_ = TopView(true)->Name();
        isLost_ = false;
    }
    if (const engine::NodePtr top = TopView(true)) ledTo_.insert(top->Name());
    const std::vector<ViewBase*> before = OpenSecondaryViews();
    const auto tooltip = HintBase::Shown();
    SimulateTap(target);
    const std::vector<ViewBase*>& now = OpenSecondaryViews();
    question_.reset();
    if (!now.empty() && std::ranges::find(before, now.back()) == before.end()) question_ = now.back()->Self();
    if (const auto opened = HintBase::Shown(); opened && opened != tooltip) question_ = opened;
    ExpectLedView();
}

void GuideWay::ExpectLedView() { ledAt_ = base::TheClock().Monotonic(); }

void GuideWay::NoteTopView(const std::string& view, double lastTouch) {
    constexpr double impatience = 1;  // the player may tap twice
    if (view == seen_) return;
    seen_ = view;
    if (view == scenestack.rootScene)
        ledTo_.clear();
    else if (ledAt_ >= 0 && lastTouch - ledAt_ < impatience)
        ledTo_.insert(view);
}

void GuideWay::Note(const script::Table& due) {
    constexpr double rest = 30;
    if (!led_) return;
    if (!due || (IsWayOut(due) && due != led_)) {
        const engine::NodePtr top = TopView();
        const bool isElsewhere = top && top->Name() != ledIn_;
        isLost_ = isLost_ || isElsewhere;
        if (!due || isElsewhere) return;
    }
    if (due == led_ && !isLost_) return;
    if (due == led_) {
        deadEnd_ = led_;
        deadEndUntil_ = base::TheClock().Monotonic() + rest;
    }
    led_ = nullptr;
    isLost_ = false;
}

bool GuideWay::IsDeadEnd(const script::Table& step) const {
    return deadEnd_ && step == deadEnd_ && base::TheClock().Monotonic() < deadEndUntil_;
}
