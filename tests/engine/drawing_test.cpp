#include <gtest/gtest.h>

#include "base/log.h"
#include "engine/background.h"
#include "engine/engine.h"
#include "engine/gl.h"
#include "engine/program.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"
#include "engine/image.h"

using namespace engine;

namespace {

struct Drawing : testing::Test {
    std::shared_ptr<Scene> scene = New<Scene>();
    void SetUp() override {
        TheEngine().SetScreenSize({1136, 640});
        TheEngine().RunScene(scene);
    }
    static std::string At(const Pixels& image, int x, int y) {
        const uint8_t* p = image.At(x, image.height - 1 - y);
        char text[16];
        std::snprintf(text, sizeof text, "%02x%02x%02x", p[0], p[1], p[2]);
        return text;
    }
    std::shared_ptr<ColorLayer> Add(Color color, Rect box) {
        auto layer = New<ColorLayer>(color, Size{box.width, box.height});
        layer->SetAnchor({0, 0});
        layer->SetPosition(box.x, box.y);
        scene->AddChild(layer);
        return layer;
    }
};

}  // namespace

TEST_F(Drawing, LayersAreDrawnAtTheirPlaceAndBlended) {
    Add({255, 0, 0}, {100, 50, 100, 100});
    auto half = Add({0, 0, 255}, {150, 50, 100, 100});
    half->SetOpacity(128);
    half->SetCascadeOpacity(true);
    Pixels shot = TakeScreenshot({1136, 640});
    EXPECT_EQ(At(shot, 110, 60), "ff0000");
    EXPECT_EQ(At(shot, 160, 60), "7f0080");
    EXPECT_EQ(At(shot, 99, 60), "000000");
    EXPECT_EQ(At(shot, 110, 151), "000000");
    EXPECT_EQ(At(TakeScreenshot({568, 320}), 55, 30), "ff0000");
}

TEST_F(Drawing, LabelsShowEveryWritingSystemAndKnowTheirSize) {
    auto text = New<Label>("城市 City เมือง 도시 城", 30);
    EXPECT_GT(text->GetSize().width, 250);
    EXPECT_FLOAT_EQ(text->GetSize().height, 36);
    auto wrapped = New<Label>("英雄的星级越高，可学习的技能越多。", 20);
    wrapped->SetWrapWidth(161);
    EXPECT_EQ(wrapped->LineCount(), 3);
    EXPECT_LE(wrapped->GetSize().width, 161);
    auto words = New<Label>("The more stars a hero has", 20);
    words->SetWrapWidth(120);
    EXPECT_GE(words->LineCount(), 2);
    auto shrunk = New<Label>("A title that is much too long", 30);
    shrunk->SetArea({150, 36}, true);
    EXPECT_LE(shrunk->TextSize().width, 151);
    text->SetOutline({0, 0, 0}, 2);
    text->SetTextColor({255, 220, 120});
    float y = 500;
    for (auto& label : {text, wrapped, words, shrunk}) {
        label->SetPosition(400, y -= 90);
        scene->AddChild(label);
    }
    Pixels shot = TakeScreenshot({1136, 640});
    size_t lit = 0;
    for (size_t i = 0; i < shot.pixels.size(); i += 4) lit += shot.pixels[i] > 128;
    EXPECT_GT(lit, 3000u);
    if (const char* path = std::getenv("SHOT")) SaveScreenshot(path);
}

TEST_F(Drawing, TextsAreHiddenUntilTheyHaveValues) {
    auto text = New<Label>();
    auto rich = New<RichText>();
    scene->AddChild(text);
    scene->AddChild(rich);
    text->SetPosition(400, 300);
    rich->SetPosition(400, 300);
    const auto isDrawn = [] {
        const Pixels shot = TakeScreenshot({1136, 640}), bare(1136, 640);
        for (size_t i = 0; i < shot.pixels.size(); i += 4)
            if (shot.pixels[i] != bare.pixels[i]) return true;
        return false;
    };
    const auto waits = [&](auto& node) {
        // In the last case a player's name is "{1}".
        for (const auto& [layout, filled] :
             {std::pair("{1}/{2}", "3/5"), {"第{1}名", "第4名"}, {"{1}", "{1}"}}) {
            node.SetTemplate(layout);
            EXPECT_FALSE(isDrawn()) << layout;
            node.SetText(filled);
            EXPECT_TRUE(isDrawn()) << layout;
        }
        node.SetTemplate("{城市}");  // not a placeholder
        EXPECT_TRUE(isDrawn());
        node.SetText("");
    };
    waits(*text);
    waits(*rich);
}

