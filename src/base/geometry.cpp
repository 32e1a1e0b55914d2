#include "base/geometry.h"

namespace base {

float Vec2::Length() const { return std::hypot(x, y); }

Rect Rect::Intersection(const Rect& o) const {
    float left = std::max(x, o.x), bottom = std::max(y, o.y);
    return {left, bottom, std::max(0.f, std::min(Right(), o.Right()) - left),
            std::max(0.f, std::min(Top(), o.Top()) - bottom)};
}

Rect Rect::Union(const Rect& o) const {
    float left = std::min(x, o.x), bottom = std::min(y, o.y);
    return {left, bottom, std::max(Right(), o.Right()) - left, std::max(Top(), o.Top()) - bottom};
}

}  // namespace base
