#include "engine/particlelist.h"

#include <gtest/gtest.h>

#include "base/files.h"
#include "engine/engine.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"

using namespace engine;

TEST(Particles, RunForTheirTimeAndEnd) {
    auto scene = New<Scene>();
    TheEngine().RunScene(scene);
    auto sparks = New<Particles>("particles/capture.plist"), none = New<Particles>("particles/none.plist");
    sparks->SetPosition(500, 300);
    scene->AddChild(sparks);
    scene->AddChild(none);
    TheEngine().Step(0.3);
    EXPECT_NEAR(static_cast<double>(sparks->Count()), 36, 2);
    EXPECT_FALSE(none->IsActive());
    Pixels shot = TakeScreenshot({1136, 640});
    EXPECT_GT(
        std::count_if(shot.pixels.begin(), shot.pixels.end(), [](uint8_t c) { return c > 100 && c < 255; }),
        100);
    TheEngine().Step(2);
    EXPECT_FALSE(sparks->IsActive());
    sparks->Start();
    TheEngine().Step(0.1);
    EXPECT_GT(sparks->Count(), 0u);
    TheEngine().PopScene();
}

TEST(Particles, EveryFileReadsAndFaultsAreNamed) {
    for (const std::string& file : base::TheFiles().List("particles"))
        EXPECT_NO_THROW(ParticleStyle::Read(*base::TheFiles().Read("particles/" + file), file));
    for (auto [text, cause] :
         {std::pair(R"({"speed": 3})", "a.json speed: "),
          std::pair(R"({"colour": 3})", "a.json colour: unknown setting"), std::pair("{", "a.json: ")}) {
        try {
            ParticleStyle::Read(text, "a.json");
            ADD_FAILURE() << text;
        } catch (const std::runtime_error& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with(cause)) << error.what();
        }
    }
}

TEST(Particles, FilesOfParticleEditorsAreRead) {
    std::string text = "<plist version=\"1.0\"><dict>";
    for (const auto& [key, value] : std::map<std::string, double>{{"maxParticles", 50},
                                                                  {"particleLifespan", 0.5},
                                                                  {"duration", -1},
                                                                  {"angle", 90},
                                                                  {"angleVariance", 10},
                                                                  {"speed", 60},
                                                                  {"speedVariance", 20},
                                                                  {"startColorRed", 0.5},
                                                                  {"startParticleSize", 12},
                                                                  {"finishParticleSize", -1},
                                                                  {"blendFuncDestination", 1}})
        text += "<key>" + key + "</key><real>" + std::to_string(value) + "</real>";
    const ParticleStyle style = ReadParticleList(
        text + "<key>textureFileName</key><string>spark.png</string></dict></plist>", "particles/a.plist");
    EXPECT_EQ(style.picture, "particles/spark.png");
    EXPECT_EQ(style.rate, 100);
    EXPECT_EQ(style.seconds, -1);
    EXPECT_EQ(style.direction.from, 80);
    EXPECT_EQ(style.speed.to, 80);
    EXPECT_EQ(style.lastSize.to, 12);
    EXPECT_EQ(style.firstColor.r, 127);
    EXPECT_EQ(style.blend, Blend::Add);
    EXPECT_ANY_THROW(ReadParticleList("<plist", "particles/a.plist"));
}
