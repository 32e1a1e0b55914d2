#include "app/models/guide/guidesight.h"

#include "base/clock.h"
#include "engine/engine.h"

GuideSight::GuideSight() {
    engine::MultiTouchListener touches;
    touches.began = [this](const engine::Touch&) { lastTouch_ = base::TheClock().Monotonic(); };
    touches_ = engine::TheEngine().touches.ListenFixed(-1000, std::move(touches));
}

void GuideSight::Bring(const std::string& view, const script::Table& step,
                       const std::function<void()>& show) {
    constexpr double patience = 10;
    const double now = base::TheClock().Monotonic();
    if (HasShown(view, step) && now - std::max(lastTouch_, lastCall_) < patience) return;
    brought_[view] = step;
    lastCall_ = now;
    show();
}
