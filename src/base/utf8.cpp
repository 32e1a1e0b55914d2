#include "base/utf8.h"

#include <algorithm>

namespace base {
namespace {

struct CharacterRange {
    char32_t first, last;
};
constexpr CharacterRange invisible[] = {
    {0xAD, 0xAD},       {0x34F, 0x34F},    {0x61C, 0x61C},   {0x115F, 0x1160}, {0x17B4, 0x17B5},
    {0x180B, 0x180F},   {0x200B, 0x200F},  {0x202A, 0x202E}, {0x2060, 0x206F}, {0x3164, 0x3164},
    {0xFE00, 0xFE0F},   {0xFEFF, 0xFEFF},  {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFB}, {0x1BCA0, 0x1BCA3},
    {0x1D173, 0x1D17A}, {0xE0000, 0xE0FFF}};
constexpr CharacterRange blank[] = {{' ', ' '},       {0xA0, 0xA0},     {0x1680, 0x1680},
                                    {0x2000, 0x200A}, {0x2028, 0x2029}, {0x202F, 0x202F},
                                    {0x205F, 0x205F}, {0x2800, 0x2800}, {0x3000, 0x3000}};

template <size_t Count>
bool IsInRanges(char32_t c, const CharacterRange (&ranges)[Count]) {
    return std::ranges::any_of(
        ranges, [c](const CharacterRange& range) { return range.first <= c && c <= range.last; });
}

}  // namespace

int Utf8SequenceLength(unsigned char lead) {
    if (lead < 192) return 1;
    if (lead < 224) return 2;
    if (lead < 240) return 3;
    if (lead < 248) return 4;
    return lead < 252 ? 5 : 6;
}

std::vector<char32_t> Utf8Decode(std::string_view text) {
    std::vector<char32_t> characters;
    characters.reserve(text.size());
    for (size_t i = 0; i < text.size();) {
        auto lead = static_cast<unsigned char>(text[i]);
        size_t length = Utf8SequenceLength(lead);
        char32_t character = length == 1 ? lead : lead & (0xFF >> (length + 1));
        bool good = lead < 0x80 || (length > 1 && length <= 4 && i + length <= text.size());
        for (size_t k = 1; good && k < length; ++k) {
            auto next = static_cast<unsigned char>(text[i + k]);
            good = (next & 0xC0) == 0x80;
            character = character << 6 | (next & 0x3F);
        }
        // The lowest character that needs this number of bytes. A lower character in so many bytes is
        // invalid.
        constexpr char32_t first[] = {0, 0, 0x80, 0x800, 0x10000};
        const bool isHalf = character >= 0xD800 && character < 0xE000;
        good = good && character <= 0x10FFFF && !isHalf && character >= first[length];
        characters.push_back(good ? character : 0xFFFD);
        i += good ? length : 1;
    }
    return characters;
}

std::string RepairUtf8(std::string_view text) {
    std::string mended;
    for (char32_t character : Utf8Decode(text)) Utf8Append(mended, character);
    return mended;
}

bool IsInvisible(char32_t character) { return IsInRanges(character, invisible); }
bool IsBlank(char32_t character) { return IsInRanges(character, blank); }

void Utf8Append(std::string& text, char32_t c) {
    auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (c < 0x80) {
        add(c);
    } else if (c < 0x800) {
        add(0xC0 | c >> 6);
        add(0x80 | (c & 0x3F));
    } else if (c < 0x10000) {
        add(0xE0 | c >> 12);
        add(0x80 | (c >> 6 & 0x3F));
        add(0x80 | (c & 0x3F));
    } else {
        add(0xF0 | c >> 18);
        add(0x80 | (c >> 12 & 0x3F));
        add(0x80 | (c >> 6 & 0x3F));
        add(0x80 | (c & 0x3F));
    }
}

}  // namespace base
