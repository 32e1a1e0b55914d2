#include "engine/skeleton.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "base/files.h"
#include "engine/engine.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"
#include "engine/skeletondata.h"
#include "engine/skeletonpose.h"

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

// ---- as animation tools export them

namespace {

const std::string atlas = R"(
skeleton.png
size: 64, 32
part
  rotate: true
  xy: 10, 4
  size: 20, 8
  orig: 30, 10
  offset: 5, 2
)";

std::string Exported(const std::string& skins, const std::string& wave) {
    return R"({"bones": [{"name": "root"}, {"name": "goal", "parent": "root", "x": 30, "y": 30},
                  {"name": "arm", "parent": "root", "x": 10, "rotation": 90, "length": 30},
                  {"name": "forearm", "parent": "arm", "x": 30, "length": 30}, {"name": "hand", "parent": "forearm", "x": 30}],
        "slots": [{"name": "arm", "bone": "arm", "attachment": "part", "color": "ffffff80"}],
        "ik": [{"name": "reach", "bones": ["arm", "forearm"], "target": "goal", "mix": 0}],
        "skins": )" +
           skins + R"(,
        "animations": {"wave": {"bones": {"arm": {"rotate": )" +
           wave + R"(}}},
                       "reach": {"ik": {"reach": [{"mix": 1}]}, "slots": {"arm": {"attachment": [{"time": 0.5, "name": null}]}}}}})";
}

const std::string region = R"({"arm": {"part": {"x": 15, "width": 30, "height": 10}}})";

}  // namespace

TEST(ExportedSkeleton, MovesAlikeInAllFormsOfItsFile) {
    for (const auto& [version, skins, wave] : std::initializer_list<std::array<std::string, 3>>{
             {"3.4.02", R"({"default": )" + region + "}",
              R"([{"time": 0, "angle": 350, "curve": [0.5, 0, 0.5, 1]}, {"time": 1, "angle": 80}])"},
             {"3.8.99", R"([{"name": "default", "attachments": )" + region + "}]",
              R"([{"angle": -10, "curve": 0.5, "c3": 0.5}, {"time": 1, "angle": 80}])"},
             {"4.2.22", R"([{"name": "default", "attachments": )" + region + "}]",
              R"([{"value": -10, "curve": [0.5, -10, 0.5, 80]}, {"time": 1, "value": 80}])"}}) {
        SCOPED_TRACE(version);
        auto figure = New<Skeleton>(std::make_shared<SkeletonData>(
            SkeletonData::Read(Exported(skins, wave), "a/skeleton.json", atlas)));
        ExpectNear(figure->BonePosition("hand"), {10, 60});
        figure->SetBlendTime(0);
        figure->Play("wave");
        figure->Advance(0.25);  // the curve is slow at first: 0.104 of the way
        const float turned = (90 - 10 + 90 * 0.104f) * static_cast<float>(M_PI / 180);
        EXPECT_NEAR(figure->BonePosition("hand").x, 10 + 60 * std::cos(turned), 0.5);
        figure->Advance(0.75);
        ExpectNear(figure->BonePosition("hand"),
                   {10 + 60 * std::cos(float(170 * M_PI / 180)), 60 * std::sin(float(170 * M_PI / 180))});
        figure->Play("reach");
        figure->Advance(0);
        ExpectNear(figure->BonePosition("hand"), {30, 30});
        EXPECT_GT(figure->BonePosition("forearm").x, 20);  // the joint gives way to the right
    }
}

