// Sprite sheets in the format of common packing tools: one texture, and a ".plist" of the same name with the
// place of each picture. Pictures that were trimmed or rotated are restored.
#pragma once
#include <string>
#include <vector>

#include "engine/pixels.h"

namespace engine {

// The name of a picture in such a sheet, e.g. "spritesheets/common.plist#common/star1.png"; empty when
// the sheet doesn't have it.
std::string PackedName(const std::string& sheet, const std::string& frame);
bool IsPackedName(const std::string& name);
Pixels ReadPacked(const std::string& name);

// Empty when the sheet isn't packed, or is broken (which is logged).
std::vector<std::string> PackedFrames(const std::string& sheet);
void ForgetPackedTexture(const std::string& sheet);  // frees it; it is read again when needed
void ForgetPackedTextures();
void ForgetPackedSheets();  // frees the lists of pictures, too

}  // namespace engine
