// Tests the buildings of the world maps with tables of its own.
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "app/models/mapnews.h"
#include "app/models/occupying.h"
#include "base/files.h"
#include "record/world.h"
#include "rules/tables/config.h"
#include "rules/world/bootcamp.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/discovery.h"
#include "rules/world/mapmanager.h"
#include "rules/world/mine.h"
#include "rules/world/respoint.h"
#include "rules/world/treasurebits.h"
#include "worldmap/mapworld.h"

namespace {

struct MapModels : MapWorld {
    static inline const std::string folder =
        std::filesystem::temp_directory_path() / ("worldmap_test_" + std::to_string(getpid()));
    static void SetUpTestSuite() {
        PlayerWorld::SetUpTestSuite();
        auto table = [&](const std::string& name, const std::string& text) {
            const std::filesystem::path path = folder + "/config/worldmap/" + name + ".lua";
            std::filesystem::create_directories(path.parent_path());
            std::ofstream(path) << text;
        };
        table("building/99000001", "{id=99000001, buildingtype='respoint', param=991}");
        table("building/99000006", "{id=99000006, buildingtype='respoint', param=991}");
        table("building/99000002", "{id=99000002, buildingtype='bootcamp', param=992}");
        table("building/99000003", "{id=99000003, buildingtype='outpost'}");
        table("building/99000004", "{id=99000004, buildingtype='transfer'}");
        table("respoint/991", "{yieldType=3, yieldPeriod=60, gatherTime=600}");
        table("bootcamp/992", "{soldierTmplId=1101, amount=40, time=100}");
        table("ore/99000005", "{{id=993, type=5, recoverTime=3600, recoverAmount=10}}");
        table("respointcd", "{[1]={cdtime=60},[5]={cdtime=300},[10]={cdtime=900}}");
        table("explore/99", "{{buildId=99000003},{buildId=99000004}}");
        table(
            "reach/99",
            "{{buildId=99000003, behind=0}, {buildId=99000004, behind=99000003}, {buildId=99000006, behind=99000004}}");
        base::TheFiles().SetWritablePath(folder);
        base::TheFiles().AddSearchPath(folder, true);
        base::TheFiles().ForgetFoundPaths();
        ForgetConfigs();  // drops tables that other tests have read
    }
    static void TearDownTestSuite() {  // other tests need the game's own tables
        base::Files::RemovePath(folder + "/config");
        base::TheFiles().ForgetFoundPaths();
        ForgetConfigs();
    }
    // Sets what the player has done with a building.
    record::building& Take(int64_t building, int64_t status) {
        auto* row = world.FindOne<record::building>({.tmplId = building});
        if (!row) row = &Add<record::building>({.tmplId = building});
        row->Set({.status = status});
        SendChanges();
        engine::TheEngine().Step(0.02);  // listeners are called in the next frame
        return *row;
    }
};

}  // namespace

TEST_F(MapModels, FieldsAreHeldUpToACap) {
    EXPECT_EQ(Buildings().GetResLvOccypyNum(), std::pair(int64_t{2}, int64_t{2}));
    EXPECT_EQ(Buildings().GetOccupiedResNum(), 0);
    Take(99000001, BUILDING_STATUS::OCCUPIED);
    Add<record::respoint>({.buildId = 99000001, .teamId = 5, .startTime = noon - 200, .gatherTimes = 4});
    SendChanges();
    EXPECT_EQ(Buildings().GetOccupiedResNum(), 1);
    EXPECT_EQ(ResPoints().GetGatherRemainTime(record::respoint::Fields{.teamId = 5}), 400);
    EXPECT_EQ(ResPoints().GetGatherRemainTime(record::respoint::Fields{.teamId = 6}), 0);
    EXPECT_EQ(ResPoints().GetResPointCdTime(*OneRecord<record::respoint>()), 60);

    EXPECT_EQ(OccupyBuilding(99000001), OccupyResult::No);
    Add<record::respoint>({.buildId = 99000001});  // the second one, and the last that the player may hold
    world.FindOrThrow<record::building>().Set({.tmplId = 99000001});
    SendChanges();
    EXPECT_EQ(Buildings().GetOccupiedResNum(), 2);
    EXPECT_EQ(OccupyBuilding(99000006), OccupyResult::Full);
    EXPECT_EQ(TakeMessages(), std::vector<std::string>{"view worldmap.ui.uiresselectmineral"});
}

TEST_F(MapModels, StocksRefillWithTime) {
    Add<record::bootcamp>({.buildId = 99000002, .amount = 3, .freshTime = noon - 99});
    Add<record::ore>({.tmplId = 993, .amount = 5, .freshTime = noon - 9000});
    SendChanges();
    EXPECT_EQ(BootCamps().GetMaxAmount(99000002), 3);
    SetTime(noon + 1);
    EXPECT_EQ(BootCamps().GetMaxAmount(99000002), 40);
    EXPECT_EQ(Mines().IsMineCollectable(99000005)->amount, 25);
    OreCollect(99000005);
    EXPECT_FALSE(Mines().IsMineCollectable(99000005));
    EXPECT_EQ(OneRecord<record::ore>()->freshTime(), noon - 1800);
}