TEST(ExportedSkeleton, ShowsItsPartsAsTheyWereDrawn) {
    const SkeletonData data =
        SkeletonData::Read(Exported(R"({"default": )" + region + "}", "[]"), "a/skeleton.json", atlas);
    SkeletonChanges changes(data);
    const SkeletonMesh mesh = MakeMesh(data, changes, PlaceBones(data, changes));
    ASSERT_EQ(mesh.vertices.size(), 4);  // lower left first; the arm points upwards
    ExpectNear(mesh.vertices[0].position, {10 + 5 - 2, 5});
    ExpectNear(mesh.vertices[3].position, {10 + 5 - 10, 25});
    ExpectNear({mesh.vertices[0].uv.x * 64, mesh.vertices[0].uv.y * 32},
               {18, 24});  // it lies turned in the sheet
    EXPECT_EQ(mesh.vertices[0].color.a, 128);
    changes.Apply(data.animations.at("reach"), 0.6);
    EXPECT_TRUE(MakeMesh(data, changes, PlaceBones(data, changes)).vertices.empty());
}

namespace {

// With a root, an arm that stands upwards at (10, 0) with a hand 30 above, and a goal at (30, 40).
SkeletonData Read(const std::string& rest, const std::string& root = "", const std::string& packed = atlas) {
    return SkeletonData::Read(R"({"bones": [{"name": "root" )" + root + R"(},
        {"name": "arm", "parent": "root", "x": 10, "rotation": 90, "length": 30}, {"name": "hand", "parent": "arm", "x": 30},
        {"name": "goal", "parent": "root", "x": 30, "y": 40, "rotation": 180, "scaleX": 2}],
        "slots": [{"name": "arm", "bone": "arm", "attachment": "part"}], )" +
                                  rest + "}",
                              "a/skeleton.json", packed);
}

std::string Mesh(const std::string& rest) {
    return R"({"type": "mesh", "uvs": [0, 0, 1, 0, 0, 1], "vertices": [0, 0, 10, 0, 0, 10], "triangles": )" +
           rest + "}";
}
std::string Skin(const std::string& part) {
    return R"("skins": [{"name": "any", "attachments": {"arm": {"part": )" + part + "}}}]";
}

}  // namespace

TEST(ExportedSkeleton, BonesHeedEachOther) {
    const std::string tie =
        R"("skins": {}, "transform": [{"name": "tie", "bones": ["arm"], "target": "goal")";
    for (const auto& [root, rest, hand] : std::initializer_list<std::tuple<std::string, std::string, Vec2>>{
             {"", tie + "}]", {30 - 60, 40}},  // as the goal stands, turns and stretches
             {"", tie + R"(, "mixRotate": 0, "mixX": 0.5, "mixY": 0, "mixScaleX": 0}])", {20, 30}},
             {"", tie + R"(, "mixRotate": 0, "mixX": 0, "scaleX": 1}])", {10, 90}},
             {"", tie + R"(, "relative": true, "mixX": 0, "mixScaleX": 0, "rotation": 90}])", {40, 0}},
             {"", tie + R"(, "local": true, "mixX": 0, "mixScaleX": 0}])", {10 - 30, 0}},
             {R"(, "shearY": -90)", R"("skins": {})", {10 + 30, 0}},  // upwards leans to the right
             {R"(, "scaleX": -1)",
              R"("skins": {}, "ik": [{"bones": ["arm"], "target": "goal"}])",
              {-10 - 30 * 20 / std::hypot(20.f, 40.f), 30 * 40 / std::hypot(20.f, 40.f)}},
             {"",
              R"("skins": {}, "ik": [{"bones": ["arm"], "target": "goal", "stretch": true}])",
              {30, 40}}}) {
        SCOPED_TRACE(root + rest);
        const SkeletonData data = Read(rest, root);
        ExpectNear(PlaceBones(data, SkeletonChanges(data))[data.FindBone("hand")] * Vec2{}, hand);
    }
}

