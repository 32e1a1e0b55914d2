#pragma once
#include "base/geometry.h"

namespace engine {

// x' = a x + c y + tx, y' = b x + d y + ty
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    base::Vec2 operator*(base::Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // First `inner`, then this one.
    Affine operator*(const Affine& inner) const;
    Affine Inverse() const;                  // of a flat transform (scale 0): one that maps all to the origin
    base::Rect operator*(const base::Rect& box) const;  // the box around the moved one
};

}  // namespace engine
