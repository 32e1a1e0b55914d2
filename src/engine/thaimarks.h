#pragma once
#include <vector>

namespace engine {

// Thai writes vowels and tones over and under their letter, and how high or far left they stand depends on
// what else is there. Thai fonts hold a shape for each case; this puts the fitting ones (U+F700 to U+F71A) in
// place of the plain characters.
void PlaceThaiMarks(std::vector<char32_t>& characters);

}  // namespace engine
