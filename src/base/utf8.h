#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace base {

// Bytes of the character that a byte starts; a stray continuation byte counts as one character.
int Utf8Length(unsigned char lead);

// The characters of a text. Broken bytes give U+FFFD, one a byte.
std::vector<char32_t> Utf8Decode(std::string_view text);
void Utf8Append(std::string& text, char32_t character);
std::string Utf8Mended(std::string_view text);  // with U+FFFD for its broken bytes

}  // namespace base