TEST_F(Drawing, SlicedPicturesKeepTheirEdges) {
    Pixels image(30, 30);
    for (int y = 0; y < 30; ++y)
        for (int x = 0; x < 30; ++x) {
            bool edge = x < 10 || y < 10 || x >= 20 || y >= 20;
            uint8_t pixel[] = {static_cast<uint8_t>(edge ? 255 : 0), static_cast<uint8_t>(edge ? 0 : 255), 0,
                               255};
            std::copy(std::begin(pixel), std::end(pixel), image.At(x, y));
        }
    auto picture =
        std::make_shared<const Picture>(Picture{std::make_shared<Texture>(image), {0, 0, 1, 1}, {30, 30}});
    auto sprite = New<Sprite>(picture);
    sprite->SetSlice(10);
    sprite->SetSize({200, 100});
    sprite->SetAnchor({0, 0});
    scene->AddChild(sprite);
    Pixels shot = TakeScreenshot({1136, 640});
    EXPECT_EQ(At(shot, 5, 50), "ff0000");
    EXPECT_EQ(At(shot, 25, 50), "00ff00");
    EXPECT_EQ(At(shot, 175, 75), "00ff00");
    EXPECT_EQ(At(shot, 195, 50), "ff0000");
}

// Each quarter of the picture has its own colour. At each corner of the screen exactly one quarter is
// visible.
TEST_F(Drawing, PicturesBeyondTheEdgesShowTheRightPart) {
    Pixels quarters(2, 2);
    constexpr uint8_t colors[4][4] = {
        {255, 0, 0, 255}, {0, 255, 0, 255}, {0, 0, 255, 255}, {255, 255, 255, 255}};
    std::memcpy(quarters.pixels.data(), colors, sizeof colors);
    auto sprite = New<Sprite>(std::make_shared<const Picture>(
        Picture{std::make_shared<Texture>(quarters), {0, 0, 1, 1}, {200, 200}}));
    scene->AddChild(sprite);
    auto shows = [&](float x, float y) {
        sprite->SetPosition(x, y);
        return At(TakeScreenshot({1136, 640}), x == 0 ? 80 : 1055, y == 0 ? 80 : 559);
    };
    const std::string red = "ff0000", green = "00ff00", blue = "0000ff", white = "ffffff";
    for (bool mirrored : {false, true}) {
        sprite->SetScale(mirrored ? -1.f : 1.f, 1);
        EXPECT_EQ(shows(0, 0), mirrored ? red : green);
        EXPECT_EQ(shows(1136, 0), mirrored ? green : red);
        EXPECT_EQ(shows(0, 640), mirrored ? blue : white);
        EXPECT_EQ(shows(1136, 640), mirrored ? white : blue);
    }
}

TEST_F(Drawing, TheWindowShowsTheSameAsAScreenshot) {
    Add({255, 0, 0}, {0, 0, 20, 40});
    Add({0, 0, 255}, {20, 20, 20, 20});
    TheEngine().Draw();
    Pixels shown(40, 40), shot = TakeScreenshot({1136, 640});
    glReadPixels(0, 0, 40, 40, GL_RGBA, GL_UNSIGNED_BYTE, shown.pixels.data());  // rows from the bottom
    for (auto [x, y] : {std::pair{10, 10}, {10, 30}, {30, 30}, {30, 10}})
        EXPECT_EQ(At(shown, x, 39 - y), At(shot, x, y));
}

