#include "engine/linebreak.h"

namespace engine {
namespace {

bool Contains(std::u32string_view signs, char32_t c) { return signs.find(c) != std::u32string_view::npos; }
bool IsWide(char32_t c) { return c >= 0x2E80 && c < 0xFFFF0; }

// Accents, and the Thai vowels and tones that are written on or behind their letter.
bool IsMark(char32_t c) {
    return (c >= 0x0300 && c < 0x0370) || (c >= 0x0E30 && c <= 0x0E3A) || (c >= 0x0E45 && c <= 0x0E4E);
}
bool IsThaiLeadingVowel(char32_t c) { return c >= 0x0E40 && c <= 0x0E44; }

}  // namespace

bool MaySplit(char32_t last, char32_t next) {
    return !IsMark(next) && !IsThaiLeadingVowel(last) && !Contains(U"，。！？、；：）》」』】”’…,.!?;:)%", next) &&
           !Contains(U"（《「『【“‘(", last);
}

bool MayBreak(char32_t last, char32_t next, bool anywhere) {
    return MaySplit(last, next) && (anywhere || last == ' ' || IsWide(last) || IsWide(next));
}

}  // namespace engine
