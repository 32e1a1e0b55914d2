// Keeps texts readable in layouts that are shown at many sizes: letters are at least 16 units high on the
// screen.
#pragma once
#include "engine/text.h"

float ShownScale(const engine::Node& node);  // on the screen, without temporary effects
void KeepReadable(engine::Text& text);       // enlarges the font if necessary
// For a part of one of our own cards, which is enlarged as a whole. `letters` is the height of its letters in
// the layout. Cards by artists stay as they are.
void KeepReadable(engine::Node& mark, float letters);
