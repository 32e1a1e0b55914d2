// Sprite sheets as common tools pack them: one texture, and a ".plist" of the same name that says where each picture lies. Those that
// were trimmed or turned come out as they were before.
#pragma once
#include <string>
#include <vector>

#include "engine/pixels.h"

namespace engine {

// "spritesheets/common.plist#common/star1.png": the name of a picture that such a sheet has, else empty.
std::string PackedName(const std::string& sheet, const std::string& frame);
bool IsPackedName(const std::string& name);
Pixels ReadPacked(const std::string& name);

std::vector<std::string> PackedFrames(const std::string& sheet);  // none when it isn't packed; a broken one is told
void ForgetPackedTextures();  // read again when they are needed
void ForgetPackedSheets();  // the lists, too

}  // namespace engine