TEST_F(Drawing, RecoversFromALostContext) {
    auto label = New<Label>("盾", 60);
    label->SetPosition(100, 100);
    scene->AddChild(label);
    auto picture = New<Image>("art/panel.png");
    picture->SetPosition(300, 100);
    scene->AddChild(picture);
    Atlas atlas;
    Pixels white(20, 20);
    std::fill(white.pixels.begin(), white.pixels.end(), 255);
    const auto missing = []() -> Pixels { throw std::runtime_error("no such file"); };
    const PicturePtr deleted = atlas.Pack(white, missing);
    scene->AddChild(New<Sprite>(atlas.Pack(white)));
    scene->AddChild(New<Sprite>(std::make_shared<const Picture>(
        Picture{std::make_shared<Texture>(Pixels(20, 20), missing), {0, 0, 1, 1}, {20, 20}})));
    TakeScreenshot({1136, 640});  // the software renderer rounds colours differently in its first picture
    Pixels before = TakeScreenshot({1136, 640});
    constexpr unsigned most = 10'000;
    for (unsigned id = 1; id < most; ++id) {  // deletes everything that the context holds
        glDeleteTextures(1, &id);
        glDeleteFramebuffers(1, &id);
        glDeleteRenderbuffers(1, &id);
        glDeleteProgram(id);
    }
    TheEngine().HandleContextLoss();
    EXPECT_EQ(TakeScreenshot({1136, 640}).pixels, before.pixels);
}

TEST_F(Drawing, SeveralTexturesShareADrawCall) {
    for (int i = 0; i < 10; ++i) {
        Pixels image(1, 1);
        uint8_t pixel[] = {static_cast<uint8_t>(20 * i), 255, 90, 255};
        std::copy(std::begin(pixel), std::end(pixel), image.At(0, 0));
        auto sprite = New<Sprite>(
            std::make_shared<const Picture>(Picture{std::make_shared<Texture>(image), {0, 0, 1, 1}, {1, 1}}));
        sprite->SetSize({60, 60});
        sprite->SetPosition(100 + 40 * static_cast<float>(i), 100);  // each covers a part of the one before
        scene->AddChild(sprite);
    }
    auto shotWith = [](int textures) {
        Program::textureLimit = textures;
        TheEngine().Draw();
        return std::pair{TakeScreenshot({1136, 640}).pixels, TheEngine().DrawCalls()};
    };
    auto [together, fewCalls] = shotWith(Program::maximumTextures);
    auto [apart, manyCalls] = shotWith(1);
    Program::textureLimit = 0;
    EXPECT_EQ(fewCalls, 2);
    EXPECT_EQ(manyCalls, 10);
    EXPECT_TRUE(together == apart);
}

TEST_F(Drawing, ABrokenShaderIsReportedOnceAndIgnored) {
    static Program broken(Program::defaultVertex, "void main() { nonsense }");
    Add({255, 0, 0}, {100, 50, 100, 100})->SetProgram(&broken);
    const size_t flaws = base::ReportedFlaws().size();
    for (int i = 0; i < 2; ++i) EXPECT_EQ(At(TakeScreenshot({1136, 640}), 110, 60), "ff0000");
    EXPECT_EQ(base::ReportedFlaws().size(), flaws + 1);
}

TEST_F(Drawing, ANodesShaderDoesntAffectItsChildren) {
    const auto panel = Add({255, 0, 0}, {100, 50, 100, 100});
    const auto part = New<ColorLayer>(Color{255, 0, 0}, Size{20, 20});
    part->SetAnchor({0, 0});
    panel->AddChild(part);
    panel->SetOwnProgram(&Program::Grey());
    Pixels shot = TakeScreenshot({1136, 640});
    EXPECT_NE(At(shot, 150, 100), "ff0000");
    EXPECT_EQ(At(shot, 110, 60), "ff0000");
    panel->SetProgram(&Program::Grey());
    EXPECT_NE(At(TakeScreenshot({1136, 640}), 110, 60), "ff0000");
}

