#pragma once
#include <functional>
#include <string>

#include "app/models/editor/simulator/longtask.h"

// Loads all art that battles need for the work folder's templates, and shows what is missing.
LongTask CheckCombatResources(std::function<void(const std::string& status)> show);
