// A fingertip is larger than many a button: small ones take touches around them too, where no other one stands nearer.
#pragma once
#include "base/geometry.h"

namespace engine {

// What a finger means that came down at that place: the place itself, or one on the small button beside it. `size` is what a
// finger meets without aiming, in units.
base::Vec2 MeantBy(base::Vec2 place, float size);

}  // namespace engine
