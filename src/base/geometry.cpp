#include "base/geometry.h"

namespace base {

float Vec2::Length() const { return std::hypot(x, y); }

Rect Rect::Union(const Rect& o) const {
    float left = std::min(x, o.x), bottom = std::min(y, o.y);
    return {left, bottom, std::max(Right(), o.Right()) - left, std::max(Top(), o.Top()) - bottom};
}

}  // namespace base
