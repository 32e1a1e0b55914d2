#include "engine/skeleton.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "base/files.h"
#include "engine/engine.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"
#include "engine/skeletondata.h"

using namespace engine;

namespace {

const std::string knight = R"({
  "pictures": {"arm": [0, 0, 20, 40]},
  "bones": [{"name": "body", "at": [0, 40]}, {"name": "arm", "parent": "body", "at": [10, 0], "turn": 90}, {"name": "hand", "parent": "arm", "at": [0, 30]}],
  "slots": [{"bone": "arm", "picture": "arm"}],
  "animations": {
    "idle": {"seconds": 1, "bones": {"body": {"at": [[0, 0, 0, "line"], [1, 0, 10]]}}},
    "attack": {"seconds": 0.5, "bones": {"arm": {"turn": [[0, 0], [0.5, 90]]}}, "events": [[0.25, "sound", "sword"]]}
  }})";

struct SkeletonTest : testing::Test {
    std::shared_ptr<Scene> scene = New<Scene>("test");
    std::shared_ptr<Skeleton> figure =
        New<Skeleton>(std::make_shared<SkeletonData>(SkeletonData::Read(knight, "knight/skeleton.json")));
    std::string log;

    void SetUp() override {
        TheEngine().RunScene(scene);
        scene->AddChild(figure);
        Listen(*figure);
        figure->SetBlendTime(0);
    }
    void TearDown() override { TheEngine().PopScene(); }
    void Listen(Skeleton& skeleton) {
        skeleton.SetStartHandler([this](const SkeletonEvent& event) { log += "+" + event.animation; });
        skeleton.SetCompleteHandler([this](const SkeletonEvent& event) { log += "-" + event.animation; });
        skeleton.SetEventHandler(
            [this](const SkeletonEvent& event) { log += "!" + event.name + ":" + event.text; });
    }
};

void ExpectNear(Vec2 got, Vec2 wanted) {
    EXPECT_NEAR(got.x, wanted.x, 0.01);
    EXPECT_NEAR(got.y, wanted.y, 0.01);
}

}  // namespace

TEST_F(SkeletonTest, BonesStandInPlaceFromTheStartAndMove) {
    ExpectNear(figure->BonePosition("hand"), {40, 40});  // the arm is turned to the right
    ExpectNear(figure->BonePosition("none"), {0, 0});
    figure->Play("idle", true);
    figure->Advance(0.5);
    ExpectNear(figure->BonePosition("body"), {0, 45});
    figure->Advance(0.75);
    ExpectNear(figure->BonePosition("body"), {0, 42.5});

    figure->SetBlendTime(0.2);
    figure->Play("attack");
    figure->Advance(0.1);  // half of what idle did is left
    ExpectNear(figure->BonePosition("body"), {0, 40 + 3.5 / 2});
    figure->Play("attack", false, 1);
    figure->Stop(0);
    figure->Advance(1);
    ExpectNear(figure->BonePosition("hand"), {10, 10});
}

TEST_F(SkeletonTest, ReportsStartEventsAndEnd) {
    figure->Play("attack");
    figure->Queue("idle", true);
    EXPECT_EQ(log, "");  // nothing during the call itself
    TheEngine().Step(0.2);
    EXPECT_EQ(log, "+attack");
    figure->SetTimeScale(2);
    TheEngine().Step(0.2);
    EXPECT_EQ(log, "+attack!sound:sword-attack+idle");
    EXPECT_EQ(figure->Playing(), "idle");
    figure->Pause();
    TheEngine().Step(5);
    figure->Resume();
    TheEngine().Step(0.5);
    EXPECT_EQ(log, "+attack!sound:sword-attack+idle-idle");
}

