#include "engine/rendertexture.h"

#include <gtest/gtest.h>

#include "engine/canvas.h"
#include "engine/clipping.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/text.h"

using namespace engine;

namespace {

constexpr Color red{255, 0, 0}, green{0, 255, 0};

std::shared_ptr<ColorLayer> Box(Color color, Rect box) {
    auto layer = New<ColorLayer>(color, Size{box.width, box.height});
    layer->SetAnchor({0, 0});
    layer->SetPosition(box.x, box.y);
    return layer;
}

struct CanvasTest : testing::Test {
    std::shared_ptr<Scene> scene = New<Scene>();
    std::shared_ptr<Canvas> canvas = New<Canvas>();
    void SetUp() override {
        TheEngine().SetScreenSize({1136, 640});
        TheEngine().RunScene(scene);
        scene->AddChild(canvas);
    }
    void TearDown() override { TheEngine().PopScene(); }
    static Color At(int x, int y) {
        Pixels shot = TakeScreenshot({1136, 640});
        const uint8_t* c = shot.At(x, 639 - y);
        return {c[0], c[1], c[2]};
    }
};

}  // namespace

TEST(RenderTexture, KeepsItsContentUntilTheContextIsLost) {
    RenderTexture texture({20, 10}, 1);
    texture.Draw(*Box(red, {0, 0, 10, 5}));
    texture.Draw(*Box(green, {10, 0, 10, 5}), {}, false);
    auto look = [&](int x, int y) {
        Pixels all = texture.Read();
        return std::vector<int>(all.At(x, y), all.At(x, y) + 4);
    };
    using Pixel = std::vector<int>;
    EXPECT_EQ(look(5, 7), (Pixel{255, 0, 0, 255}));  // rows from the top
    EXPECT_EQ(look(15, 7), (Pixel{0, 255, 0, 255}));
    EXPECT_EQ(look(5, 2), (Pixel{0, 0, 0, 0}));

    TheEngine().HandleContextLoss();
    EXPECT_TRUE(texture.IsLost());
    EXPECT_EQ(look(5, 7), (Pixel{0, 0, 0, 0}));
    texture.Draw(*Box(green, {10, 0, 10, 5}), {}, false);
    EXPECT_FALSE(texture.IsLost());
    EXPECT_EQ(look(5, 7), (Pixel{0, 0, 0, 0}));
    EXPECT_EQ(look(15, 7), (Pixel{0, 255, 0, 255}));
}

TEST_F(CanvasTest, FadesItsChildrenAsOnePicture) {
    canvas->AddChild(Box(red, {100, 100, 100, 40}));
    canvas->AddChild(Box(green, {120, 100, 20, 40}));
    canvas->SetOpacity(128);
    EXPECT_EQ(At(110, 110), (Color{128, 0, 0}));
    EXPECT_EQ(At(130, 110), (Color{0, 128, 0}));  // the red box behind doesn't shine through
    EXPECT_EQ(canvas->Texture()->GetTexture()->Width(), 202);
    EXPECT_EQ(canvas->Texture()->GetTexture()->Height(), 82);
    TheEngine().HandleContextLoss();
    canvas->SetPosition(50, 0);
    canvas->AddChild(Box(red, {300, 100, 10, 10}));
    EXPECT_EQ(At(180, 110), (Color{0, 128, 0}));
    EXPECT_EQ(At(355, 105), (Color{128, 0, 0}));
}

TEST_F(CanvasTest, IsClippedLikeItsSiblings) {
    auto clipper = New<ClippingNode>(Box(red, {100, 100, 50, 50}));
    canvas->AddChild(Box(green, {0, 0, 400, 400}));
    canvas->Reparent(*clipper, 0);
    clipper->AddChild(Box(red, {140, 0, 400, 400}));
    scene->AddChild(clipper);
    EXPECT_EQ(At(110, 110), green);
    EXPECT_EQ(At(145, 110), red);
    EXPECT_EQ(At(90, 110), (Color{0, 0, 0}));
    EXPECT_EQ(At(160, 110), (Color{0, 0, 0}));
}

// A text in a dark signal colour, such as red, keeps the colour and gets a light edge, so that it is
// readable on a dark panel.
TEST_F(CanvasTest, TextsInDarkSignalColoursHaveALightEdge) {
    auto text = New<Text>("Too few", 30);
    text->SetPosition(568, 320);
    scene->AddChild(text);
    const auto hasWhite = [&](Color color) {
        text->SetSignalColor(color);
        const Pixels shot = TakeScreenshot({1136, 640});
        for (size_t i = 0; i < shot.pixels.size(); i += 4)
            if (shot.pixels[i] > 250 && shot.pixels[i + 1] > 250 && shot.pixels[i + 2] > 250) return true;
        return false;
    };
    EXPECT_TRUE(hasWhite(red));
    EXPECT_EQ(text->TextColor(), red);
    EXPECT_FALSE(hasWhite(green));
}
