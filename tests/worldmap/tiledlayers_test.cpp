// Tests the layers over a world map that was drawn as a single tile map.
#include "app/controls/app.h"
#include "app/views/worldmap/tiled/tiledlayers.h"
#include "support/game.h"

namespace {

struct TiledLayers : Game {
    static TiledGround Ground(std::optional<engine::Vec2> player = {}) {
        const char* map = R"(<map width="10" height="40" tilewidth="64" tileheight="64">
            <tileset firstgid="1" tilewidth="64" tileheight="64" tilecount="1" columns="1"><image source="t.png" width="64" height="64"/>
              <tile id="0"><properties><property name="image" value="art/round.png"/><property name="tilewidth" value="62"/><property name="tileheight" value="62"/></properties></tile></tileset>
            <objectgroup name="road"><object id="1" gid="2147483649" x="480" y="2200" width="62" height="124"/></objectgroup>
            <objectgroup name="names"><object id="2" gid="1" x="0" y="64" width="64" height="64"/></objectgroup></map>)";
        return {std::make_shared<engine::TileMapData>(engine::TileMapData::Read(map, "", "test")),
                [player] { return player; }};
    }
};

}  // namespace

TEST_F(TiledLayers, CloudsLeaveThePlayersPlaceAndStayAway) {
    auto clouds = AppStatic->createViewAs<TiledClouds>("worldmap.cloudlayer");
    Scene().AddChild(clouds);
    clouds->initByMap(Ground(engine::Vec2{300, 2500}));  // near the map's upper end
    clouds->UpdateArea(0, 4, true);
    const int all = clouds->Count();
    EXPECT_GT(all, 250);
    Step(2);
    const int left = clouds->Count();
    EXPECT_LT(left, all / 2);
    clouds->UpdateArea(0, 4, false);
    EXPECT_EQ(clouds->Count(), 0);
    clouds->UpdateArea(0, 4, true);
    EXPECT_EQ(clouds->Count(), left);
}

TEST_F(TiledLayers, AnObjectOnTwoSquaresIsDrawnOnce) {
    auto roads = AppStatic->createViewAs<RoadLayer>("worldmap.roadlayer");
    Scene().AddChild(roads);
    roads->initByMap(Ground());
    roads->UpdateArea(0, 0, true);
    roads->UpdateArea(1, 0, true);
    EXPECT_EQ(roads->Count(), 1);
    const engine::NodePtr sprite = roads->Children().front()->Children().front()->Children().front();
    EXPECT_LT(sprite->ScaleX(), 0);  // mirrored
    EXPECT_FLOAT_EQ(sprite->ScaleY(), 2);
    roads->UpdateArea(0, 0, false);
    EXPECT_EQ(roads->Count(), 1);
    roads->UpdateArea(1, 0, false);
    EXPECT_EQ(roads->Count(), 0);
}
