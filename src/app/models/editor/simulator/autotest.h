#pragma once
#include <functional>
#include <string>

#include "app/models/editor/simulator/steps.h"

// Lets every pair of test teams fight once and stops at the first fight that fails or runs out of time. Its
// number and seed, taken over into the settings, begin the next run with that fight.
Steps TestAllPairs(std::function<void(const std::string& status)> show);
