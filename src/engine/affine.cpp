#include "engine/affine.h"

namespace engine {

Affine Affine::operator*(const Affine& i) const {
    // clang-format off
    return {a * i.a + c * i.b,  b * i.a + d * i.b,       a * i.c + c * i.d,
            b * i.c + d * i.d,  a * i.tx + c * i.ty + tx, b * i.tx + d * i.ty + ty};
    // clang-format on
}

Affine Affine::Inverse() const {
    float determinant = a * d - b * c;
    if (determinant == 0) return {0, 0, 0, 0, 0, 0};
    float f = 1 / determinant;
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
}

base::Rect Affine::operator*(const base::Rect& box) const {
    base::Vec2 corners[] = {*this * base::Vec2{box.x, box.y}, *this * base::Vec2{box.Right(), box.y},
                            *this * base::Vec2{box.x, box.Top()}, *this * base::Vec2{box.Right(), box.Top()}};
    float left = corners[0].x, right = left, bottom = corners[0].y, top = bottom;
    for (base::Vec2 p : corners) {
        left = std::min(left, p.x);
        right = std::max(right, p.x);
        bottom = std::min(bottom, p.y);
        top = std::max(top, p.y);
    }
    return {left, bottom, right - left, top - bottom};
}

}  // namespace engine
