// Determines which place of a land the player discovers next. Only reachable places count: all gates on the
// way to them are open.
#pragma once
#include <cstdint>
#include <vector>

#include "base/geometry.h"

namespace discovery {

// The nearest undiscovered place that can be seen from the point. Like the functions below, it returns 0
// if there is none.
int64_t NearestInSight(int64_t land, base::Vec2 point);
// The place that is revealed after `taken` was conquered: after a gate the next gate, after the arrival
// circle the portal back, otherwise the nearest undiscovered place.
int64_t After(int64_t land, int64_t taken);
std::vector<int64_t> WithinReach(int64_t land);  // all reachable places
bool IsWithinReach(int64_t land, int64_t place);
// The first closed gate on the way to the place, or the place itself.
int64_t FirstPlaceToTake(int64_t land, int64_t place);

}  // namespace discovery
