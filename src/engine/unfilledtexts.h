#pragma once
#include <string_view>

namespace engine {

// Texts in whose places for values ("{1}/{2}") nothing has been filled yet aren't drawn: their record is still to come. Pictures of
// layouts show them.
void DrawUnfilledTexts(bool on);
bool WaitsForValues(std::string_view words);  // what a layout says

}  // namespace engine
