#pragma once
#include "engine/node.h"

// Shows the inspirations that run for the whole country, in the order in which they end. Returns the end time
// of the first one, or 0 if there are none.
int64_t ShowRunningInspires(engine::Node& area);
