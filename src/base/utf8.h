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

// By these two texts may differ that look the same.
bool IsInvisible(char32_t character);  // has no width: joins, turns or varies others
bool IsBlank(char32_t character);      // a space of any kind

}  // namespace base
