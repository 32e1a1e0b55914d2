#include "engine/linebreak.h"

#include <gtest/gtest.h>

#include "base/utf8.h"

TEST(LineBreak, ComesBetweenWords) {
    const char* const cases[] = {"获|得|经|验|（50|点），|再|来！",
                                 "Food |+20% |for |a |day",
                                 "부대 |훈련을 |시작했습니다",
                                 "ยินดี|ต้อนรับ|สู่|โลก|ใหม่!",
                                 "รับ |{1} |ครั้ง",
                                 "ดาเมจ|ของ|ศัตรู|นอก|เมือง"};
    for (std::string expected : cases) {
        std::vector<char32_t> text = base::Utf8Decode(expected);
        std::erase(text, U'|');
        std::vector<bool> places = engine::BreakPlaces(text, false);
        std::string found;
        for (size_t i = 0; i < text.size(); ++i) {
            if (places[i]) found += '|';
            base::Utf8Append(found, text[i]);
        }
        EXPECT_EQ(found, expected);
    }
}
