// Journeys through circles and portals.
#pragma once
#include "script/value.h"

// The player stops marching and appears at that building's side, on whatever map it stands. `ground` is the
// map's, if it shows.
void TravelTo(int64_t building, const script::Value& ground);
