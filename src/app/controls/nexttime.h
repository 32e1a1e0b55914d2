#pragma once
#include <functional>

#include "engine/node.h"

// Counts down to the next of many moments, and then to the one after it. `next` returns the next moment. In
// the second in which a moment comes, it may still return that moment. `reached` is called once for each
// moment.
void CountDownToNext(engine::Node& node, std::function<int64_t()> next,
                     std::function<void()> reached = nullptr);
