#pragma once
#include "engine/node.h"

// Shows the inspirations that run for the whole country, in the order in which they end. Returns
// false if there are none.
bool ShowRunningInspires(engine::Node& area);
