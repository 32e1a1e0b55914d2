// What an artist puts into the resource folder takes the place of what is drawn here.
#include <gtest/gtest.h>

#include <filesystem>

#include "base/files.h"
#include "engine/font.h"
#include "engine/picture.h"

using namespace engine;

namespace {

struct Delivered : testing::Test {
    std::string folder = std::filesystem::temp_directory_path() / ("delivered" + std::to_string(getpid()));
    void SetUp() override { base::TheFiles().AddSearchPath(folder, true); }
    void TearDown() override {
        std::filesystem::remove_all(folder);
        base::TheFiles().Purge();
    }
    void Deliver(const std::string& name, int width, int height) const {
        std::filesystem::create_directories(std::filesystem::path(folder + "/" + name).parent_path());
        WritePng(Pixels(width, height), folder + "/" + name);
        base::TheFiles().Purge();
    }
};

}  // namespace

TEST_F(Delivered, PicturesWinOverDrawnOnes) {
    const std::string icon = "icon/other/buildhelp.png";  // on no layout that other tests keep
    ASSERT_TRUE(base::TheFiles().FullPath(icon).ends_with(".svg"));
    Deliver("icon/other/buildhelp.png", 90, 80);
    EXPECT_EQ(base::TheFiles().FullPath(icon), folder + "/icon/other/buildhelp.png");
    EXPECT_EQ(ReadPixels(icon).density, 1);

    Deliver("icon/other/buildhelp@2x.png", 180, 160);
    EXPECT_EQ(ReadPixels(icon).width, 180);
    EXPECT_EQ(ThePictures().Get(icon)->size, (base::Size{90, 80}));

    Deliver("spritesheets/delivered/mark/one@2x.png", 20, 20);
    ThePictures().LoadSheet("spritesheets/delivered.plist");
    EXPECT_EQ(ThePictures().Get("mark/one.png")->size, (base::Size{10, 10}));
    ThePictures().RemoveSheet("spritesheets/delivered.plist");
    ThePictures().Remove(icon);
}

TEST_F(Delivered, AnyFormWinsOverWhatIsMadeHere) {
    const base::Files& files = base::TheFiles();
    const std::string name = "audio/music/city.mp3", icon = "icon/other/buildhelp.png";
    ASSERT_TRUE(files.FullPath(name).ends_with(".ogg"));
    for (const char* made : {"audio/music/city.wav", "icon/other/buildhelp.jpg"})
        base::Files::WritePath(folder + "/" + made, "");
    base::TheFiles().Purge();
    EXPECT_EQ(files.FullPath(name), folder + "/audio/music/city.wav");
    EXPECT_EQ(files.FullPath(icon), folder + "/icon/other/buildhelp.jpg");
}

TEST_F(Delivered, TheGamesFontIsAFileOfTheGame) {
    const auto widths = [](Font& font) {
        std::string text;
        for (char32_t letter = U'a'; letter <= U'z'; ++letter)
            text += std::to_string(font.Advance(letter)) + " ";
        return text;
    };
    constexpr int size = 39;  // nobody has asked for it yet
    const std::string usual = widths(*Font::Get("", size));
    Font::PurgeUnused();
    std::filesystem::create_directories(folder + "/font");
    std::filesystem::copy("/usr/share/fonts/truetype/tlwg/Loma.ttf",
                          folder + "/font/NotoSansHans-Regular.ttf");
    base::TheFiles().Purge();
    const auto font = Font::Get("font/NotoSansHans-Regular.ttf", size), plain = Font::Get("", size);
    EXPECT_EQ(font, plain);
    EXPECT_NE(widths(*plain), usual);
    EXPECT_GE(plain->Advance(U'兵'), size) << "which it lacks";
}

TEST_F(Delivered, CharactersMayBePictures) {
    Deliver("font/digits_0.png", 64, 32);
    base::Files::WritePath(
        folder + "/font/digits.fnt",
        "info face=\"Some Face\" size=32\r\ncommon lineHeight=34 base=26 scaleW=64 scaleH=32 pages=1\r\n"
        "page id=0 file=\"digits_0.png\"\r\nchars count=2\r\n"
        "char id=42   x=0   y=0  width=20 height=30 xoffset=1 yoffset=2 xadvance=22 page=0 chnl=15\r\n"
        "char id=55 x=20 y=0 width=16 height=32 xoffset=0 yoffset=0 xadvance=17 page=0\r\n");
    base::TheFiles().Purge();
    const auto font = Font::Get("font/digits.fnt", 20);
    EXPECT_EQ(font, Font::Get("font/digits.fnt", 99));
    const Glyph& star = font->Find(U'*');
    EXPECT_EQ(star.advance, 22);
    EXPECT_EQ(star.offset, (base::Vec2{1, -32}));
    EXPECT_EQ(star.picture->size, (base::Size{20, 30}));
    EXPECT_EQ(star.picture->uv, (base::Rect{0, 0, 20 / 64.f, 30 / 32.f}));
    EXPECT_GT(font->Advance(U'8'), 5) << "which nobody has drawn";

    base::Files::WritePath(folder + "/font/broken.fnt", "info face=\"x\"\nchar id=1 x=0\n");
    base::TheFiles().Purge();
    EXPECT_GT(Font::Get("font/broken.fnt", 20)->Advance(U'8'), 5);
    Font::PurgeUnused();
}
