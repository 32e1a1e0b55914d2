#pragma once
#include <vector>

namespace engine {

// Whether two neighbouring characters may stand on different lines at all: marks stay with their letter, closing signs with
// what they close, opening ones with what they open.
bool MaySplit(char32_t last, char32_t next);

// For each character, whether a line is best broken before it: at spaces, between Chinese characters and between Thai words; with
// `anywhere` wherever it may be split.
std::vector<bool> BreakPlaces(const std::vector<char32_t>& text, bool anywhere);

}  // namespace engine
