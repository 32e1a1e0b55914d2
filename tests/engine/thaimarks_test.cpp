#include "engine/thaimarks.h"

#include <gtest/gtest.h>

TEST(ThaiMarks, StandWhereTheirLetterHasRoom) {
    struct Case {
        const char* what;
        std::u32string written, shown;
    };
    for (const Case& c :
         {Case{"other scripts stay", U"城 ab", U"城 ab"},
          {"a tone alone comes down", U"\u0E19\u0E48", U"\u0E19\uF70A"},
          {"over a vowel it stays up", U"\u0E17\u0E35\u0E48", U"\u0E17\u0E35\u0E48"},
          {"so it does before a vowel that begins above", U"\u0E19\u0E49\u0E33", U"\u0E19\u0E49\u0E33"},
          {"beside a letter that reaches up it moves left", U"\u0E1B\u0E48", U"\u0E1B\uF705"},
          {"with its vowel", U"\u0E1B\u0E34\u0E48", U"\u0E1B\uF701\uF713"},
          {"a foot goes where a vowel stands", U"\u0E0D\u0E38", U"\uF70F\u0E38"},
          {"a tone without a letter", U"\u0E48", U"\u0E48"}}) {
        std::vector<char32_t> characters(c.written.begin(), c.written.end());
        engine::PlaceThaiMarks(characters);
        EXPECT_TRUE(std::equal(characters.begin(), characters.end(), c.shown.begin(), c.shown.end()))
            << c.what;
    }
}
