// Buttons of the tooltip that a tapped war city opens, by the numbers that tasks and guides use.
#pragma once
#include "packages/mvc/viewbase.h"

namespace CityOptionButton {
enum : int64_t { Dispatch = 1, Lord, Build, Shadow, Fight, Order, Battle };
}

// Draws the eye to one of them. Nothing happens without a tooltip.
void LightOption(const ViewPtr& hint, int64_t button);
void LightChallenge(const ViewPtr& hint);
