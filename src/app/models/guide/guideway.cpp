#include "app/models/guide/guideway.h"

#include "app/controls/hintbase.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/models/guide/guideplaces.h"
#include "base/clock.h"
#include "config/tasks.h"

namespace {

bool IsCloseStep(const config::guidestep& step) {
    const std::string at = step.at().RawText();
    return at == "btClose" || at == "btnClose" || at == "btBack";
}

}  // namespace

// Taps the target, and remembers the question or tooltip that opens. Steps whose gate is "asked" only apply
// to these.
void GuideWay::TapTarget(engine::Node& target, const script::Table& step) {
    if (step && !(isLost_ && IsCloseStep(step))) {
        followedStep_ = step;
        followedIn_ = TopView(true)->Name();
        isLost_ = false;
    }
    if (const engine::NodePtr top = TopView(true)) ledTo_.insert(top->Name());
    const std::vector<ViewBase*> before = ShownSecondaryViews();
    const auto tooltip = HintBase::ShownHint();
    SimulateTap(target);
    const std::vector<ViewBase*>& now = ShownSecondaryViews();
    question_.reset();
    if (!now.empty() && std::ranges::find(before, now.back()) == before.end()) question_ = now.back()->Self();
    if (const auto opened = HintBase::ShownHint(); opened && opened != tooltip) question_ = opened;
    CountNextViewAsGuided();
}

void GuideWay::CountNextViewAsGuided() { ledAt_ = base::TheClock().MonotonicTime(); }

void GuideWay::NoteTopView(const std::string& view, double lastTouch) {
    // Touches within this many seconds after the tap on the hand don't count as the player's own.
    constexpr double impatience = 1;
    if (view == seen_) return;
    seen_ = view;
    if (view == scenestack.rootScene)
        ledTo_.clear();
    else if (ledAt_ >= 0 && lastTouch - ledAt_ < impatience)
        ledTo_.insert(view);
}

void GuideWay::Note(const script::Table& due) {
    constexpr double rest = 30;
    if (!followedStep_) return;
    if (!due || (IsCloseStep(due) && due != followedStep_)) {
        const engine::NodePtr top = TopView();
        const bool isElsewhere = top && top->Name() != followedIn_;
        isLost_ = isLost_ || isElsewhere;
        if (!due || isElsewhere) return;
    }
    if (due == followedStep_ && !isLost_) return;
    if (due == followedStep_) {
        deadEnd_ = followedStep_;
        deadEndUntil_ = base::TheClock().MonotonicTime() + rest;
    }
    followedStep_ = nullptr;
    isLost_ = false;
}

bool GuideWay::IsDeadEnd(const script::Table& step) const {
    return deadEnd_ && step == deadEnd_ && base::TheClock().MonotonicTime() < deadEndUntil_;
}
