#pragma once
#include "engine/font.h"

namespace engine {

// Reads a bitmap font: a ".fnt" file in text format, with its page images in the same folder. The font has a
// single size. White text shows the images' own colours. Throws with the file and the cause.
std::shared_ptr<Font> ReadBitmapFont(const std::string& name);

}  // namespace engine
