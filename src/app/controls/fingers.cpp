#include "app/controls/fingers.h"

base::Vec2 Fingers::Middle(base::Vec2 Finger::* place) const {
    if (fingers_.empty()) return {};
    const Finger& a = fingers_.begin()->second;
    return fingers_.size() == 1 ? a.*place : (a.*place + std::next(fingers_.begin())->second.*place) / 2;
}

base::Vec2 Fingers::Movement() const { return Middle(&Finger::now) - Middle(&Finger::start); }

base::Vec2 Fingers::CenterAfterPinch(base::Vec2 point, float scaleThen, float scaleNow,
                                     base::Vec2 screenCenter) const {
    return point + (Middle(&Finger::start) - screenCenter) / scaleThen -
           (Middle(&Finger::now) - screenCenter) / scaleNow;
}

float Fingers::PinchFactor() const {
    if (fingers_.size() < 2) return 1;
    const Finger& a = fingers_.begin()->second;
    const Finger& b = std::next(fingers_.begin())->second;
    float start = a.start.Distance(b.start);
    return start < 1 ? 1 : a.now.Distance(b.now) / start;  // two fingers on one point can't pinch
}
