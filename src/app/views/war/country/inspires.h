#pragma once
#include "engine/node.h"

// The inspires that run for the whole country, the first to end first. Gives that end, or 0 when there is
// none.
int64_t ShowRunningInspires(engine::Node& area);
