// Determines which place of a land the player discovers next. Only reachable places count: all gates on the
// way to them are open.
#pragma once
#include <cstdint>
#include <vector>

#include "base/geometry.h"

namespace discovery {

// The nearest undiscovered place that can be seen from the point. Like the functions below, it returns 0
// if there is none.
int64_t NearestPlaceInSight(int64_t land, base::Vec2 point);
// The place that is revealed when the player has conquered `taken`. The arrival circle reveals the portal to
// the previous land, and a gate reveals the next gate. Otherwise it is the nearest undiscovered place.
int64_t After(int64_t land, int64_t taken);
std::vector<int64_t> ReachablePlaces(int64_t land);
bool IsPlaceReachable(int64_t land, int64_t place);
// The first closed gate on the way to the place, or the place itself.
int64_t FirstPlaceToTake(int64_t land, int64_t place);

}  // namespace discovery
