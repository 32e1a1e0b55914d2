#include "app/controls/component/fingers.h"

base::Vec2 Fingers::Shift() const {
    if (fingers_.empty()) return {};
    const Finger& a = fingers_.begin()->second;
    if (fingers_.size() == 1) return a.now - a.start;
    const Finger& b = std::next(fingers_.begin())->second;
    return (a.now + b.now - a.start - b.start) / 2;
}

float Fingers::Spread() const {
    if (fingers_.size() < 2) return 1;
    const Finger& a = fingers_.begin()->second;
    const Finger& b = std::next(fingers_.begin())->second;
    float start = a.start.Distance(b.start);
    return start < 1 ? 1 : a.now.Distance(b.now) / start;  // two fingers on one point pinch nothing
}
