// Keeps texts readable in layouts that are shown at many sizes: letters are at least 16 units high on the
// screen.
#pragma once
#include "engine/text.h"

float ScaleOnScreen(const engine::Node& node);  // the node's scale on the screen, without temporary effects
void KeepReadable(engine::Text& text);  // enlarges the font if necessary
// Enlarges a part of one of our own cards as a whole, until its letters are readable. `letters` is their
// height in the layout. Cards by artists stay as they are.
void KeepReadable(engine::Node& mark, float letters);
