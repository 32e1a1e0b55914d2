#include "engine/tilemap.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/rendertexture.h"
#include "engine/scene.h"

using namespace engine;

namespace {

std::string Map(const std::string& layers, const std::string& attributes = "") {
    return R"(<map orientation="orthogonal" width="3" height="2" tilewidth="32" tileheight="32" )" +
           attributes + R"(>
 <properties><property name="sea" value="blue"/></properties>
 <tileset firstgid="1" tilewidth="32" tileheight="32" spacing="2" margin="1"><image source="ground.png" width="136" height="68"/></tileset>
 <tileset firstgid="9" tilewidth="64" tileheight="64"><image source="../trees.png" width="128" height="64"/></tileset>)" +
           layers + "</map>";
}
std::string Layer(const std::string& tiles) {
    return "<layer name='soil'><data encoding='csv'>" + tiles + "</data></layer>";
}

}  // namespace

TEST(TileMap, ReadsTilesObjectsAndFlips) {
    TileMapData map = TileMapData::Read(Map(Layer("1,2,3,\n2147483657,0,8\n") + R"(
        <objectgroup name="navgrid"><object id="4" x="10" y="20" name="rock"><polygon points="0,0 8,0 8,16.5"/><properties><property name="hard" value="1"/></properties></object>
        <object id="5" x="32" y="64" width="32" height="32" gid="1073741826"/><object id="6" x="32" y="0" width="8" height="4"/></objectgroup>)"),
                                        "worldmap/tiledmap/", "1.tmx");
    EXPECT_EQ(map.Pixels(), (base::Size{96, 64}));
    EXPECT_EQ(map.properties["sea"], "blue");
    EXPECT_EQ(map.sets[0].count, 8u);
    EXPECT_EQ(map.sets[0].TileBox(5), (base::Rect{35, 35, 32, 32}));
    EXPECT_EQ(map.sets[1].image, "worldmap/trees.png");
    uint32_t turned = map.layers.at(0).tiles[3];
    EXPECT_EQ(map.TileSetOf(turned), &map.sets[1]);
    EXPECT_TRUE(turned & TileMapData::mirroredX);
    EXPECT_EQ(map.TileSetOf(0), nullptr);

    const auto& objects = map.Group("navgrid")->objects;
    EXPECT_EQ(objects[0].polygon, (std::vector<base::Vec2>{{10, 44}, {18, 44}, {18, 27.5}}));
    EXPECT_EQ(objects[0].properties.at("hard"), "1");
    EXPECT_EQ(objects[1].position, (base::Vec2{32, 0}));
    EXPECT_EQ(objects[1].tile, TileMapData::mirroredY | 2);
    EXPECT_EQ(objects[2].position, (base::Vec2{32, 60}));
    EXPECT_EQ(map.Group("none"), nullptr);
}

TEST(TileMap, ReadsTileSetsInFilesOfTheirOwn) {
    const std::string folder = std::filesystem::temp_directory_path() / "tilesets_test";
    base::Files::WritePath(
        folder + "/worldmap/tiledmap/sets/forest.tsx",
        "<tileset tilewidth='32' tileheight='32'><image source='../trees.png' width='64' height='32'/></tileset>");
    base::TheFiles().AddSearchPath(folder);
    const auto map =
        TileMapData::Read(Map("<tileset firstgid='20' source='sets/forest.tsx'/>" + Layer("1,2,3,20,21,0")),
                          "worldmap/tiledmap/", "1.tmx");
    EXPECT_EQ(map.TileSetOf(21)->image, "worldmap/tiledmap/trees.png");
}

TEST(TileMap, UnpacksTiles) {
    for (const auto& [compression, packed] : std::initializer_list<std::pair<std::string, std::string>>{
             {"", "AQAAAAIAAAADAAAACQAAgAAAAAAIAAAA"},
             {"zlib", "eJxjZGBgYAJiZiDmZGBoAFIMHEAMAAWUAJg="},
             {"gzip", "\n  H4sIAAAAAAACA2NkYGBgAmJmIOZkYGgAUgwcQAwASH+q/xgAAAA=\n"}}) {
        const std::string data = "<layer name='soil'><data encoding='base64' compression='" + compression +
                                 "'>" + packed + "</data></layer>";
        EXPECT_EQ(TileMapData::Read(Map(data), "maps/", "1.tmx").layers.at(0).tiles,
                  (std::vector<uint32_t>{1, 2, 3, 2147483657, 0, 8}))
            << compression;
    }
}

