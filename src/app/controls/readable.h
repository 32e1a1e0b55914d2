// Texts that layouts use at many sizes: their letters are at least 16 high on the screen.
#pragma once
#include "engine/text.h"

float ShownScale(const engine::Node& node);  // of heights on the screen, once a popup around it has opened
void KeepReadable(engine::Text& text);       // its letters grow
// One of our cards: it grows as a whole; its letters are so high in the layout. An artist's stays as he has drawn it.
void KeepReadable(engine::Node& mark, float letters);
