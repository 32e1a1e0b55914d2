#pragma once
#include <string_view>

namespace engine {

// Texts with placeholders for values ("{1}/{2}") aren't drawn before the values are set, because their record hasn't arrived yet.
// Pictures of layouts show such texts.
void DrawUnfilledTexts(bool on);
bool WaitsForValues(std::string_view words);  // whether a layout's text has placeholders

}  // namespace engine