// Every other column is black. Sampling that skips pixels would show stripes or only one of the two colours.
TEST_F(Drawing, ShrunkPicturesAverageTheirPixels) {
    Pixels stripes(128, 128);
    for (int y = 20; y < 128; ++y)
        for (int x = 0; x < 128; ++x) {
            uint8_t light = x % 2 ? 200 : 0, pixel[] = {light, light, light, 255};
            std::copy(std::begin(pixel), std::end(pixel), stripes.At(x, y));
        }
    Atlas atlas;
    auto sprite = New<Sprite>(atlas.Pack(stripes));
    sprite->SetAnchor({0, 0});
    sprite->SetSize({16, 16});
    scene->AddChild(sprite);
    RunJobsImmediately(true);
    TakeScreenshot({1136, 640});  // the reduced picture is created on first use
    TheEngine().Step(0);
    RunJobsImmediately(false);
    Pixels shot = TakeScreenshot({1136, 640});
    for (int x = 2; x < 14; ++x) EXPECT_EQ(At(shot, x, 5), "646464");
    EXPECT_EQ(At(shot, 8, 15), "000000");  // the upper rows are transparent
    sprite->SetSize({128, 128});
    shot = TakeScreenshot({1136, 640});
    EXPECT_EQ(At(shot, 7, 50) + At(shot, 8, 50), "c8c8c8000000");
    EXPECT_EQ(At(shot, 7, 107) + At(shot, 7, 108), "c8c8c8000000");
}

TEST(Atlas, ReusesThePlaceOfADeletedPicture) {
    Atlas atlas;
    Pixels large(500, 500), small(450, 450);
    std::fill(large.pixels.begin(), large.pixels.end(), 255);
    std::vector<PicturePtr> pictures;
    for (int i = 0; i < 5; ++i) pictures.push_back(atlas.Pack(large));
    EXPECT_EQ(atlas.PageCount(), 2u);
    Rect place = pictures[1]->uv;
    pictures[1] = atlas.Pack(large);  // the old picture is released after the new one is packed
    EXPECT_EQ(atlas.PageCount(), 2u);
    PicturePtr next = atlas.Pack(small);
    EXPECT_EQ(next->uv.x, place.x);
    EXPECT_EQ(next->uv.y, place.y);
    pictures.clear();
    atlas.PurgeUnused();
    EXPECT_EQ(atlas.PageCount(), 1u);
    next.reset();
    atlas.PurgeUnused();
    EXPECT_EQ(atlas.PageCount(), 0u);
}

TEST_F(Drawing, RemainingPicturesAreMovedToFewerPages) {
    Atlas atlas;
    Pixels filler(500, 500), coin(20, 30);
    std::fill(coin.pixels.begin(), coin.pixels.end(), 255);
    std::vector<PicturePtr> gone;
    for (int i = 0; i < 3; ++i) {
        for (uint8_t& byte : coin.pixels) byte = static_cast<uint8_t>(255 - i);
        auto sprite = New<Sprite>(atlas.Pack(coin));
        sprite->SetAnchor({0, 0});
        sprite->SetPosition(static_cast<float>(i) * 40, 0);
        scene->AddChild(sprite);
        for (int page = 0; page < 4; ++page) gone.push_back(atlas.Pack(filler));
    }
    EXPECT_GT(atlas.PageCount(), 2u);
    const Pixels before = TakeScreenshot({1136, 640});
    for (const PicturePtr& picture : gone) picture->texture->Id();
    gone.clear();
    atlas.PurgeUnused();
    EXPECT_EQ(atlas.PageCount(), 1u);
    EXPECT_EQ(TakeScreenshot({1136, 640}).pixels, before.pixels);
}

TEST_F(Drawing, StatisticsAreDrawnOverTheScene) {
    TheEngine().Draw();
    EXPECT_EQ(TheEngine().DrawCalls(), 0);
    TheEngine().showsStatistics = true;
    TheEngine().Draw();
    TheEngine().showsStatistics = false;
    EXPECT_GT(TheEngine().DrawCalls(), 0);  // several calls if the letters are on several atlas pages
}
