#pragma once
#include "engine/text.h"

// Shows the player's devotion to the country in this season. A tap explains what devotion is.
void ShowDevotion(engine::Widget& field, engine::Text& value);
