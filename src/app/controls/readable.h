// Texts and small pictures that layouts use at many sizes.
#pragma once
#include "engine/text.h"

constexpr float smallBelow = 0.7f;  // smaller cards show a face and one number

float ShownScale(const engine::Node& node);  // on the screen, once a popup around it has opened
void KeepReadable(engine::Text& text);       // its letters grow until they are 16 high on the screen
