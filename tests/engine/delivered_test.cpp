// Files that an artist adds to the resource folder replace the game's own pictures, sounds and fonts.
#include <gtest/gtest.h>
#include <unistd.h>
#include <zlib.h>

#include <filesystem>
#include <set>
#include <thread>

#include "base/files.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/font.h"
#include "engine/picture.h"

using namespace engine;

namespace {

struct Delivered : testing::Test {
    std::string folder = std::filesystem::temp_directory_path() / ("delivered" + std::to_string(getpid()));
    void SetUp() override { base::TheFiles().AddSearchPath(folder, true); }
    void TearDown() override {
        std::filesystem::remove_all(folder);
        base::TheFiles().ForgetFoundPaths();
    }
    void Deliver(const std::string& name, int width, int height) const {
        std::filesystem::create_directories(std::filesystem::path(folder + "/" + name).parent_path());
        WritePng(Pixels(width, height), folder + "/" + name);
        base::TheFiles().ForgetFoundPaths();
    }
};

}  // namespace

TEST_F(Delivered, PicturesReplaceDrawnOnes) {
    const std::string icon = "icon/other/buildhelp.png";  // other tests don't keep it loaded
    ASSERT_TRUE(base::TheFiles().FullPath(icon).ends_with(".svg"));
    Deliver("icon/other/buildhelp.png", 90, 80);
    EXPECT_EQ(base::TheFiles().FullPath(icon), folder + "/icon/other/buildhelp.png");
    EXPECT_EQ(ReadPixels(icon).density, 1);

    Deliver("icon/other/buildhelp@2x.png", 180, 160);
    EXPECT_EQ(ReadPixels(icon).width, 180);
    EXPECT_EQ(MeasurePixels(icon).height, 160);
    EXPECT_EQ(ThePictures().Get(icon)->size, (base::Size{90, 80}));

    Deliver("spritesheets/delivered/mark/one@2x.png", 20, 20);
    ThePictures().LoadSheet("spritesheets/delivered.plist");
    EXPECT_EQ(ThePictures().Get("mark/one.png")->size, (base::Size{10, 10}));
    ThePictures().RemoveSheet("spritesheets/delivered.plist");
    ThePictures().Remove(icon);
}

TEST_F(Delivered, FilesOfAnyFormatReplaceTheGamesOwn) {
    const base::Files& files = base::TheFiles();
    const std::string name = "audio/music/city.mp3", icon = "icon/other/buildhelp.png";
    ASSERT_TRUE(files.FullPath(name).ends_with(".ogg"));
    for (const char* made : {"audio/music/city.wav", "icon/other/buildhelp.jpg"})
        base::Files::WritePath(folder + "/" + made, "");
    base::TheFiles().ForgetFoundPaths();
    EXPECT_EQ(files.FullPath(name), folder + "/audio/music/city.wav");
    EXPECT_EQ(files.FullPath(icon), folder + "/icon/other/buildhelp.jpg");
}

