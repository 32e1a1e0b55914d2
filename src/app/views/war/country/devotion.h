#pragma once
#include "engine/text.h"

// The player's devotion to his country in this season; a tap tells what that is.
void ShowDevotion(engine::Widget& field, engine::Text& value);