TEST_F(SkeletonTest, ReportsOfWhatWasReplacedAreDropped) {
    figure->SetEventHandler([this](const SkeletonEvent&) {
        log += "!";
        figure->Play("idle");
    });
    figure->Play("attack");
    figure->Advance(10);
    EXPECT_EQ(log, "+attack!");
    Skeleton* last = figure.get();
    figure->SetCompleteHandler([last](const SkeletonEvent&) { last->RemoveFromParent(); });
    figure.reset();
    TheEngine().Step(2);
    EXPECT_TRUE(scene->Children().empty());
}

TEST_F(SkeletonTest, WhatIsMissingReportsItsEnd) {
    figure->Play("idle", true);
    TheEngine().Step(0);
    log.clear();
    figure->Play("dance", true);
    TheEngine().Step(0.1);
    EXPECT_EQ(log, "+dance-dance");
    EXPECT_EQ(figure->Playing(), "idle");

    log.clear();
    auto none = New<Skeleton>("skeleton/none/skeleton.json");
    Listen(*none);
    scene->AddChild(none);
    none->Play("Effect");
    TheEngine().Step(0);
    EXPECT_EQ(log, "+Effect-Effect");
    ExpectNear(none->BonePosition("hand"), {0, 0});
}

TEST_F(SkeletonTest, DrawsItsPartsMirroredToo) {
    TheEngine().SetScreen({1136, 640});
    auto soldier = New<Skeleton>("skeleton/soldier/1101/skeleton.json");
    soldier->SetPosition(500, 200);
    scene->AddChild(New<Skeleton>("skeleton/none/skeleton.json"));
    scene->AddChild(soldier);
    auto lit = [](int from, int to) {  // his sword reaches far to the left
        Pixels shot = Shot({1136, 640});
        int count = 0;
        for (int x = from; x < to; ++x)
            for (int y = 300; y < 440; ++y) count += shot.At(x, y)[0] > 100;
        return count;
    };
    EXPECT_GT(lit(430, 470), 50);
    EXPECT_EQ(lit(530, 570), 0);
    soldier->SetScale(-1, 1);
    EXPECT_GT(lit(530, 570), 50);
    EXPECT_EQ(lit(430, 470), 0);
    const int standing = lit(300, 700);
    soldier->Play("dead");
    TheEngine().Step(2);
    EXPECT_LT(lit(300, 700), standing * 2 / 3);  // he lies there, faintly
}

TEST(SkeletonData, NamesThePlaceOfAFault) {
    auto cause = [](const std::string& text) {
        try {
            SkeletonData::Read(text, "a/skeleton.json");
        } catch (const std::exception& error) {
            return std::string(error.what());
        }
        return std::string("none");
    };
    for (auto [text, wanted] : std::initializer_list<std::pair<const char*, const char*>>{
             {"{\n\"bones\": [,]}", "line 2"},
             {R"({"bones": [{"name": "a", "parent": "b"}]})", "a/skeleton.json: bone a: no bone is called b"},
             {R"({"slots": [{"picture": "a"}]})", "no picture is called a"},
             {R"({"animations": {"x": {"bones": {"a": {"at": [[0, 0, 0]]}}}}})", "animation x, bone a"},
             {R"({"bones": [{"name": "a"}], "animations": {"x": {"bones": {"a": {"at": [[0, 0]]}}}}})",
              "a key is"},
             {R"({"bones": [{"name": "a", "pos": [0, 0]}]})", "unknown field pos"}})
        EXPECT_NE(cause(text).find(wanted), std::string::npos) << cause(text);
}

TEST(SkeletonData, EverySkeletonOfTheGameReads) {
    int count = 0;
    for (const std::string& folder : base::TheFiles().SearchPaths()) {
        std::error_code error;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
            if (entry.path().filename() != "skeleton.json") continue;
            ++count;
            EXPECT_NO_THROW({
                SkeletonData data = SkeletonData::Read(*base::Files::ReadPath(entry.path()), entry.path());
                EXPECT_FALSE(data.animations.empty()) << entry.path();
            }) << entry.path();
        }
    }
    EXPECT_GT(count, 0);
}
