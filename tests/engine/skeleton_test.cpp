#include "engine/skeleton.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "base/files.h"
#include "engine/engine.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"
#include "engine/skeletondata.h"
#include "engine/skeletonpose.h"

#include "support/figureexport.h"
#include "support/fuzz.h"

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
    figure->Advance(0.1);  // half of the idle pose is left
    ExpectNear(figure->BonePosition("body"), {0, 40 + 3.5 / 2});
    figure->Play("attack", false, 1);
    figure->Stop(0);
    figure->Advance(1);
    ExpectNear(figure->BonePosition("hand"), {10, 10});
}

TEST_F(SkeletonTest, ReportsStartEventsAndEnd) {
    figure->Play("attack");
    figure->Queue("idle", true);
    EXPECT_EQ(log, "");  // nothing is reported during the call itself
    TheEngine().Step(0.2);
    EXPECT_EQ(log, "+attack");
    figure->SetTimeScale(2);
    TheEngine().Step(0.2);
    EXPECT_EQ(log, "+attack!sound:sword-attack+idle");
    EXPECT_EQ(figure->PlayingAnimation(), "idle");
    figure->Pause();
    TheEngine().Step(5);
    figure->Resume();
    TheEngine().Step(0.5);
    EXPECT_EQ(log, "+attack!sound:sword-attack+idle-idle");
}

