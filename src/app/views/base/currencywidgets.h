// Functions for showing currency amounts in a layout's nodes.
#pragma once
#include "app/views/base/drawnodes.h"

// Shows an amount of a currency. Loads the icon synchronously. Colours the amount red if the player can't pay
// it, but never resets that colour.
void SetCurrency(int64_t type, double value, const AmountNodes& nodes, bool redWhenShort = false);
// Shows an amount of something that looks like a currency but isn't one, such as experience.
void SetSpeCurrency(int64_t dropType, double value, const AmountNodes& nodes);
