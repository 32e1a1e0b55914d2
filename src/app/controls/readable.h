// Texts that layouts use at many sizes: their letters are at least 16 high on the screen.
#pragma once
#include "engine/text.h"

float ShownScale(const engine::Node& node);  // on the screen, whatever grows or turns for a moment
void KeepReadable(engine::Text& text);       // its letters grow
// One of our cards: it grows as a whole; its letters are so high in the layout. An artist's stays as he has drawn it.
void KeepReadable(engine::Node& mark, float letters);