TEST_F(MapModels, OnlyBuildingsOpenedSinceTheLoginAreShown) {
    Take(99000003, BUILDING_STATUS::OPENED);
    Maps();
    Reset();
    EXPECT_FALSE(MapNews().PopBuildingOpen(99000003));
    Take(99000004, BUILDING_STATUS::OPENED | BUILDING_STATUS::OCCUPIED);
    EXPECT_TRUE(MapNews().PopBuildingOpen(99000004));
    EXPECT_FALSE(MapNews().PopBuildingOpen(99000004));
}

TEST_F(MapModels, TakenBuildingsOpenOnceTheMapIsShown) {
    Reset();
    bool isShown = false;
    Screens().isShown = [&](const std::string&) { return isShown; };
    std::vector<int64_t> entered;
    MapNews().enterBuilding = [&](int64_t building) { entered.push_back(building); };
    Take(99000003, BUILDING_STATUS::OCCUPIED);
    const int64_t camp = Take(99000002, BUILDING_STATUS::OCCUPIED).id();
    MapNews().TriggerOccupyBuilding();
    EXPECT_TRUE(entered.empty());
    EXPECT_FALSE(MapNews().TriggerOccupyBuildingComplete(camp));  // the camp isn't the next building
    isShown = true;
    MapNews().TriggerOccupyBuilding();
    EXPECT_EQ(entered, std::vector<int64_t>{99000002});  // an outpost without a price isn't entered
    Take(99000002, 0);
    Take(99000002, BUILDING_STATUS::OCCUPIED);
    MapNews().TriggerOccupyBuilding();
    EXPECT_EQ(entered.size(), 1u);
    MapNews().enterBuilding = nullptr;
}

TEST_F(MapModels, AMapIsDiscoveredWhenAllItsBuildingsAreHeld) {
    EXPECT_FALSE(Maps().GetDiscoveryInfo(98));
    Take(99000003, BUILDING_STATUS::OCCUPIED);
    EXPECT_EQ(Maps().GetDiscoveryInfo(99)->held.size(), 1u);
    EXPECT_FALSE(Maps().GetDiscoveryInfo(99)->IsComplete());
    Take(99000004, BUILDING_STATUS::OCCUPIED);
    EXPECT_TRUE(Maps().GetDiscoveryInfo(99)->IsComplete());
}

TEST_F(MapModels, TheWayLeadsToTheFirstClosedGate) {
    constexpr int64_t land = 99, first = 99000003, second = 99000004, behindBoth = 99000006;
    EXPECT_EQ(discovery::FirstPlaceToTake(land, behindBoth), first);
    Take(first, BUILDING_STATUS::OCCUPIED);  // it still requires a toll
    EXPECT_EQ(discovery::FirstPlaceToTake(land, behindBoth), first);
    Take(first, BUILDING_STATUS::OCCUPIED | BUILDING_STATUS::OPENED);
    EXPECT_EQ(discovery::FirstPlaceToTake(land, behindBoth), second);
    Take(second, BUILDING_STATUS::OCCUPIED | BUILDING_STATUS::OPENED);
    EXPECT_EQ(discovery::FirstPlaceToTake(land, behindBoth), behindBoth);
    EXPECT_EQ(discovery::FirstPlaceToTake(land, 5), 0);
}

TEST_F(MapModels, BlinkingPlacesAreForgottenOnAnotherMap) {
    Add<record::map>({.mapId = 3, .posX = 10});
    SendChanges();
    engine::TheEngine().Step(0.02);
    MapNews().PushBlinkPosition(base::Vec2{1, 2});
    world.FindOrThrow<record::map>().Set({.posX = 20});
    SendChanges();
    engine::TheEngine().Step(0.02);
    MapNews().PushBlinkPosition({});
    EXPECT_EQ(MapNews().PopBlinkPosition()->point, (base::Vec2{1, 2}));
    world.FindOrThrow<record::map>().Set({.mapId = 4});
    SendChanges();
    engine::TheEngine().Step(0.02);
    EXPECT_FALSE(MapNews().PopBlinkPosition());
}

TEST_F(MapModels, EachTreasureHasABit) {
    EXPECT_EQ(TreasureBoxId(3031).Field(), "treasure1");
    EXPECT_EQ(TreasureBoxId(3031).Mask(), 1073741824);
    EXPECT_EQ(TreasureBoxId(3032).Field(), "treasure2");
    EXPECT_EQ(TreasureBoxId(3032).Mask(), 1);
    EXPECT_EQ(TreasureBoxId(3063).Field(), "treasure3");
    EXPECT_FALSE(TreasureBoxId(3032).IsThere());
    Add<record::mapOpen>({.mapId = 3, .treasure2 = 2});
    SendChanges();
    EXPECT_TRUE(TreasureBoxId(3032).IsThere());
    EXPECT_FALSE(TreasureBoxId(3033).IsThere());
    TreasureBoxId(3032).SetTaken();
    EXPECT_FALSE(TreasureBoxId(3032).IsThere());
    EXPECT_FALSE(TreasureBoxId(3999).IsThere());  // the record has no field for it
}

TEST_F(MapModels, AnUnknownLandLeadsToTheCity) {
    EXPECT_TRUE(MapManager::IsOnLand());
    auto& map = Add<record::map>({.mapId = 1, .inCity = 0});
    for (const auto& [land, city, isOnLand] : {std::tuple(1, 0, true), {1, 1, false}, {99, 0, false}}) {
        map.Set({.mapId = land, .inCity = city});
        SendChanges();
        EXPECT_EQ(MapManager::IsOnLand(), isOnLand) << land;
    }
}
