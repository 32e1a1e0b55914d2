#pragma once
#include <functional>

#include "engine/node.h"

// A countdown to the next of many moments, and when that has come to the one after it. `next` may say "now" for the second in which
// one comes; `reached` runs once for each.
void CountToNext(engine::Node& node, std::function<int64_t()> next, std::function<void()> reached = nullptr);
