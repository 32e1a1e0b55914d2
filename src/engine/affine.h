#pragma once
#include "base/geometry.h"

namespace engine {

// x' = a x + c y + tx, y' = b x + d y + ty
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    base::Vec2 operator*(base::Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // Applies `inner` first, then this transform.
    Affine operator*(const Affine& inner) const;
    // For a transform with scale 0: one that maps everything to the origin.
    Affine Inverse() const;
    base::Rect operator*(const base::Rect& box) const;  // the bounding box of the transformed box
};

}  // namespace engine