TEST_F(SkeletonTest, ReplacedAnimationsReportNothing) {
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

TEST_F(SkeletonTest, MissingAnimationsReportTheirEnd) {
    figure->Play("idle", true);
    TheEngine().Step(0);
    log.clear();
    figure->Play("dance", true);
    TheEngine().Step(0.1);
    EXPECT_EQ(log, "+dance-dance");
    EXPECT_EQ(figure->PlayingAnimation(), "idle");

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
    TheEngine().SetScreenSize({1136, 640});
    auto soldier = New<Skeleton>("skeleton/soldier/1101/skeleton.json");
    soldier->SetPosition(500, 200);
    scene->AddChild(New<Skeleton>("skeleton/none/skeleton.json"));
    scene->AddChild(soldier);
    auto lit = [](int from, int to) {  // counts bright pixels; the sword reaches far to the left
        Pixels shot = TakeScreenshot({1136, 640});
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
    EXPECT_LT(lit(300, 700), standing * 2 / 3);  // the dead soldier is faded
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

// ---- skeletons exported by animation tools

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

TEST(ExportedSkeleton, MovesTheSameInAllFormatsOfItsFile) {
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
        EXPECT_GT(figure->BonePosition("forearm").x, 20);  // the joint bends to the right
    }
}

TEST(ExportedSkeleton, ShowsItsPartsAsTheyWereDrawn) {
    const SkeletonData data =
        SkeletonData::Read(Exported(R"({"default": )" + region + "}", "[]"), "a/skeleton.json", atlas);
    SkeletonChanges changes(data);
    const SkeletonMesh mesh = MakeMesh(data, changes, PlaceBones(data, changes));
    ASSERT_EQ(mesh.vertices.size(), 4);  // the first one is the lower left corner; the arm points up
    ExpectNear(mesh.vertices[0].position, {10 + 5 - 2, 5});
    ExpectNear(mesh.vertices[3].position, {10 + 5 - 10, 25});
    // The picture is rotated in the sheet.
    ExpectNear({mesh.vertices[0].uv.x * 64, mesh.vertices[0].uv.y * 32}, {18, 24});
    EXPECT_EQ(mesh.vertices[0].color.a, 128);
    changes.Apply(data.animations.at("reach"), 0.6);
    EXPECT_TRUE(MakeMesh(data, changes, PlaceBones(data, changes)).vertices.empty());
}

TEST(ExportedSkeleton, MovesLikeTheDrawnFigure) {
    using Version = FigureExport::Version;
    for (const char* figure :
         {"hero/111", "herowhole/111", "soldier/1101", "war/111", "effect/100", "ui/underattack"})
        for (const Version version : {Version::Three, Version::ThreeEight, Version::Four}) {
            const std::string file = base::Format("skeleton/%s/skeleton.json", figure);
            SCOPED_TRACE(base::Format("%s %d", file, int(version)));
            const SkeletonDataPtr drawn = LoadSkeletonData(file);
            ASSERT_TRUE(drawn);
            const SkeletonData exported =
                SkeletonData::Read(FigureExport(*drawn, version).Text(), file, FigureExport::Atlas());
            EXPECT_EQ(exported.unread, "");
            for (const auto& [name, animation] : drawn->animations) {
                const SkeletonData::Animation& other = exported.animations.at(name);
                EXPECT_NEAR(other.seconds, animation.seconds, 1e-4);
                EXPECT_EQ(other.events.size(), animation.events.size());
                for (const double share : {0., 0.13, 0.5, 0.71, 1.}) {
                    const auto shown = [&](const SkeletonData& data, const SkeletonData::Animation& played) {
                        SkeletonChanges changes(data);
                        changes.Apply(played, animation.seconds * share);
                        return MakeMesh(data, changes, PlaceBones(data, changes)).vertices;
                    };
                    const std::vector<Vertex> wanted = shown(*drawn, animation), got = shown(exported, other);
                    ASSERT_EQ(got.size(), wanted.size()) << name << share;
                    float farthest = 0;
                    int palest = 0;
                    for (size_t i = 0; i < got.size(); ++i) {
                        farthest = std::max(farthest, got[i].position.Distance(wanted[i].position));
                        palest = std::max(palest, std::abs(got[i].color.a - wanted[i].color.a));
                    }
                    // The largest difference is at the tip of a sword.
                    EXPECT_LT(farthest, 3) << name << share;
                    EXPECT_LT(palest, 12) << name << share;
                }
            }
        }
}

namespace {

// A skeleton with a root, an arm that points up from (10, 0) with a hand 30 above it, and a goal at (30, 40).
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

TEST(ExportedSkeleton, BonesFollowTheirConstraints) {
    const std::string tie =
        R"("skins": {}, "transform": [{"name": "tie", "bones": ["arm"], "target": "goal")";
    for (const auto& [root, rest, hand] : std::initializer_list<std::tuple<std::string, std::string, Vec2>>{
             {"", tie + "}]", {30 - 60, 40}},  // follows the goal's position, rotation and scale
             {"", tie + R"(, "mixRotate": 0, "mixX": 0.5, "mixY": 0, "mixScaleX": 0}])", {20, 30}},
             {"", tie + R"(, "mixRotate": 0, "mixX": 0, "scaleX": 1}])", {10, 90}},
             {"", tie + R"(, "relative": true, "mixX": 0, "mixScaleX": 0, "rotation": 90}])", {40, 0}},
             {"", tie + R"(, "local": true, "mixX": 0, "mixScaleX": 0}])", {10 - 30, 0}},
             {R"(, "shearY": -90)", R"("skins": {})", {10 + 30, 0}},  // sheared: up becomes right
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

TEST(ExportedSkeleton, WaitsForTheFirstKeysAndTurnsTheShortWay) {
    const auto handAt = [](const std::string& timelines, double time) {
        const SkeletonData data =
            Read(R"("skins": {}, "animations": {"a": {"bones": {"arm": {)" + timelines + "}}}}");
        SkeletonChanges changes(data);
        changes.Apply(data.animations.at("a"), time);
        return PlaceBones(data, changes)[data.FindBone("hand")] * Vec2{};
    };
    const std::string late = R"("translate": [{"time": 1, "x": 50}], "rotate": [{"time": 1, "value": 90}])";
    ExpectNear(handAt(late, 0.9), {10, 30});
    ExpectNear(handAt(late, 1), {60 - 30, 0});
    // Tools leave out an angle of 0. The arm goes on turning in the same direction.
    const std::string round =
        R"("rotate": [{}, {"time": 1, "angle": 120}, {"time": 2, "angle": -120}, {"time": 3}])";
    ExpectNear(handAt(round, 2.5), {10 - 30 * std::sin(float(300 * M_PI / 180)), 15});
}

namespace {

// A folder with files of this test, which is searched before all others.
struct Delivered {
    const std::string folder =
        std::filesystem::temp_directory_path() / ("delivered_" + std::to_string(getpid()));
    Delivered() { base::TheFiles().AddSearchPath(folder, true); }
    ~Delivered() {
        base::Files::RemovePath(folder);
        base::TheFiles().ForgetFoundPaths();
    }
    void Write(const std::string& file, const std::string& text) const {
        base::Files::WritePath(folder + "/" + file, text);
    }
    // Writes a picture whose pixels have the values `light` and `alpha` in the file.
    void Paint(const std::string& file, uint8_t light, uint8_t alpha) const {
        Pixels image(40, 40);
        for (size_t i = 0; i < image.pixels.size(); ++i)
            image.pixels[i] = i % 4 == 3 ? alpha : uint8_t((light * alpha + 127) / 255);
        WritePng(image, folder + "/" + file);
    }
};

}  // namespace

TEST_F(SkeletonTest, AnExportedSkeletonIsClippedAndColouredByItsSlots) {
    const Delivered files;
    files.Write("skeleton/lit/skeleton.atlas", "skeleton.png\nsize:40,40\npart\nbounds:0,0,40,40\n");
    files.Paint("skeleton/lit/skeleton.png", 255, 255);
    files.Write("skeleton/lit/skeleton.json", R"({"bones": [{"name": "root"}], "slots": [
        {"name": "outline", "bone": "root", "attachment": "half"}, {"name": "cut", "bone": "root", "attachment": "part"},
        {"name": "ground", "bone": "root", "attachment": "beside"},
        {"name": "darker", "bone": "root", "attachment": "beside", "color": "808080ff", "blend": "multiply"},
        {"name": "lighter", "bone": "root", "attachment": "beside", "color": "808080ff", "blend": "screen"}],
        "skins": [{"name": "default", "attachments": {
            "outline": {"half": {"type": "clipping", "end": "cut", "vertexCount": 4, "vertices": [-20, -20, 0, -20, 0, 20, -20, 20]}},
            "cut": {"part": {"width": 40, "height": 40}},
            "ground": {"beside": {"path": "part", "x": 100, "width": 40, "height": 40}},
            "darker": {"beside": {"path": "part", "x": 100, "width": 40, "height": 20}},
            "lighter": {"beside": {"path": "part", "x": 100, "width": 20, "height": 20}}}}]})");
    TheEngine().SetScreenSize({1136, 640});
    figure->RemoveFromParent();
    auto lit = New<Skeleton>("skeleton/lit/skeleton.json");
    lit->SetPosition(200, 320);
    scene->AddChild(lit);
    const Pixels shot = TakeScreenshot({1136, 640});
    const auto at = [&](int x, int y) { return int(shot.At(200 + x, 320 + y)[1]); };
    EXPECT_EQ(at(-10, 0), 255);
    EXPECT_EQ(at(10, 0), 0) << "pixels outside of the outline aren't drawn";
    EXPECT_EQ(at(100, 15), 255) << "the outline cuts only one slot";
    EXPECT_NEAR(at(115, 0), 128, 1);
    EXPECT_NEAR(at(100, 0), 192, 2);
}

TEST(ExportedSkeleton, SheetsMayHavePremultipliedColours) {
    const Delivered files;
    const auto light = [&](const std::string& file, uint8_t ofFile) {
        files.Paint(file, ofFile, 128);
        return int(ReadPixels(file).At(5, 5)[0]);
    };
    files.Write("skeleton/sheet/skeleton.atlas", "");
    EXPECT_NEAR(light("skeleton/sheet/skeleton.png", 100), 100, 1);
    EXPECT_NEAR(light("skeleton/sheet/skeleton2.png", 200), 100, 1);
    EXPECT_NEAR(light("icon/any.png", 100), 50, 1);

    files.Write(
        "skeleton/said/skeleton.atlas",
        "skeleton.png\nsize:9,9\npma:true\na\nbounds:0,0,9,9\n\nskeleton2.png\nsize:9,9\nb\nbounds:0,0,9,9\n");
    EXPECT_NEAR(light("skeleton/said/skeleton.png", 200), 200, 1);
    EXPECT_NEAR(light("skeleton/said/skeleton2.png", 100), 50, 1)
        << "without 'pma' the colours aren't multiplied";
    files.Write(
        "spritesheets/said.plist",
        "<plist><dict><key>metadata</key><dict><key>premultiplyAlpha</key><true/></dict></dict></plist>");
    EXPECT_NEAR(light("spritesheets/said.png", 100), 100, 1)
        << "a packed sheet with 'premultiplyAlpha' is read in the same way";

    Pixels outline(9, 9);  // a dark line, whose colour a tool has spread to the transparent pixels
    for (int i = 0; i < 81; ++i)
        std::ranges::copy(
            i < 9 ? std::array<uint8_t, 4>{60, 60, 60, 0} : std::array<uint8_t, 4>{14, 14, 14, 60},
            &outline.pixels[static_cast<size_t>(i) * 4]);
    WritePng(outline, files.folder + "/skeleton/sheet/skeleton3.png");
    const Pixels read = ReadPixels("skeleton/sheet/skeleton3.png");
    EXPECT_EQ(read.At(5, 0)[0], 0) << "transparent pixels are black, so no light box surrounds the figure";
    EXPECT_NEAR(read.At(5, 5)[0], 14, 1);
}

TEST(ExportedSkeleton, NamesTheFaultOfABrokenFile) {
    std::string sheets;
    for (int i = 0; i < 50; ++i) sheets += "skeleton.png\n\n";
    for (
        const auto& [rest, packed, cause] : std::initializer_list<std::array<std::string, 3>>{
            {Skin(Mesh("[0, 1, 3]")), atlas, "slot arm: a mesh has a triangle with unknown points"},
            {Skin(Mesh("[0, 1, -1]")), atlas, "slot arm: a mesh has a triangle with unknown points"},
            {Skin(R"({"type": "linkedmesh", "parent": "part"})"), atlas, "slot arm: no mesh is called part"},
            {Skin(R"({"type": "mesh", "uvs": [0, 0], "vertices": [1e9, 0, 0, 0, 1]})"), atlas,
             "slot arm: a mesh has too few points"},
            {R"("skins": {}, "ik": [{"name": "reach", "bones": ["leg"], "target": "goal"}])", atlas,
             "constraint reach: no bone is called leg"},
            {R"("skins": {}, "animations": {"a": {"bones": {"arm": {"rotate": [{"time": 1}, {"time": 0}]}}}})",
             atlas, "animation a: its keys go back"},
            {R"("skins": {})", sheets, "the figure is too large"},
            {Skin("{}"), "skeleton.png\npart\n  size: 9, 9\n", "doesn't contain the size"},
            {Skin("{}"), "", "\".atlas\" is missing"}}) {
        try {
            Read(rest, "", packed);
            ADD_FAILURE() << "a broken file was read without the error: " << cause;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find(cause), std::string::npos) << error.what();
            EXPECT_TRUE(std::string(error.what()).starts_with("a/skeleton.json: ")) << error.what();
        }
    }
    EXPECT_EQ(Read(Skin(R"({"path": "other"})")).unread, "picture other");
}

TEST(SkeletonData, ADrawnSkeletonReplacesABrokenOne) {
    const Delivered files;
    base::TheFiles().AddSearchPath(files.folder + "/new", true);
    for (const char* name : {"torn", "bare"}) {  // with broken JSON, and without a sheet
        const std::string file = base::Format("skeleton/%s/skeleton.json", name),
                          picture = base::Format("skeleton/%s/skeleton.png", name);
        files.Write(file, knight);
        files.Write(picture, "");
        files.Write("new/" + file, std::string(R"({"skins": {})") + (name[0] == 't' ? "," : "}"));
        files.Write(base::Format("new/skeleton/%s/skeleton.atlas", name), "skeleton.png\nsize:1,1\n");
        if (name[0] == 't') files.Write("new/" + picture, "");
        const SkeletonDataPtr data = LoadSkeletonData(file);
        ASSERT_TRUE(data);
        EXPECT_TRUE(data->animations.contains("attack"));
        EXPECT_EQ(base::TheFiles().FullPath(picture), files.folder + "/" + picture);
    }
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

TEST_F(Fuzz, SkeletonFilesAreReadOrRefused) {
    const std::string reaching =
        R"({"bones": [{"name": "a", "length": 9}, {"name": "b", "parent": "a", "x": 9, "length": 9}, {"name": "c"}],
        "slots": [{"name": "s", "bone": "a", "attachment": "part"}, {"name": "t", "bone": "b", "attachment": "cut"}],
        "ik": [{"name": "reach", "bones": ["a", "b"], "target": "c", "stretch": true}],
        "transform": [{"name": "tie", "order": 1, "bones": ["b"], "target": "c", "local": true, "mixX": 0.5}],
        "skins": [{"name": "default", "attachments": {"t": {"cut": {"type": "clipping", "end": "s", "vertexCount": 3, "vertices": [0, 0, 9, 0, 9, 9]}},
            "s": {"part": {"type": "mesh", "uvs": [0, 0, 1, 0, 1, 1], "triangles": [0, 1, 2], "vertices": [1, 0, 0, 0, 1, 2, 0, 9, 0, 0.5, 1, 0, 0, 0.5, 1, 1, 9, 9, 1]}}}}],
        "animations": {"m": {"attachments": {"default": {"s": {"part": {"deform": [{"time": 0.5, "offset": 1, "vertices": [3, 4]}, {"time": 1}]}}}},
            "drawOrder": [{"offsets": [{"slot": "s", "offset": 1}]}], "ik": {"reach": [{"mix": 0.5, "curve": [0.2, 1, 0.8, 1]}, {"time": 1}]},
            "transform": {"tie": [{"time": 0.3}]}, "events": [{"time": 0.2, "name": "sound", "string": "sword"}]}}})";
    const std::string atlas =
        "skeleton.png\nsize: 64, 32\npart\n  rotate: true\n  xy: 10, 4\n  size: 20, 8\n"
        "  orig: 30, 10\n  offset: 5, 2\nall\nbounds:0,0,9,9\noffsets:1,1,12,12\n";
    const auto soldier = LoadSkeletonData("skeleton/soldier/1101/skeleton.json");
    std::vector<std::string> good{reaching, reaching};
    for (const auto version :
         {FigureExport::Version::Three, FigureExport::Version::ThreeEight, FigureExport::Version::Four})
        good.push_back(FigureExport(*soldier, version).Text());
    const auto play = [](const std::string& text, const std::string& atlas) {
        SkeletonData data;
        try {
            data = SkeletonData::Read(text, "a/skeleton.json", atlas);
        } catch (const std::runtime_error&) {
            return;
        }
        for (const auto& [name, animation] : data.animations)
            for (const double time : {0., 0.1, 0.6, 99.}) {
                SkeletonChanges changes(data), still(data);
                changes.Apply(animation, time);
                changes.Mix(still, 0.3f);
                const auto mesh = MakeMesh(data, changes, PlaceBones(data, changes));
                for (const auto& run : mesh.runs) {
                    ASSERT_LE(run.from + run.vertices, mesh.vertices.size());
                    ASSERT_LT(run.sheet, std::ssize(data.sheets));
                    ASSERT_LT(run.cut, std::ssize(mesh.outlines));
                }
            }
    };
    for (const std::string& text : good) play(text, atlas);
    Run(good, "{}[]\",:-.0e9", [&](const std::string& text) { play(text, atlas); });
    Run({atlas}, "\n:,-09 ", [&](const std::string& broken) { play(reaching, broken); });
}
