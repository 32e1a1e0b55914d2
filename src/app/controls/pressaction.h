// How a press feels: a highlight while the finger is down, a short bounce and a click when it is lifted.
#pragma once
#include "engine/widget.h"

// For buttons (given to every bound one), cards and icons. `zoom`: how much larger while pressed, as a share. Once more for the
// same widget, it changes the zoom.
void AddPressFeedback(engine::Widget& widget, float zoom = 0);
// Nothing came of a tap: its player sees that it was felt, and taps again.
void ShakeRefused(engine::Widget& widget);
