#include "engine/shapes.h"

#include <gtest/gtest.h>

#include "engine/clipping.h"
#include "engine/engine.h"
#include "engine/radialprogress.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"

using namespace engine;

namespace {

constexpr Color red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255};

struct ShapesTest : testing::Test {
    std::shared_ptr<Scene> scene = New<Scene>();
    void SetUp() override {
        TheEngine().SetScreenSize({1136, 640});
        TheEngine().RunScene(scene);
    }
    void TearDown() override { TheEngine().PopScene(); }
    // Returns one letter for the colour at each point; y points up.
    static std::string Look(std::initializer_list<Vec2> points) {
        Pixels shot = TakeScreenshot({1136, 640});
        std::string text;
        for (Vec2 p : points) {
            const uint8_t* c = shot.At(static_cast<int>(p.x), 639 - static_cast<int>(p.y));
            text += c[0] > 127 ? 'r' : c[1] > 127 ? 'g' : c[2] > 127 ? 'b' : '.';
        }
        return text;
    }
    static std::shared_ptr<Shapes> Box(const Rect& box, Color color) {
        auto shapes = New<Shapes>();
        shapes->AddBox(box, color);
        return shapes;
    }
};

}  // namespace

TEST_F(ShapesTest, FillsHollowPolygonsAndDrawsEdges) {
    auto shapes = New<Shapes>();
    // An L, listed clockwise, and a box with an outline.
    shapes->AddPolygon({{100, 200}, {120, 200}, {120, 120}, {200, 120}, {200, 100}, {100, 100}}, red);
    shapes->AddBox({300, 100, 50, 50}, red, 6, green);
    shapes->AddLine({400, 100}, {500, 100}, 10, blue);
    scene->AddChild(shapes);
    EXPECT_EQ(
        Look(
            {{110, 190}, {190, 110}, {150, 150}, {325, 125}, {298, 125}, {302, 149}, {450, 103}, {450, 107}}),
        "rr.rggb.");
}

TEST_F(ShapesTest, AnEdgeIsVisibleAtAnyScale) {
    for (float x = 0; x < 4; ++x) {
        auto shapes = New<Shapes>();
        shapes->AddBox({0, 0, 100, 100}, {}, 1, red);
        shapes->SetScale(0.3f);
        shapes->SetPosition(100 + x * 50.3f, 100);
        scene->AddChild(shapes);
    }
    const Pixels shot = TakeScreenshot({1136, 640});
    const auto isRed = [&](int x) {
        return shot.At(x, 639 - 115)[1] < 127 && shot.At(x, 639 - 115)[0] > 127;
    };
    int edges = 0;  // some drivers colour two pixels of an edge
    for (int x = 90; x < 300; ++x) edges += isRed(x) && !isRed(x - 1);
    EXPECT_EQ(edges, 8);
}

TEST_F(ShapesTest, StencilsCanBeNested) {
    auto outer = New<ClippingNode>(Box({100, 100, 100, 100}, red)),
         inner = New<ClippingNode>(Box({150, 50, 100, 100}, red));
    outer->AddChild(Box({0, 0, 400, 400}, green));
    outer->AddChild(inner);
    inner->AddChild(Box({0, 0, 400, 400}, blue));
    scene->AddChild(outer);
    std::initializer_list<Vec2> points{{110, 110}, {160, 110}, {160, 60}, {160, 160}, {220, 110}};
    EXPECT_EQ(Look(points), "gb.g.");
    scene->AddChild(Box({600, 100, 10, 10}, red));  // later nodes aren't clipped
    EXPECT_EQ(Look({{605, 105}}), "r");
}

TEST_F(ShapesTest, ProgressTurnsClockwiseFromTheTop) {
    Pixels white(2, 2);
    std::fill(white.pixels.begin(), white.pixels.end(), 255);
    Image image(
        std::make_shared<const Picture>(Picture{std::make_shared<Texture>(white), {0, 0, 1, 1}, {100, 100}}));
    auto progress = New<RadialProgress>(image);
    progress->SetPosition(150, 150);
    scene->AddChild(progress);
    std::initializer_list<Vec2> quarters{{190, 160}, {190, 110}, {110, 110}, {110, 190}};
    for (auto [percent, look] :
         {std::pair(0, "...."), std::pair(30, "r..."), std::pair(60, "rr.."), std::pair(200, "rrrr")}) {
        progress->SetPercentage(static_cast<float>(percent));
        EXPECT_EQ(Look(quarters), look) << percent;
    }
}
