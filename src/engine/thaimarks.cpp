#include "engine/thaimarks.h"

namespace engine {
namespace {

bool IsLetter(char32_t c) { return c >= 0x0E01 && c <= 0x0E2E; }
bool ReachesUp(char32_t letter) { return letter == 0x0E1B || letter == 0x0E1D || letter == 0x0E1F; }
bool ReachesDown(char32_t letter) { return letter == 0x0E0E || letter == 0x0E0F; }
bool IsTone(char32_t c) { return c >= 0x0E48 && c <= 0x0E4C; }
bool IsVowelBelow(char32_t c) { return c >= 0x0E38 && c <= 0x0E3A; }
constexpr char32_t circleAndA = 0x0E33;  // a vowel that begins above the letter

// The shape of a vowel further to the left, which leaves room for a letter that reaches up; 0 if it isn't
// a vowel above the letter.
char32_t VowelFurtherLeft(char32_t c) {
    if (c >= 0x0E34 && c <= 0x0E37) return 0xF701 + (c - 0x0E34);
    return c == 0x0E31 ? 0xF710 : c == 0x0E4D ? 0xF711 : c == 0x0E47 ? 0xF712 : 0;
}

}  // namespace

void PlaceThaiMarks(std::vector<char32_t>& characters) {
    // The current letter, which may be replaced by a shape without its lower part.
    char32_t* letter = nullptr;
    char32_t written = 0;
    bool vowelAbove = false;
    for (size_t i = 0; i < characters.size(); ++i) {
        char32_t& c = characters[i];
        if (c < 0x0E01 || c > 0x0E4E || IsLetter(c)) {
            letter = IsLetter(c) ? &c : nullptr;
            written = c;
            vowelAbove = false;
        } else if (!letter) {
            continue;
        } else if (char32_t further = VowelFurtherLeft(c)) {
            vowelAbove = true;
            if (ReachesUp(written)) c = further;
        } else if (IsTone(c)) {
            bool high = vowelAbove || (i + 1 < characters.size() && characters[i + 1] == circleAndA);
            char32_t tone = c - 0x0E48;
            if (ReachesUp(written))
                c = (high ? 0xF713 : 0xF705) + tone;
            else if (!high)
                c = 0xF70A + tone;
        } else if (IsVowelBelow(c)) {
            if (ReachesDown(written)) c = 0xF718 + (c - 0x0E38);
            if (written == 0x0E0D) *letter = 0xF70F;
            if (written == 0x0E10) *letter = 0xF700;
        }
    }
}

}  // namespace engine
