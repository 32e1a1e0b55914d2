#include "app/models/guide/guidesight.h"

#include <algorithm>

#include "base/clock.h"
#include "engine/engine.h"

GuideSight::GuideSight() {
    engine::MultiTouchListener touches;
    touches.began = [this](const engine::Touch&) { lastTouch_ = base::TheClock().MonotonicTime(); };
    touches_ = engine::TheEngine().touches.ListenWithPriority(-1000, std::move(touches));
}

void GuideSight::BringIntoSight(const std::string& view, const script::Table& step,
                                const std::function<void()>& show) {
    const double now = base::TheClock().MonotonicTime();
    if (HasShown(view, step)) {
        if (now - std::max(lastTouch_, lastCall_) < patience_) return;
        patience_ *= 2;
    }
    MarkShown(view, step);
    lastCall_ = now;
    show();
}

void GuideSight::MarkShown(const std::string& view, const script::Table& step) {
    if (HasShown(view, step)) return;
    constexpr double first = 10;
    brought_[view] = step;
    patience_ = first;
}
