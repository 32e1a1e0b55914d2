#pragma once
#include "engine/font.h"

namespace engine {

// A font whose characters are pictures: a ".fnt" file in the text form that font tools write, with its pages beside it. It has one
// size, and the colours of its pictures where a text is white. Throws with the file and the cause.
std::shared_ptr<Font> ReadBitmapFont(const std::string& name);

}  // namespace engine
