#pragma once
#include <functional>
#include <string>

#include "app/models/editor/simulator/longtask.h"

// Runs one fight for each pair of test teams and stops at the first one that fails or runs out of time. With
// the number and seed of that fight in the settings, the next run begins with it.
LongTask TestAllPairs(std::function<void(const std::string& status)> show);
