// Buttons in the tooltip of a war city. Tasks and guides refer to them by these numbers.
#pragma once
#include "packages/mvc/viewbase.h"

namespace CityOptionButton {
enum : int64_t { Dispatch = 1, Lord, Build, Shadow, Fight, Order, Battle };
}

// Highlights a button. Does nothing if `hint` isn't the tooltip of a war city.
void HighlightOption(const ViewPtr& hint, int64_t button);
void HighlightChallenge(const ViewPtr& hint);
