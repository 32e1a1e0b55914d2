// Which place of a land the player finds next. Only places that he can get to count: the gates before them are open.
#pragma once
#include <cstdint>
#include <vector>

#include "base/geometry.h"

namespace discovery {

// 0 when there is none.
int64_t InSight(int64_t land, base::Vec2 point);  // the nearest unknown place that shows from there
// What a place that was taken leads to; a gate to the next gate, the circle of arrival to the way back.
int64_t After(int64_t land, int64_t taken);
std::vector<int64_t> WithinReach(int64_t land);  // what the player may know of
bool IsWithinReach(int64_t land, int64_t place);
int64_t WayTo(int64_t land, int64_t place);  // the first gate that bars the way there, or the place itself

}  // namespace discovery
