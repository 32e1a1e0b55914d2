// The look and sound of a press: a highlight while the finger is down, a short bounce and a click when it is
// lifted.
#pragma once
#include "engine/widget.h"

// Gives a button, card or icon the look and sound of a press. Buttons of bound layouts have them already.
// `zoom` is the growth while pressed, as a share. Another call for the same widget changes the zoom.
void AddPressFeedback(engine::Widget& widget, float zoom = 0);
// Shakes a widget whose tap had no effect. This shows players that the tap was noticed, so that they tap
// again.
void ShakeButton(engine::Widget& widget);
