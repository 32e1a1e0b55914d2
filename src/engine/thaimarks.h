#pragma once
#include <vector>

namespace engine {

// In Thai, vowels and tones are written above and below their letter, and their position depends on what else
// is there. Thai fonts have a shape for each case. This function replaces the plain characters by the right
// shapes (U+F700 to U+F71A).
void PlaceThaiMarks(std::vector<char32_t>& characters);

}  // namespace engine
