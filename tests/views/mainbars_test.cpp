// The display over every map: handed from scene to scene, with a pointer to what lies outside the screen.
#include "app/models/guide/guidemgr.h"
#include "app/views/worldmap/ui/mappointer.h"
#include "support/game.h"

namespace {

struct Map : engine::Node, PointedMap {
    engine::Vec2 home;
    int visits = 0;
    std::optional<engine::Vec2> PointerTarget() override { return home; }
    void GoToPointerTarget() override { ++visits; }
};

struct MainBars : Game {
    std::shared_ptr<Map> map = engine::New<Map>();
    enum { onMap = 1, inCity = 2 };
    void TearDown() override {
        AppStatic->ClearConstView();
        Game::TearDown();
    }
};

}  // namespace

TEST_F(MainBars, ThePointerShowsTheWayHome) {
    map->home = {3000, 320};
    Open("worldmap.ui.uimain", onMap, map);
    Step(1);
    Shot("pointer");
    engine::Vec2 place = Find("playerPointer").ToWorld({});
    EXPECT_GT(place.x, 900);
    EXPECT_NEAR(place.y, 320, 30);
    Tap("btnPointer");
    EXPECT_EQ(map->visits, 1);
    map->home = {500, 300};
    Step(1);
    EXPECT_FALSE(Shows("playerPointer"));
}

TEST_F(MainBars, OneDisplayServesEveryScene) {
    Guides().SetFuncOpen(GuideMgr::FuncDef_City);
    map->home = {-500, 320};
    ViewPtr display = Open("worldmap.ui.uimain", onMap, map);
    EXPECT_TRUE(Shows("btnEnterCity"));
    EXPECT_TRUE(Shows("playerPointer"));
    EXPECT_EQ(Open("worldmap.ui.uimain", inCity, map), display);
    Step(1);
    EXPECT_FALSE(Shows("btnEnterCity"));
    EXPECT_FALSE(Shows("playerPointer"));
}
