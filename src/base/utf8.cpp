#include "base/utf8.h"

namespace base {

int Utf8Length(unsigned char lead) {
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
        size_t length = Utf8Length(lead);
        char32_t character = length == 1 ? lead : lead & (0xFF >> (length + 1));
        bool good = lead < 0x80 || (length > 1 && length <= 4 && i + length <= text.size());
        for (size_t k = 1; good && k < length; ++k) {
            auto next = static_cast<unsigned char>(text[i + k]);
            good = (next & 0xC0) == 0x80;
            character = character << 6 | (next & 0x3F);
        }
        constexpr char32_t first[] = {0, 0, 0x80, 0x800, 0x10000};  // that needs so many bytes
        const bool isHalf = character >= 0xD800 && character < 0xE000;
        good = good && character <= 0x10FFFF && !isHalf && character >= first[length];
        characters.push_back(good ? character : 0xFFFD);
        i += good ? length : 1;
    }
    return characters;
}

std::string Utf8Mended(std::string_view text) {
    std::string mended;
    for (char32_t character : Utf8Decode(text)) Utf8Append(mended, character);
    return mended;
}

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
