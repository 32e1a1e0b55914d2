#pragma once
#include <string_view>

namespace engine {

// Texts with placeholders for values ("{1}/{2}") are normally hidden until the values are set, because their
// record hasn't arrived yet. This function shows them with their placeholders, for pictures of layouts.
void DrawUnfilledTexts(bool on);
bool WaitsForValues(std::string_view words);  // whether a layout's text has placeholders

}  // namespace engine
