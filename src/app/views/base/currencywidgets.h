// Functions for showing currency amounts in a layout's nodes.
#pragma once
#include "app/views/base/drawnodes.h"

// Loads the icon synchronously. Colours the amount red if the player
// can't pay it, but never resets that colour.
void SetCurrency(int64_t type, double value, const AmountNodes& nodes, bool redWhenShort = false);
// For drop types that are shown like a currency, such as experience.
void SetSpeCurrency(int64_t dropType, double value, const AmountNodes& nodes);
