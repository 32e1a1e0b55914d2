// The world map as the player uses it, on the development server's world.
#include "app/views/worldmap/mapscene.h"

#include <thread>

#include "app/controls/component/scenestack.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/worldmap/buildingmanager.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/obstacle/building.h"
#include "app/views/worldmap/playernode.h"
#include "base/files.h"
#include "support/onlinegame.h"

namespace {

struct WorldMap : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        base::Files::RemovePath(base::TheFiles().WritablePath() +
                                base::Format("savedfog_%d_1.png", PlayerId()));
        Enter();
    }
    void Enter() {
        AppStatic->enterScene("worldmap.mapscene");
        ASSERT_TRUE(Until([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
        Step(2);  // the camera comes down
    }
    MapScene& Map() { return dynamic_cast<MapScene&>(Find("worldmap.mapscene")); }
    PlayerNode& Marker() { return *Map().m_groundLayer->sprPlayer; }
    engine::Vec2 OnScreen(engine::Vec2 point) { return Map().m_groundLayer->ToWorld(point); }
};

}  // namespace

TEST_F(WorldMap, ShowsItself) {
    Shot("map");
    Shot("map_tablet", {1024, 768});
}
