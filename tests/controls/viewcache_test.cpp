#include "app/controls/viewcache.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"

using namespace engine;

TEST(ViewCache, CachedViewsLookTheSame) {
    TheEngine().SetScreenSize({1136, 640});
    auto scene = New<Scene>();
    TheEngine().RunScene(scene);
    auto panel = New<Node>(), part = New<Node>(), empty = New<Node>();
    panel->SetPosition(200, 100);
    panel->SetScale(2);
    panel->AddChild(part);
    panel->AddChild(empty);
    scene->AddChild(panel);
    part->SetPosition(10, 20);
    auto layer = New<ColorLayer>(Color{255, 0, 0}, Size{50, 20});
    part->AddChild(layer);
    Pixels plain = TakeScreenshot({1136, 640});

    EXPECT_EQ(BuildCacheTex(*empty), nullptr);
    EXPECT_EQ(CacheView(*empty), nullptr);
    EXPECT_EQ(empty->Parent(), panel.get());

    auto picture = BuildCacheTex(*part);
    panel->AddChild(picture);
    part->SetVisible(false);
    EXPECT_EQ(TakeScreenshot({1136, 640}).pixels, plain.pixels);

    picture->RemoveFromParent();
    part->SetVisible(true);
    ASSERT_TRUE(CacheView(*part));
    EXPECT_EQ(TakeScreenshot({1136, 640}).pixels, plain.pixels);
    layer->SetTint({0, 255, 0});  // the cached picture follows changes of its node
    EXPECT_NE(TakeScreenshot({1136, 640}).pixels, plain.pixels);
    TheEngine().PopScene();
}
