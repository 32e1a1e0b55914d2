// A land made by another designer, with its own pictures and some missing references.
#include <unistd.h>

#include <filesystem>

#include "app/controls/scenestack.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/obstacle/building.h"
#include "app/views/worldmap/playernode.h"
#include "base/files.h"
#include "engine/picture.h"
#include "record/world.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

namespace {

constexpr int64_t landId = 98, hut = 98000001;

struct OtherLand : OnlineGame {
    const std::string folder =
        std::filesystem::temp_directory_path() / ("otherland_" + std::to_string(getpid()));
    void Write(const std::string& file, const std::string& text) {
        base::Files::WritePath(folder + "/" + file, text);
    }
    void SetUp() override {
        const auto square = [](int size, const char* color) {
            return base::Format(
                R"(<svg width="%d" height="%d"><rect width="%d" height="%d" fill="%s"/></svg>)", size, size,
                size, size, color);
        };
        Write("other/hut.svg", square(120, "#aa3300"));
        Write("other/held.svg", square(120, "#0033aa"));
        Write("other/soil.svg", square(64, "#557733"));
        Write("spritesheets/map98/map98/bush.svg", square(40, "#003300"));
        Write("config/worldmap/building/98000001.lua",
              "{id=98000001, buildingtype='outpost', name='Old Hut', param=0, monsterId=0}");
        std::string soil;
        for (int tile = 0; tile < 32 * 16; ++tile) soil += "1,";
        Write("worldmap/tiledmap/98.tmx",
              R"(<map width="32" height="16" tilewidth="64" tileheight="64">
                 <tileset firstgid="1" tilewidth="64" tileheight="64"><image source="../../other/soil.png" width="64" height="64"/></tileset>
                 <imagelayer name="sky"/><layer name="soil"><data encoding="csv">)" +
                  soil + "</data></layer></map>");
        Write(
            "worldmap/tiledmap/98.json",
            R"({"width":2048,"height":1024,"tilewidth":32,"tileheight":32,"properties":{"startpos":"15,17","soundid":1},
                "build":{"98000001":{"x":700,"y":500,"movetarget":"0,-40","hintposL":"-80,0","hintposR":"80,0","hintposT":"0,140",
                    "hintposB":"0,-20","radius":400,"image":[{"image":"other/hut.png","occupyImage":"other/held.png","x":-60,"y":0,
                    "normalParticle":"particles/treasure.plist","occupyParticle":"particles/treasure"}]}},
                "obsArea":{"1_0":[{"gid":"98000001"},{"gid":"bush","x":600,"y":300}],
                    "0_0":[{"gid":"98000001","refAreaTag":"1_0","refAreaIdx":1},{"gid":"bush","refAreaTag":"7_7","refAreaIdx":3}]},
                "obsTmpl":{"bush":{"image":[{"image":"map98/bush.png","x":0,"y":0}]}},"pathminigrid":{"data":")" +
                std::string(512, 'F') + R"(","obsid":[]}})");
        Write(
            "ui/worldmap/map_buildingtitle.xml",
            R"(<Node w="0" h="0"><Image name="image_label" pic="art/hint.png" slice="14" w="60" h="40" x="0" y="0">
            <Text name="label_name" size="24" x="30" y="20"/><Text name="label_learn" size="23" anchor="0 0.5" x="60" y="20" text="{1}"/></Image>
            <Image name="image_icon" pic="art/slot.png" w="40" h="40" x="-60" y="0"><Node name="panel_icon" scale="0.4"/></Image></Node>)");
        base::TheFiles().AddSearchPath(folder, true);
        base::TheFiles().ForgetFoundPaths();
        OnlineGame::SetUp();
        World().FindOrThrow<record::map>().Set({.posX = 0, .posY = 0});
        StandOn(landId);
    }
    void StandOn(int64_t land) {
        World().FindOrThrow<record::map>().Set({.mapId = land});
        SyncWorld();
        ASSERT_TRUE(RunUntil([&] { return Maps().GetMapID() == land; }));
    }
    void TearDown() override {
        OnlineGame::TearDown();
        base::Files::RemovePath(folder);
        base::TheFiles().ForgetFoundPaths();
    }
};

}  // namespace

TEST_F(OtherLand, IsShownCompletely) {
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
    Step(2);
    EXPECT_TRUE(RunUntil([&] { return Shows("label_name"); }));
    EXPECT_EQ(Text("label_name"), "Old Hut");
    const engine::Rect name = Find("label_name").WorldBox(), plate = Find("image_label").WorldBox();
    EXPECT_GT(plate.width, name.width) << "the plate grows with the name, however small it was drawn";
    EXPECT_NEAR(plate.x + plate.width / 2, name.x + name.width / 2, 1);
    EXPECT_TRUE(engine::ThePictures().IsLoaded("other/hut.png"));
    TakeScreenshot("otherland");
    GroundLayer& ground = *dynamic_cast<MapScene&>(Find("worldmap.mapscene")).m_groundLayer;
    TapAt(ground.ToWorld(ground.FindBuilding(hut)->MoveTarget() + engine::Vec2{0, 80}));
    EXPECT_TRUE(RunUntil([&] { return Shows("btnCombat"); })) << "the player has arrived";
    EXPECT_EQ(TakeErrors(), (std::vector<std::string>{
                                "worldmap/tiledmap/98.tmx: layers of the kind imagelayer aren't shown",
                                "area 7_7 of map 98 has no obstacle 3"}));
}

TEST_F(OtherLand, AnUnknownLandKeepsThePlayerInTheCity) {
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("btOutCity") && !scenestack.IsChanging(); }));
    StandOn(landId + 1);
    Step(2);
    Tap("btOutCity");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("功能暂未开启"); }));  // a new task may be announced, too
    EXPECT_TRUE(RunUntil([&] { return !scenestack.IsChanging(); }));
    EXPECT_TRUE(Shows("btOutCity"));
    EXPECT_EQ(World().FindOrThrow<record::map>().inCity(), 1);
    EXPECT_FALSE(TakeErrors().empty()) << "the missing land is reported as an error";
}
