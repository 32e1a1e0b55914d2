#pragma once
#include "engine/node.h"

// Shows the inspirations that run for the whole country, the first to end first. Returns that end, or 0 if
// there are none.
int64_t ShowRunningInspires(engine::Node& area);
