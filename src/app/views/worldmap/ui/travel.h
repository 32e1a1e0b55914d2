// Travel through transfer circles and portals.
#pragma once
#include "script/value.h"

// Stops the marker and moves the player to the building, on whatever map it is. `ground` is the shown map's
// ground, if any.
void TravelTo(int64_t building, const script::Value& ground);
