#include "app/views/worldmap/herotrain.h"

#include <cmath>

using base::Vec2;

namespace {
constexpr float step = 250 / 60.f;
constexpr size_t longest = HeroTrain::heroes * static_cast<size_t>(HeroTrain::spacing / step) + 2;
}  // namespace

void HeroTrain::AddToTrail(Vec2 point, Vec2 direction) {
    if (trail_.empty()) {
        trail_ = {{point, direction}};
        const Vec2 way = direction / std::max(1.f, Vec2().Distance(direction));
        for (float behind = step; behind < spacing; behind += step)
            trail_.push_back({point - way * behind, direction});
        last_ = point;
        walked_ = 0;
        return;
    }
    const float distance = last_.Distance(point);
    const Vec2 way = distance > 0 ? (point - last_) / distance : Vec2();
    float next = step - walked_;
    for (walked_ += distance; walked_ >= step; walked_ -= step, next += step)
        trail_.push_front({last_ + way * next, direction});
    last_ = point;
    if (trail_.size() > longest) trail_.resize(longest);
}

HeroTrain::Place HeroTrain::PlaceOf(int hero) const {
    if (trail_.empty()) return {};
    const float steps = std::max(0.f, (spacing * static_cast<float>(hero) - walked_) / step),
                whole = std::floor(steps);
    auto at = [&](float index) { return trail_[std::min(trail_.size() - 1, static_cast<size_t>(index))]; };
    const Place near = at(whole), far = at(whole + 1);
    return {near.point + (far.point - near.point) * (steps - whole), near.direction};
}
