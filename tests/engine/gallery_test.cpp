#include "tools/gallery.h"

#include <gtest/gtest.h>

#include "base/log.h"
#include "engine/engine.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"
#include "script/script.h"

using namespace engine;

TEST(Gallery, ReleasesEverything) {
    TheEngine().SetScreenSize({1136, 640});
    auto open = [] {
        auto scene = New<Scene>();
        TheEngine().RunScene(scene);
        NodePtr page = MakeGallery();
        page->SetPosition(scene->GetSize().width / 2, scene->GetSize().height / 2);
        scene->AddChild(page);
        TheEngine().Step(0.1);
        return TakeScreenshot({284, 160});
    };
    auto held = [] {
        TheEngine().PopScene();
        TheEngine().Step(0);
        return std::tuple(Node::Count(), Texture::Count(), script::ReferenceCount(),
                          TheEngine().scheduler.Count());
    };
    int errors = base::ErrorCount();
    open();
    TheEngine().Step(5);  // waits until one-time work of the first opening has ended
    auto first = held();  // includes cached pictures and glyphs
    for (int i = 0; i < 100; ++i) {
        open();
        ASSERT_EQ(held(), first) << i;
    }
    EXPECT_EQ(base::ErrorCount(), errors);
}
