#include "engine/linebreak.h"

#include <thai/thwbrk.h>

#include <string>
#include <string_view>

namespace engine {
namespace {

bool Contains(std::u32string_view signs, char32_t c) { return signs.find(c) != std::u32string_view::npos; }
// Korean has spaces between words, and lines break only there.
bool IsHangul(char32_t c) { return c >= 0xAC00 && c < 0xD7A4; }
bool IsWide(char32_t c) { return c >= 0x2E80 && c < 0xFFFF0 && !IsHangul(c); }
bool IsThai(char32_t c) { return c >= 0x0E01 && c < 0x0E5C; }

// Accents, and the Thai vowels and tones that are written on or after their letter.
bool IsMark(char32_t c) {
    return (c >= 0x0300 && c < 0x0370) || (c >= 0x0E30 && c <= 0x0E3A) || (c >= 0x0E45 && c <= 0x0E4E);
}
bool IsThaiLeadingVowel(char32_t c) { return c >= 0x0E40 && c <= 0x0E44; }

// Loanwords from English that the dictionary lacks and would split. A word that contains another
// one must come before it.
constexpr std::wstring_view borrowed[] = {
    L"คริสตัล", L"คริติคอล", L"คริ",   L"ศัตรู",   L"รูน",     L"บารอเน็ต", L"บารอน", L"คูลดาวน์", L"ชาแมน", L"เช็กอิน",
    L"ซีซัน",   L"ดาเมจ",  L"รีเซ็ต", L"ล็อกอิน", L"ไวเวิร์น", L"ออร่า",    L"อันเดด", L"อีลีท",    L"ไอดี"};

// Marks the places between Thai words. Thai has no spaces there, so a dictionary finds them. The characters
// from `first` up to `last` are Thai.
void FindThaiWords(const std::vector<char32_t>& text, size_t first, size_t last, std::vector<bool>& places) {
    static ThBrk* words = th_brk_new(nullptr);
    if (!words) return;
    const std::wstring run(text.begin() + static_cast<ptrdiff_t>(first),
                           text.begin() + static_cast<ptrdiff_t>(last));
    const auto mark = [&](size_t place) {
        if (place > 0 && place < run.size()) places[first + place] = true;
    };
    size_t known = 0;
    const auto findUpTo = [&](size_t end) {
        const std::wstring part = run.substr(known, end - known);
        std::vector<int> found(part.size());
        const int count =
            part.empty() ? 0 : th_brk_wc_find_breaks(words, part.c_str(), found.data(), found.size());
        for (int i = 0; i < count; ++i) mark(known + static_cast<size_t>(found[static_cast<size_t>(i)]));
        mark(end);
    };
    for (size_t i = 0; i < run.size(); ++i)
        for (std::wstring_view word : borrowed) {
            const size_t end = i + word.size();
            if (run.compare(i, word.size(), word) != 0 ||
                (end < run.size() && IsMark(static_cast<char32_t>(run[end]))))
                continue;
            findUpTo(i);
            mark(end);
            known = end;
            i = end - 1;
            break;
        }
    findUpTo(run.size());
}

}  // namespace

bool MaySplit(char32_t last, char32_t next) {
    return !IsMark(next) && !IsThaiLeadingVowel(last) &&
           !Contains(U"，。！？、；：）》」』】”’…,.!?;:)%", next) && !Contains(U"（《「『【“‘(", last);
}

std::vector<bool> BreakPlaces(const std::vector<char32_t>& text, bool anywhere) {
    std::vector<bool> places(text.size());
    size_t thai = 0;  // start of the current run of Thai characters
    for (size_t i = 0; i < text.size(); ++i) {
        if (i) {
            char32_t last = text[i - 1], next = text[i];
            places[i] = MaySplit(last, next) && (anywhere || last == ' ' || IsWide(last) || IsWide(next));
        }
        if (!IsThai(text[i])) {
            thai = i + 1;
        } else if (!anywhere && (i + 1 == text.size() || !IsThai(text[i + 1]))) {
            FindThaiWords(text, thai, i + 1, places);
        }
    }
    return places;
}

}  // namespace engine