// Sheets as common tools pack them: with trimmed, rotated and duplicate pictures. The plist uses the field
// names of both versions of its format.
TEST_F(Delivered, SheetsMayBePacked) {
    Pixels texture(8, 8);
    const auto dot = [&texture](int x, int y, uint8_t red) {
        texture.At(x, y)[0] = red;
        texture.At(x, y)[3] = 255;
    };
    dot(0, 0, 10), dot(1, 0, 20), dot(2, 0, 30);  // not rotated
    dot(7, 2, 10), dot(7, 3, 20), dot(7, 4, 30);  // rotated clockwise
    std::filesystem::create_directories(folder + "/spritesheets/packed/pack");
    WritePng(texture, folder + "/spritesheets/packed.png");
    const std::string head =
        "<?xml version=\"1.0\"?><!DOCTYPE plist><plist version=\"1.0\"><dict><key>frames</key><dict>";
    base::Files::WritePath(
        folder + "/spritesheets/packed.plist",
        head +
            "<key>pack/flat.png</key><dict><key>frame</key><string>{{0,0},{3,1}}</string><key>offset</key><string>{1,-1}</string>"
            "<key>rotated</key><false/><key>sourceSize</key><string>{5,5}</string></dict>"
            "<key>pack/turned.png</key><dict><key>textureRect</key><string>{{7,2},{3,1}}</string>"
            "<key>spriteOffset</key><string>{-1,2}</string><key>textureRotated</key><true/>"
            "<key>spriteSourceSize</key><string>{5,5}</string><key>aliases</key><array><string>pack/same.png</string></array></dict>"
            "<key>pack/nowhere.png</key><dict><key>frame</key><string>{{nan,0},{3,1}}</string><key>offset</key><string>{nan,inf}</string></dict>"
            "<key>pack/outside.png</key><dict><key>frame</key><string>{{6,6},{9,9}}</string></dict></dict>"
            "<key>metadata</key><dict><key>textureFileName</key><string>packed.png</string></dict></dict></plist>");
    Deliver("spritesheets/packed/pack/single.png", 6, 6);
    const auto dots = [](const char* frame) {
        const Pixels image = ReadPixels(std::string("spritesheets/packed.plist#") + frame);
        std::string found = base::Format("%d x %d:", image.width, image.height);
        for (int y = 0; y < image.height; ++y)
            for (int x = 0; x < image.width; ++x)
                if (image.At(x, y)[3]) found += base::Format(" %d at %d,%d", image.At(x, y)[0], x, y);
        return found;
    };
    EXPECT_EQ(dots("pack/flat.png"), "5 x 5: 10 at 2,3 20 at 3,3 30 at 4,3");
    EXPECT_EQ(dots("pack/nowhere.png"), "3 x 1: 10 at 0,0 20 at 1,0 30 at 2,0");
    EXPECT_EQ(dots("pack/turned.png"), "5 x 5: 10 at 0,0 20 at 1,0 30 at 2,0");

    const std::string sheet = "spritesheets/packed.plist";
    ThePictures().LoadSheet(sheet);
    EXPECT_EQ(ThePictures().Get("pack/same.png")->size, (base::Size{5, 5}));
    EXPECT_EQ(ThePictures().Get("pack/single.png")->size, (base::Size{6, 6}))
        << "a picture in the folder beside the sheet is found, too";
    EXPECT_FALSE(ThePictures().HasFrame("pack/outside.png"));
    base::Files::WritePath(folder + "/" + sheet,
                           head +
                               "<key>pack/flat.png</key><dict><key>frame</key><string>{{0,0},{4,2}}</string>"
                               "</dict></dict></dict></plist>");
    ThePictures().Forget();
    ThePictures().LoadSheet(sheet);
    EXPECT_EQ(ThePictures().Get("pack/flat.png")->size, (base::Size{4, 2}))
        << "the sheet of an update replaces the packaged one";
    ThePictures().RemoveSheet(sheet);

    base::Files::WritePath(folder + "/spritesheets/torn.plist", head + "<key>tear/");
    Deliver("spritesheets/torn/tear/single.png", 7, 7);
    ThePictures().LoadSheet("spritesheets/torn.plist");
    EXPECT_EQ(ThePictures().Get("tear/single.png")->size, (base::Size{7, 7}));
    ThePictures().RemoveSheet("spritesheets/torn.plist");

    base::TheFiles().SetVariants({{sheet, "spritesheets/packed__en.plist"}});
    EXPECT_EQ(base::TheFiles().ExistingVariantOf(sheet), sheet)
        << "a language without a sheet of its own uses the common one";
    base::Files::WritePath(folder + "/spritesheets/packed__en.plist", head);
    base::TheFiles().ForgetFoundPaths();
    EXPECT_EQ(base::TheFiles().ExistingVariantOf(sheet), "spritesheets/packed__en.plist");
    base::TheFiles().SetVariants({});
}

TEST_F(Delivered, FaultsAreReportedOnTheMainThread) {
    base::Files::WritePath(folder + "/spritesheets/broken.plist", "<plist");
    base::Files::WritePath(folder + "/spritesheets/broken/tear.png", "no picture");
    base::TheFiles().ForgetFoundPaths();
    std::set<std::thread::id> tellers;
    const base::PrintFunc print =
        base::SetPrintFunc([&](const std::string&) { tellers.insert(std::this_thread::get_id()); });
    bool isLoaded = false;
    ThePictures().LoadSheetInBackground("spritesheets/broken.plist", [&] { isLoaded = true; });
    while (!isLoaded) TheEngine().RunFrame();
    TheEngine().RunFrame();
    base::SetPrintFunc(print);
    EXPECT_EQ(tellers, std::set{std::this_thread::get_id()});
    ThePictures().RemoveSheet("spritesheets/broken.plist");
}

