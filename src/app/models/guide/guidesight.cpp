#include "app/models/guide/guidesight.h"

#include <algorithm>

#include "base/clock.h"
#include "engine/engine.h"

GuideSight::GuideSight() {
    engine::MultiTouchListener touches;
    touches.began = [this](const engine::Touch&) { lastTouch_ = base::TheClock().Monotonic(); };
    touches_ = engine::TheEngine().touches.ListenFixed(-1000, std::move(touches));
}

void GuideSight::Bring(const std::string& view, const script::Table& step,
                       const std::function<void()>& show) {
    const double now = base::TheClock().Monotonic();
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
