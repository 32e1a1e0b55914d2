// A fingertip is larger than many buttons, so small buttons also take touches around them, unless
// another button is closer.
#pragma once
#include "base/geometry.h"

namespace engine {

// The point that a touch at `place` is meant for: `place` itself, or a point on a small button beside it.
// `size` is the side of the area that a finger hits without aiming, in units.
base::Vec2 SnapToButton(base::Vec2 place, float size);

}  // namespace engine
