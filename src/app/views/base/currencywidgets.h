// Amounts of currencies drawn into nodes that a screen gives.
#pragma once
#include "app/views/base/drawnodes.h"

// Drawn at once. The red of an amount that the player lacks is never taken back here.
void SetCurrency(int64_t type, double value, const AmountNodes& nodes, bool redWhenShort = false);
// Amounts that are no currency but look like one, by their kind of drop.
void SetSpeCurrency(int64_t dropType, double value, const AmountNodes& nodes);
