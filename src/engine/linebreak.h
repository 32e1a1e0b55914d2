#pragma once
#include <vector>

namespace engine {

// Whether a line may be broken between two characters at all. Marks stay with their letter, closing signs
// with the text before them, and opening signs with the text after them.
bool MaySplit(char32_t last, char32_t next);

// For each character, whether a line is best broken before it: at spaces, between Chinese characters and
// between Thai words. With `anywhere`, wherever MaySplit allows it.
std::vector<bool> BreakPlaces(const std::vector<char32_t>& text, bool anywhere);

}  // namespace engine
