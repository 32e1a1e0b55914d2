#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace base {

// The length in bytes of the character that begins with this byte. A stray continuation
// byte counts as one character.
int Utf8SequenceLength(unsigned char lead);

// The characters of a text. Each broken byte gives U+FFFD.
std::vector<char32_t> Utf8Decode(std::string_view text);
void Utf8Append(std::string& text, char32_t character);
std::string RepairUtf8(std::string_view text);  // replaces broken bytes by U+FFFD

// Characters by which two texts can differ although they look the same.
bool IsInvisible(char32_t character);  // without width: joiners, direction marks, variation selectors
bool IsBlank(char32_t character);      // a space of any kind

}  // namespace base