TEST(ExportedSkeleton, AnimationsMoveThePointsOfMeshes) {
    const std::string keys =
        R"([{"curve": "stepped"}, {"time": 1}, {"time": 2, "offset": 2, "vertices": [4, 8]}])";
    for (const std::string& points :
         {R"("deform": {"any": {"arm": {"part": )" + keys + "}}}",
          R"("attachments": {"any": {"arm": {"part": {"deform": )" + keys + "}}}}"}) {
        const SkeletonData data =
            Read(Skin(Mesh("[0, 1, 2]")) + R"(, "animations": {"a": {)" + points + "}}");
        SkeletonChanges changes(data), still(data);
        changes.Apply(data.animations.at("a"), 1.5);
        const auto second = [&] {
            return MakeMesh(data, changes, PlaceBones(data, changes)).vertices.at(1).position;
        };
        ExpectNear(second(), {10 - 4, 10 + 2});
        changes.Mix(still, 0.5);
        ExpectNear(second(), {10 - 2, 10 + 1});
    }
}

TEST(ExportedSkeleton, NamesTheFaultOfABrokenFile) {
    std::string sheets;
    for (int i = 0; i < 50; ++i) sheets += "skeleton.png\n\n";
    for (
        const auto& [rest, packed, cause] : std::initializer_list<std::array<std::string, 3>>{
            {Skin(Mesh("[0, 1, 3]")), atlas, "slot arm: a mesh has a triangle without points"},
            {Skin(Mesh("[0, 1, -1]")), atlas, "slot arm: a mesh has a triangle without points"},
            {Skin(R"({"type": "linkedmesh", "parent": "part"})"), atlas, "slot arm: no mesh is called part"},
            {Skin(R"({"type": "mesh", "uvs": [0, 0], "vertices": [1e9, 0, 0, 0, 1]})"), atlas,
             "slot arm: a mesh lacks points"},
            {R"("skins": {}, "ik": [{"name": "reach", "bones": ["leg"], "target": "goal"}])", atlas,
             "constraint reach: no bone is called leg"},
            {R"("skins": {}, "animations": {"a": {"bones": {"arm": {"rotate": [{"time": 1}, {"time": 0}]}}}})",
             atlas, "animation a: its keys go back"},
            {R"("skins": {})", sheets, "the figure is too large"},
            {Skin("{}"), "skeleton.png\npart\n  size: 9, 9\n", "doesn't tell the size"},
            {Skin("{}"), "", "\".atlas\" is missing"}}) {
        try {
            Read(rest, "", packed);
            ADD_FAILURE() << "is read, but " << cause;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find(cause), std::string::npos) << error.what();
            EXPECT_TRUE(std::string(error.what()).starts_with("a/skeleton.json: ")) << error.what();
        }
    }
    EXPECT_EQ(Read(Skin(R"({"path": "other"})")).unread, "picture other");
}

TEST(SkeletonData, ADrawnOneStandsInForABrokenOne) {
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("skeletons_" + std::to_string(getpid()));
    const std::string file = "skeleton/standin/skeleton.json", picture = "skeleton/standin/skeleton.png";
    for (const char* part : {"drawn", "delivered"}) {
        base::Files::WritePath(folder / part / file,
                               std::string(part) == "drawn" ? knight : R"({"skins": {}, )");
        base::Files::WritePath(folder / part / picture, "");
        base::TheFiles().AddSearchPath(folder / part, true);
    }
    const SkeletonDataPtr data = LoadSkeletonData(file);
    ASSERT_TRUE(data);
    EXPECT_TRUE(data->animations.contains("attack"));
    EXPECT_EQ(base::TheFiles().FullPath(picture), folder / "drawn" / picture);
    base::Files::RemovePath(folder);
    base::TheFiles().Purge();
}

TEST(SkeletonData, EverySkeletonOfTheGameReads) {
    int count = 0;
    for (const std::string& folder : base::TheFiles().SearchPaths()) {
        std::error_code error;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
            if (entry.path().filename() != "skeleton.json") continue;
            ++count;
            EXPECT_NO_THROW({
                SkeletonData data = SkeletonData::ReadPath(entry.path(), entry.path());
                EXPECT_FALSE(data.animations.empty()) << entry.path();
            }) << entry.path();
        }
    }
    EXPECT_GT(count, 0);
}
