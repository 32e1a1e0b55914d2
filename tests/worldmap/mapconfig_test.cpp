#include "rules/world/mapconfig.h"

#include <gtest/gtest.h>

#include "script/json.h"

TEST(MapConfig, ReadsPlacesInAllTheirForms) {
    const WorldMapConfig map(script::ReadJson(R"({"width":1024,"height":2048,"tilewidth":32,"tileheight":32,
        "properties":{"startpos":"12,3","soundid":7},
        "build":{"1051001":{"x":100,"y":200,"movetarget":"40,-12","door":"1,2","visitpt":"door","anchorPoint":"0,-9",
            "hintposL":"-50,0","hintposR":"70,0","hintposT":"0,90","hintposB":"0,-10",
            "image":[{"image":"a.png","x":-5,"y":6,"zorder":"zero","occupySpine":"one,two@idle"}]}},
        "treasure":{"1001":{"x":3,"y":4,"image":[{"image":"box.png"}],"anchor":"0,20"}},
        "obsArea":{"0_0":[{"gid":"t1","x":1,"y":2},{"gid":"t2","refAreaTag":"1_0","refAreaIdx":2}]},
        "obsTmpl":{"t1":{"image":[{"image":"tree.png","x":0,"y":0}]}},
        "pathminigrid":{"data":"F0","obsid":[1051001],"7":0}})",
                                              "map")
                                 .AsTable());

    EXPECT_EQ(map.TileCenter(map.startpos), (base::Vec2{400, 1936}));
    EXPECT_EQ(map.TileCenter("5"), (base::Vec2{176, 2032}));
    EXPECT_EQ(map.EditorPointToMap({864, 928}), (base::Vec2{864, 1120}));
    EXPECT_EQ(map.soundid, "7");
    const BuildEntry& outpost = *map.Building(1051001);
    EXPECT_EQ(outpost.moveTarget, (base::Vec2{1, 2}));
    EXPECT_EQ(outpost.HintBox(), (base::Rect{-50, -10, 120, 100}));
    EXPECT_EQ(outpost.parts[0].order.At(map.height, 500), 0);
    EXPECT_EQ(outpost.parts[0].occupied.spines, (std::vector<std::string>{"one", "two@idle"}));
    const TreasureEntry& box = map.treasure.at("1001");
    EXPECT_EQ(box.image, "box.png");
    EXPECT_EQ(box.order.At(map.height, 48), 1980);
    const std::vector<ObstacleEntry>& area = map.obsArea.at("0_0");
    EXPECT_EQ(area[1].refAreaIdx, 2);
    EXPECT_EQ(map.ResolveReference(area[0]), &area[0]);
    EXPECT_EQ(map.ResolveReference(area[1]), nullptr) << "an area that the map lacks is null";
    EXPECT_EQ(map.pathminigrid.covered.at(7), 0);
    EXPECT_THROW(WorldMapConfig(script::Table::New({{"width", 100}})), std::runtime_error);
}