TEST(TileMap, UnsupportedPartsDontAffectTheRest) {
    const auto map = TileMapData::Read(
        Map(R"(<tileset firstgid="20" tilewidth="90" tileheight="70" tilecount="2" columns="0">
            <tile id="0"><image source="hut.png" width="90" height="70"/></tile>
            <tile id="4"><properties><property name="kind" value="inn"/></properties><image source="inn.png" width="80" height="60"/></tile></tileset>
            <imagelayer name="sky"><image source="sky.png"/></imagelayer>)" +
            Layer("1,2,3,4,24,0")),
        "maps/", "1.tmx");
    EXPECT_EQ(map.layers.at(0).tiles[3], 4u);
    EXPECT_EQ(map.PropertiesOf(24).at("kind"), "inn");
    EXPECT_EQ(map.TileSetOf(25), nullptr);
}

TEST(TileMap, AnUnreadableMapIsEmpty) {
    EXPECT_EQ(TileMap::Load("worldmap/tiledmap/none.tmx")->Data().layers.size(), 0u);
    EXPECT_EQ(base::ReportedFlaws().back(), "there is no map worldmap/tiledmap/none.tmx");
}

TEST(TileMap, NamesFileAndFault) {
    for (auto [text, cause] : std::initializer_list<std::pair<std::string, const char*>>{
             {"<map>\n<layer>\n</map>", "1.tmx: line 3: "},
             {"<plan/>", "no element <map>"},
             {Map("", "infinite='1'"), "infinite maps aren't supported"},
             {Map(Layer("1,2,3")), "layer soil has 3 tiles instead of 6"},
             {Map(Layer("1,2,3,4,5,x")), "not a tile number: x"},
             {Map(Layer("1,2,3,4,5,99")), "no tile set has the tile 99"},
             {Map("<layer name='soil'><data encoding='base64'>AA</data></layer>"),
              "soil has 0 tiles instead of 6"},
             {Map("<layer name='soil'><data encoding='base64' compression='zlib'>AAAA</data></layer>"),
              "soil: its packed data is damaged"},
             {Map("<layer name='soil'><data encoding='base64' compression='zstd'>AAAA</data></layer>"),
              "not with zstd"},
             {Map("<tileset firstgid='20' source='none.tsx'/>"), "there is no tile set maps/none.tsx"}}) {
        try {
            TileMapData::Read(text, "maps/", "1.tmx");
            ADD_FAILURE() << cause;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find(cause), std::string::npos) << error.what();
        }
    }
}

TEST(TileMap, DrawsRotatedTilesAndSkipsHiddenOnes) {
    // A tile with four colours: red and green above, blue and white below.
    std::string folder = std::filesystem::temp_directory_path() / "tilemap_test";
    base::Files::WritePath(
        folder + "/four.svg",
        R"(<svg width="32" height="32"><rect width="16" height="16" fill="#ff0000"/><rect x="16" width="16" height="16" fill="#00ff00"/>
        <rect y="16" width="16" height="16" fill="#0000ff"/><rect x="16" y="16" width="16" height="16" fill="#ffffff"/></svg>)");
    base::TheFiles().AddSearchPath(folder);
    std::string tiles = std::to_string(1u) + "," + std::to_string(1u | TileMapData::mirroredX) + "," +
                        std::to_string(1u | TileMapData::mirroredY) + "," +
                        std::to_string(1u | TileMapData::mirroredDiagonally) + "," +
                        std::to_string(1u | TileMapData::mirroredDiagonally | TileMapData::mirroredX);
    for (int i = 5; i < 10000; ++i) tiles += ",1";
    auto map = TileMap::FromText(
        R"(<map width="100" height="100" tilewidth="32" tileheight="32"><tileset firstgid="1" tilewidth="32" tileheight="32">
        <image source="four.png" width="32" height="32"/></tileset><layer><data encoding="csv">)" +
            tiles + "</data></layer></map>",
        "", "test");
    auto scene = New<Scene>();
    TheEngine().SetScreenSize({1136, 640});
    TheEngine().RunScene(scene);
    scene->AddChild(map);
    map->SetPosition(0, 640 - 3200);  // the map's upper left corner is at the screen's
    Pixels shot = TakeScreenshot({1136, 640});
    auto corners = [&](int column) {
        std::string text;
        for (auto [x, y] : {std::pair(8, 8), std::pair(24, 8), std::pair(8, 24), std::pair(24, 24)}) {
            const uint8_t* p = shot.At(column * 32 + x, y);
            text += p[0] && p[1] ? 'w' : p[0] ? 'r' : p[1] ? 'g' : 'b';
        }
        return text;
    };
    EXPECT_EQ(corners(0), "rgbw");
    EXPECT_EQ(corners(1), "grwb");
    EXPECT_EQ(corners(2), "bwrg");
    EXPECT_EQ(corners(3), "rbgw");
    EXPECT_EQ(corners(4), "brwg");  // rotated clockwise by 90 degrees
    EXPECT_LE(map->DrawnTiles(), 37 * 21);
    TheEngine().PopScene();
    base::Files::RemovePath(folder);
}
