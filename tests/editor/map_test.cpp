// The map page, used by touch, and its saved map as a battle reads it.
#include "app/models/editor/mapeditor.h"
#include "battle/map.h"
#include "config/fights.h"
#include "editorgame.h"

using battle::Hex;
using script::Table;

namespace {

struct EditorMaps : EditorGame {
    MapEditor& maps = GetManager<MapEditor>();

    void SetUp() override {
        EditorGame::SetUp();
        ClearList(maps.list);
        maps.m_nSelHex.reset();
    }
    engine::Vec2 PlaceOf(const Hex& hex) {
        Table origin = maps.list.Selected().Sub("maporig"), size = maps.list.Selected().Sub("hexsize");
        auto point = [](const Table& t) {
            return battle::Point{static_cast<float>(t.Number("x")), static_cast<float>(t.Number("y"))};
        };
        return Find("editor.map.mapview")
            .ToWorld(hex_to_pixel({.size = point(size), .origin = point(origin)}, hex));
    }
};

}  // namespace

TEST_F(EditorMaps, ABoardIsDrawnEditedAndSaved) {
    Open("editor.map.mapeditview");
    TapAt({300, 300});  // no board yet
    EXPECT_FALSE(maps.m_nSelHex);
    Tap("add");
    TapRow(1);
    Table map = maps.list.Selected();
    ASSERT_TRUE(map);
    EXPECT_NEAR(map.Sub("maporig").Number("x"), -630.47, 0.01);
    EXPECT_NEAR(map.Sub("maporig").Number("y"), -297, 0.01);

    Hex tile = battle::roffset_to_cube(battle::EVEN, {4, 2});
    TapAt(PlaceOf(tile));
    EXPECT_EQ(maps.m_nSelHex, tile);
    Tap("tile prop");
    EXPECT_EQ(Text("cost"), "nil");
    Tap("add");
    EXPECT_EQ(Text("cost"), "-1");
    EXPECT_FALSE(Shows("add"));
    Type("flycost", "-1");
    TakeScreenshot("mapobstacle");

    Tap("map prop");
    Type("hexsizex", "0");
    Type("hexsizex", "98");
    Type("bgimage", "2");
    TakeScreenshot("mapbackground");
    Type("bgimage", "99");
    ASSERT_EQ(TakeErrors().size(), 1u);
    TapAt(PlaceOf(Hex(0, 0)));
    EXPECT_EQ(maps.m_nSelHex, tile) << "a board that isn't drawn takes no taps";
    Type("bgimage", "");
    Type("rows", "5000");
    EXPECT_EQ(TakeErrors().size(), 1u);
    Type("rows", "6");
    // A touch that leaves the board selects the last tile that it passed.
    Drag(PlaceOf(tile), PlaceOf(tile) + engine::Vec2{0, 500});
    EXPECT_NE(maps.m_nSelHex, tile);
    const auto chosen = maps.m_nSelHex;
    TapAt({1000, 230});  // an empty part of the side page, which covers tiles
    EXPECT_EQ(maps.m_nSelHex, chosen);

    Tap("save");
    battle::CombatMap board(std::make_shared<battle::CombatMapTmpl>(Exported("combatmap/1")), {0, 0});
    EXPECT_EQ(board.Tiles().size(), 51u);
    EXPECT_EQ(board.cost(*board.Tile(tile), true), -1);
    EXPECT_NEAR(board.m_Layout.origin.x, map.Sub("maporig").Number("x"), 0.01);
    EXPECT_NEAR(board.m_Layout.origin.y, map.Sub("maporig").Number("y"), 0.01);
}

TEST_F(EditorMaps, ChangesOfTilesAndObstaclesAreReportedOnce) {
    std::vector<std::string> told;
    std::vector<script::Value> last;
    engine::Node listener;
    for (auto [tag, name] : {std::pair{NOTIFY_TAG::EDITOR_MAPSELECT_UPDATE, "map"},
                             {NOTIFY_TAG::EDITOR_MAPTILE_SELECT_CHANGE, "tile"},
                             {NOTIFY_TAG::EDITOR_MAPDATA_UPDATE, "data"}})
        NotifyDispatch.AddNotifyListener(
            tag, listener.WeakCallback([&, name = std::string(name)](const Notification& notification) {
                told.push_back(name);
                last = notification.m_Params;
            }));
    EXPECT_FALSE(maps.AddObstacle(Hex(0, 0)));
    maps.list.Add();
    maps.list.Add();
    maps.list.ChangeSel(1);
    maps.ChangeSelTile({1, 2});
    maps.ChangeSelTile({1, 2});
    maps.AddObstacle(maps.m_nSelHex);
    EXPECT_EQ(maps.AddObstacle(Hex(1, 2)).Number("icon"), 1001);
    maps.DelObstacle(Hex(3, 3));
    maps.DelObstacle(Hex(1, 2));
    EXPECT_EQ(told, (std::vector<std::string>{"map", "tile", "tile", "data", "data"}));
    maps.list.ChangeSel(2);
    EXPECT_FALSE(maps.m_nSelHex);
    EXPECT_EQ(ReadHex(last[0]), Hex(1, 2));
    EXPECT_TRUE(last[1].IsNil());
    listener.Cleanup();
}