TEST_F(Delivered, TexturesMayBeInFormatsOfPhones) {
    const auto word = [](uint32_t value) {
        std::string bytes;
        for (int i = 0; i < 4; ++i, value >>= 8) bytes += static_cast<char>(value);
        return bytes;
    };
    const std::string pixels = {'\x0f', '\xf0', '\x88', '\x08'};  // 16 bits each: red first, alpha last
    const std::string head = "PVR\3" + word(0) + "rgba\4\4\4\4" + word(0) + word(0) + word(1) + word(2);
    const std::string plain = head + word(1) + word(1) + word(1) + word(1) + word(0) + pixels;
    std::string packed(compressBound(plain.size()), 0);
    uLongf size = packed.size();
    compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(plain.data()),
             plain.size());
    const std::string older =
        word(52) + word(1) + word(2) + word(0) + word(0x10) + std::string(24, 0) + "PVR!" + word(1) + pixels;
    for (const std::string& content :
         {plain, std::string("CCZ!") + std::string(12, 0) + packed.substr(0, size), older}) {
        const Pixels image = DecodePixels(content);
        ASSERT_EQ(image.width, 2);
        EXPECT_EQ(image.pixels, (std::vector<uint8_t>{255, 0, 0, 255, 0, 73, 73, 136})) << content.size();
    }
    for (size_t length = 0; length < older.size(); ++length)
        EXPECT_ANY_THROW(DecodePixels(older.substr(0, length)));
    for (size_t length = 4; length < plain.size(); ++length)
        EXPECT_ANY_THROW(DecodePixels(plain.substr(0, length)));
}

TEST_F(Delivered, AFontReplacesTheGamesOwn) {
    const auto widths = [](Font& font) {
        std::string text;
        for (char32_t letter = U'a'; letter <= U'z'; ++letter)
            text += std::to_string(font.Advance(letter)) + " ";
        return text;
    };
    constexpr int size = 39;  // no font of this size is loaded yet
    const std::string usual = widths(*Font::Get("", size));
    Font::PurgeUnused();
    std::filesystem::create_directories(folder + "/font");
    std::filesystem::copy("/usr/share/fonts/truetype/tlwg/Loma.ttf",
                          folder + "/font/NotoSansHans-Regular.ttf");
    base::TheFiles().ForgetFoundPaths();
    const auto font = Font::Get("font/NotoSansHans-Regular.ttf", size), plain = Font::Get("", size);
    EXPECT_EQ(font, plain);
    EXPECT_NE(widths(*plain), usual);
    EXPECT_GE(plain->Advance(U'兵'), size) << "a character that the font lacks comes from another font";
}

TEST_F(Delivered, CharactersMayBePictures) {
    Deliver("font/digits_0.png", 64, 32);
    base::Files::WritePath(
        folder + "/font/digits.fnt",
        "info face=\"Some Face\" size=32\r\ncommon lineHeight=34 base=26 scaleW=64 scaleH=32 pages=1\r\n"
        "page id=0 file=\"digits_0.png\"\r\nchars count=2\r\n"
        "char id=42   x=0   y=0  width=20 height=30 xoffset=1 yoffset=2 xadvance=22 page=0 chnl=15\r\n"
        "char id=55 x=20 y=0 width=16 height=32 xoffset=0 yoffset=0 xadvance=17 page=0\r\n");
    base::TheFiles().ForgetFoundPaths();
    const auto font = Font::Get("font/digits.fnt", 20);
    EXPECT_EQ(font, Font::Get("font/digits.fnt", 99));
    const Glyph& star = font->Find(U'*');
    EXPECT_EQ(star.advance, 22);
    EXPECT_EQ(star.offset, (base::Vec2{1, -32}));
    EXPECT_EQ(star.picture->size, (base::Size{20, 30}));
    EXPECT_EQ(star.picture->uv, (base::Rect{0, 0, 20 / 64.f, 30 / 32.f}));
    EXPECT_GT(font->Advance(U'8'), 5) << "a character without a picture comes from another font";

    base::Files::WritePath(folder + "/font/broken.fnt", "info face=\"x\"\nchar id=1 x=0\n");
    base::TheFiles().ForgetFoundPaths();
    EXPECT_GT(Font::Get("font/broken.fnt", 20)->Advance(U'8'), 5);
    Font::PurgeUnused();
}
