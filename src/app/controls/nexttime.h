#pragma once
#include <functional>

#include "engine/node.h"

// Counts down to the next of many moments, and then to the one after it. In the second in which a moment
// comes, `next` may return the current time. `reached` is called once for each moment.
void CountToNext(engine::Node& node, std::function<int64_t()> next, std::function<void()> reached = nullptr);
