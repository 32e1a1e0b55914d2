// Tests the world map as players use it, on the development server.
#include "app/views/worldmap/mapscene.h"
#include "config/city.h"
#include "config/lands.h"
#include "record/city.h"
#include "record/player.h"
#include "record/world.h"

#include <numbers>
#include <thread>

#include "app/controls/scenestack.h"
#include "app/controls/touchlock.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/mapnews.h"
#include "app/models/steplists.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/obstacle/building.h"
#include "app/views/worldmap/playernode.h"
#include "base/files.h"
#include "engine/pixels.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/arguments.h"
#include "rules/tables/config.h"
#include "rules/tables/findrow.h"
#include "rules/world/buildingmanager.h"
#include "script/script.h"
#include "support/answers.h"
#include "support/firstland.h"
#include "support/fulldisk.h"

namespace {

struct WorldMap : FirstLand {
    void SetUp() override {
        FirstLand::SetUp();
        base::Files::RemovePath(File());
    }
    static std::string File() {  // the saved fog
        return base::TheFiles().WritablePath() + base::Format("savedfog_%d_1.png", PlayerId());
    }
    void Enter(engine::Vec2 place) {
        place = {std::floor(place.x), std::floor(place.y)};
        World().FindOrThrow<record::map>().Set(
            {.posX = static_cast<int64_t>(place.x), .posY = static_cast<int64_t>(place.y)});
        SyncWorld();
        const engine::Vec2 shown = place == engine::Vec2() ? start : place;
        ASSERT_TRUE(RunUntil([&] { return Maps().GetPlayerPos() == shown; }));
        AppStatic->enterScene("worldmap.mapscene");
        ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
        Step(2);  // the camera zooms in
    }
    void Hold(int64_t building, int64_t status) {
        World().Add<record::building>({.tmplId = building, .status = status});
        SyncWorld();
        ASSERT_TRUE(RunUntil([&] { return BuildingManager::Find(building) != nullptr; }));
    }
    engine::Vec2 MiddleOf(int64_t building) {
        const engine::Rect box = Map().m_groundLayer->FindBuilding(building)->HintBox();
        return {box.x + box.width / 2, box.y + box.height / 2};
    }
    // Goes from the hint's button through the fight and back to the map.
    void Fight() {
        Tap("btnCombat");
        Win();
    }
    void Win() {
        ASSERT_TRUE(RunUntil([&] { return Shows("btnChangeHero"); }));
        Step(0.5);
        TakeScreenshot("fight");
        Tap("btnCombat");
        ASSERT_TRUE(RunUntil([&] { return Shows("btnStart") && !scenestack.IsChanging(); }));
        ASSERT_TRUE(RunUntil(
            [] { return Combats().field->GetTeam(false)->m_tSoldiers[0]->m_sprSoldier != nullptr; }));
        Tap("btnSpeed");
        Tap("btnSpeed");
        Tap("btnStart");
        for (int i = 0; i < 60 && !(Shows("btnSwitch") && Shows("btnClose")); ++i) Step(1);
        TakeScreenshot("losses");
        Tap("btnClose");
        ASSERT_TRUE(RunUntil([&] { return Shows("labelExp"); }));
        Step(1);
        TakeScreenshot("rewards");
        Tap("btnClose");
        ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
    }
    const WorldMapConfig& land = *Maps().GetMapConfig(1);
    const engine::Vec2 start = land.TileCenter(land.startpos);
    MapScene& Map() { return dynamic_cast<MapScene&>(Find("worldmap.mapscene")); }
    PlayerNode& Marker() { return *Map().m_groundLayer->sprPlayer; }
    engine::Vec2 ScreenPosition(engine::Vec2 point) { return Map().m_groundLayer->ToWorld(point); }
};

}  // namespace

TEST_F(WorldMap, ATapMovesTheMarkerAndInformsTheServer) {
    Enter(start);
    TakeScreenshot("map");
    const engine::Vec2 target = start + engine::Vec2{200, -20};
    TapAt(ScreenPosition(target));
    EXPECT_TRUE(Marker().IsWalking());
    Step(0.5);
    TakeScreenshot("walking");
    Step(1.5);
    EXPECT_FALSE(Marker().IsWalking());
    EXPECT_LT(Marker().Position().Distance(target), 3);
    EXPECT_TRUE(RunUntil([&] { return std::abs(World().FindOrThrow<record::map>().posX() - target.x) < 3; }));

    const engine::Vec2 fog = ScreenPosition(start + engine::Vec2{800, -150});
    Drag(fog, fog + engine::Vec2{3, 0});  // a finger moves a little during a tap
    EXPECT_FALSE(Marker().IsWalking());
    Step(0.2);
    TakeScreenshot("map_refused");
    TakeScreenshot("map_tablet", {1024, 768});
}

TEST_F(WorldMap, ANewPlayerBeginsAtTheLandsStart) {
    Enter({});
    EXPECT_LT(Marker().Position().Distance(start), 64);
    TapAt(ScreenPosition(start + engine::Vec2{200, -20}));
    EXPECT_TRUE(Marker().IsWalking());
}

TEST_F(WorldMap, ALateRecordOfThePlayersPlaceIsFollowed) {
    constexpr int64_t castle = 1010001, outpost = 1051001;
    for (const char* tag : {"map", "building"}) World().DeleteAll(tag);
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return !OneRecord<record::map>() && !OneRecord<record::building>(); }));
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
    const engine::Vec2 place = start + engine::Vec2{1500, 0};
    World().Add<record::map>(
        {.mapId = 1, .posX = static_cast<int64_t>(place.x), .posY = static_cast<int64_t>(place.y)});
    World().Add<record::building>({.tmplId = castle, .status = 1});
    World().Add<record::building>({.tmplId = outpost});
    SyncWorld();
    Step(2);  // the camera zooms in
    EXPECT_TRUE(RunUntil([] { return !IsTouchLocked(); }))
        << "records that come one by one don't lock the screen like a find";
    EXPECT_LT(Marker().Position().Distance(place), 100);
    EXPECT_LT(Map().Camera().Current().pos.Distance(Marker().Position()), 100);
    Step(4);
    const engine::Pixels fog = engine::ReadPixels(File());
    const engine::Vec2 beside = (start + engine::Vec2{380, 20}) / 32;
    EXPECT_EQ(fog.At(static_cast<int>(beside.x), fog.height - 1 - static_cast<int>(beside.y))[3], 0);
}

TEST_F(WorldMap, PlacesFoundOnAnotherDeviceHaveNoFog) {
    constexpr int64_t taken = 1051007, found = 1070001, opened = 1093002;
    const auto isCovered = [&](int64_t building) {
        const engine::Vec2 place = land.Building(building)->position / 32;
        const engine::Pixels fog = engine::ReadPixels(File());
        return fog.At(static_cast<int>(place.x), fog.height - 1 - static_cast<int>(place.y))[3] > 0;
    };
    Enter(start);
    Step(4);
    ASSERT_TRUE(isCovered(taken) && isCovered(found));
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    Hold(taken, 1);
    Hold(found, 0);
    Hold(opened, 2);  // opened by a switch
    Enter(start);
    Step(6);
    EXPECT_FALSE(isCovered(taken));
    EXPECT_FALSE(isCovered(found)) << "a place that was found is clear, since the hand may lead there";
    EXPECT_TRUE(isCovered(opened))
        << "a place that a switch has opened stays covered until the player finds it";
}

TEST_F(WorldMap, ScriptsUseItsCameraAndItsGround) {
    Enter(start);
    ExpectAnswers(
        Map().Self(),
        {{"it.m_nMapId, it.mapSize.width == it.m_tMapConfig.width, it.AREA_SIZE.width, it:areaPosToId(2, 3)",
          "1 true 512 131075"},
         {"it.m_groundLayer.mapScene == it, it.m_groundLayer.playerMoving", "true false"},
         {"(function() local id, building = next(it.m_groundLayer.m_tBuilding) return building.tmplId == tonumber(id), "
          "it.m_groundLayer:GetBuildingProperty(id) == it.m_tMapConfig.build[id] end)()",
          "true true"},
         {"it.m_groundLayer:GetObstacleZOrder({anchor = '0,10'}, 100) == it.mapSize.height - 110", "true"},
         {"(function() it:SetPlayerTarget({x = 10, y = 20}) local place = it:GetPlayerTarget() it:SetPlayerTarget() return "
          "place.x, place.y == it.mapSize.height - 20, it:GetPlayerTarget() end)()",
          "10 true nil"},
         {"(function() it:MoveCameraViewPort({pos = {x = 900, y = 800}, scale = 1}, nil, false) return "
          "math.floor(it.m_curViewPort.pos.x + 0.5), it.m_curViewPort.scale end)()",
          "900 1"},
         {"(function() local place = {pos = {x = -50, y = 800}, scale = 1} return it:FixPos(place) == place, place.pos.x > 0 "
          "end)()",
          "true true"},
         {"(function() local out, back = it:isOutOfBoundary(15, true, {pos = {x = -50, y = 800}, scale = 1}) return out, back.x > "
          "50, back.y == 0, it:isOutOfBoundary(8, false, {pos = {x = -50, y = 800}, scale = 1}) end)()",
          "true true true false"},
         {"(function() it:startAutoScroll({x = 100, y = 0}, 1) return it:startBounceBackIfNeeded() end)()",
          "false"}});
    Step(1.5);
    EXPECT_NEAR(Map().Camera().Current().pos.x, 1000, 1);
    ExpectAnswers(
        Map().m_groundLayer,
        {{"(function() local x, y = it.sprPlayer:getPositionX(), it.sprPlayer:getPositionY() it:movePlayerTo({x = x + "
          "60, y = y - 10}, function() it:SetPlayerTarget({x = 5, y = 6}) end, 'TapNor') return it.playerMoving end)()",
          "true"}});
    EXPECT_TRUE(RunUntil([&] { return Marker().m_playerTarget.has_value(); }))
        << "the callback reports the arrival";
}

TEST_F(WorldMap, TheMenuMovesThePlayerToTheServersPosition) {
    Enter(start);
    const ViewPtr menu = AppStatic->createView("worldmap.mainmenu");
    Scene().AddChild(menu);
    CallMethod(*menu, "initByMap", {Map().Self()});
    const engine::Vec2 there{std::floor(start.x) + 200, std::floor(start.y)};
    Answer(menu,
           base::Format(
               "(function() it.m_mapPosBeforeReset = {x = %d, y = %d} it.m_bResetPlayerPos = true end)()",
               static_cast<int>(start.x), static_cast<int>(start.y)));
    World().FindOrThrow<record::map>().Set({.posX = static_cast<int64_t>(there.x)});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return Marker().Position().Distance(there) < 2; }));
}

TEST_F(WorldMap, TheFogStaysCleared) {
    const engine::Vec2 edge = start + engine::Vec2{-120, 0};  // edge of the area that the castle has cleared
    Enter(edge);
    auto covers = [&](engine::Vec2 point) {
        Step(0.2);
        TapAt(ScreenPosition(point));
        return !Marker().IsWalking();
    };
    EXPECT_TRUE(covers(edge + engine::Vec2{-470, -200}));
    TapAt(ScreenPosition(edge + engine::Vec2{-260, -200}));
    Step(5);
    EXPECT_FALSE(covers(edge + engine::Vec2{-470, -200}));
    Step(4);
    Tap("btnEnterCity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    Step(2);
    Tap("btOutCity");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
    Step(2);
    TakeScreenshot("again");
    EXPECT_FALSE(covers(edge + engine::Vec2{-250, -100}));
    const engine::Pixels saved = engine::ReadPixels(File());
    const std::vector<uint8_t> corner(saved.At(0, 0), saved.At(1, 0));
    EXPECT_EQ(corner, (std::vector<uint8_t>{0, 0, 0, 255})) << "the fog is black and opaque";

    const auto explored = base::Files::ReadPath(File());
    const FullDisk disk(100);
    TapAt(ScreenPosition(edge + engine::Vec2{-470, -200}));
    Step(8);
    EXPECT_EQ(base::Files::ReadPath(File()), explored) << "a save that failed keeps the old fog";
}

TEST_F(WorldMap, LeavingAtOnceKeepsTheLandAroundTheCastleClear) {
    for (const char* scene : {"worldmap.mapscene", "city.uicity", "worldmap.mapscene"}) {
        AppStatic->enterScene(scene);
        ASSERT_TRUE(RunUntil([&] { return Shows(scene) && !scenestack.IsChanging(); }));
    }
    Step(2);
    TapAt(ScreenPosition(start + engine::Vec2{380, 20}));
    EXPECT_TRUE(Marker().IsWalking());
}

TEST_F(WorldMap, AnOutpostOpensAfterAWonFight) {
    constexpr int64_t outpost = 1051001;
    Enter(land.Building(outpost)->position + engine::Vec2{-110, -40});
    ASSERT_TRUE(Map().m_groundLayer->FindBuilding(outpost));
    const engine::Vec2 middle = MiddleOf(outpost);
    TapAt(ScreenPosition(middle));
    Step(2);
    ASSERT_TRUE(Shows("worldmap.ui.hintoutpost"));
    EXPECT_LT(Marker().Position().Distance(middle), 150);
    ASSERT_TRUE(RunUntil([] { return !IsTouchLocked(); }))
        << "the camera returns from what was found on the way";
    TakeScreenshot("hint");
    Fight();
    EXPECT_TRUE(RunUntil([&] { return Buildings().IsBuildingOpened(outpost); }));
    Step(1.5);
    TakeScreenshot("falling");
    Step(3);
    TakeScreenshot("taken");
    EXPECT_FALSE(Marker().IsWalking());
    ASSERT_TRUE(RunUntil([] { return !IsTouchLocked(); }))
        << "the camera returns from the way that has opened";
    TapAt(ScreenPosition(middle));  // the gate is open, so the player walks there instead of visiting it
    EXPECT_TRUE(Marker().IsWalking());
}

TEST_F(WorldMap, APoorFieldCanBeReplacedByABetterOne) {
    constexpr int64_t poor = 1020001, other = 1020002, better = 1020003, most = 2;
    World()
        .FindOrThrow<record::homebuilding>({.tmplId = City().BuildingOfFunc(CityMgr::BuildingFunc_Hall).id()})
        .Set({.level = 1});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return Buildings().GetResLvOccypyNum().first == most; }));
    for (int64_t held : {poor, other}) {
        Hold(held, 1);
        World().Add<record::respoint>({.buildId = held, .freshTime = server.FirstLord()->Now()});
    }
    Hold(better, 0);
    Enter(land.Building(better)->position + land.Building(better)->moveTarget);
    for (int i = 0; i < most; ++i) {  // taking each of them opens a view
        ASSERT_TRUE(RunUntil([&] { return Step(0.5), Shows("worldmap.ui.uiheroselect"); }));
        Tap("btnClose");
        Step(1);
    }
    ASSERT_TRUE(RunUntil([] { return !IsTouchLocked(); }));
    Map().Camera().SetCameraViewPort({land.Building(better)->position, 0.7f}, true);
    Step(1);
    TapAt(ScreenPosition(MiddleOf(better)));
    Step(2);
    ASSERT_TRUE(Shows("worldmap.ui.hintrespoint"));
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.ui.uiresselectmineral"); }));
    Step(1);
    TakeScreenshot("exchange");
    Tap("btnReplace");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnChangeHero"); }));
    EXPECT_EQ(Buildings().GetOccupiedResNum(), most) << "no field is given up before the victory";
    EXPECT_FALSE(Buildings().IsBuildingOccupied(better));
    EXPECT_TRUE(RunUntil([&] { return !Shows("worldmap.ui.uiresselectmineral"); }));
    Win();
    EXPECT_TRUE(RunUntil([&] { return Buildings().IsBuildingOccupied(better); }));
    EXPECT_EQ(Buildings().GetOccupiedResNum(), most);
    Step(3);
    TakeScreenshot("exchanged");
}

// Checks all that the hint promises: the first victory's reward, the pause, the sweep, the daily limit, and
// its reset at midnight.
TEST_F(WorldMap, ALairGivesWhatItsHintPromises) {
    constexpr int64_t lair = 1060001;
    const script::Table tmpl = Buildings().GetBuildingTmpl(lair);
    const auto has = [](int currency) { return Currencies().GetCurrency(currency); };
    const auto points = [] { return ActPoints().GetCurrentActPoint(CURRENCY_TYPE::ActionPt)->now; };
    const auto promised = [&](const char* list, int currency) {
        double sum = 0;
        for (const Drop& drop : ReadDrops(tmpl.Sub(list)))
            if (drop.type == DROP_TYPE::Currency && drop.param == currency) sum += drop.amount;
        return sum;
    };
    Enter(land.Building(lair)->position + land.Building(lair)->moveTarget);
    const auto look = [&] {
        ASSERT_TRUE(RunUntil([] { return !IsTouchLocked(); }))
            << "the camera returns from what was found on the way";
        TapAt(ScreenPosition(MiddleOf(lair)));
        Step(2);
        ASSERT_TRUE(Shows("worldmap.ui.hintmonster"));
    };
    look();
    TakeScreenshot("lair");
    EXPECT_TRUE(Shows("lbFirstBlood") && Shows("lbSaodang"));
    double coin = has(CURRENCY_TYPE::Coin), iron = has(CURRENCY_TYPE::Iron);
    const auto before = points();
    Fight();
    EXPECT_EQ(has(CURRENCY_TYPE::Coin), coin + promised("firstDropList", CURRENCY_TYPE::Coin));
    EXPECT_EQ(has(CURRENCY_TYPE::Iron), iron + promised("firstDropList", CURRENCY_TYPE::Iron));
    EXPECT_EQ(points(), before - tmpl.Int("action"));
    EXPECT_EQ(Buildings().FightsLeft(tmpl), 4);

    SetServerTime(ServerTime() + tmpl.Int("param"));
    Step(3);  // the camera zooms in
    look();
    EXPECT_FALSE(Shows("lbFirstBlood") || Shows("lbSaodang"));
    TakeScreenshot("lair_beaten");
    Tap("btSaodang");
    ASSERT_TRUE(RunUntil([&] { return Shows("btSaodang2"); }));
    coin = has(CURRENCY_TYPE::Coin);
    Tap("btSaodang2");
    EXPECT_TRUE(RunUntil([&] { return Buildings().FightsLeft(tmpl) == 1; }));
    EXPECT_EQ(has(CURRENCY_TYPE::Coin), coin + 3 * promised("dropList", CURRENCY_TYPE::Coin));
    Step(4);
    TakeScreenshot("lair_swept");
    SetServerTime(ServerTime() + 86400);
    EXPECT_EQ(Buildings().FightsLeft(tmpl), 5);
}

TEST_F(WorldMap, ABuildingsFigurePlaysItsAnimation) {
    const auto part = engine::New<LookNode>(LookNode::Places{});
    for (const char* animation : {"TapNor", "TapObj"}) {
        part->Show({{LookItem::Skeleton, "worldmap/cursor", animation},
                    {LookItem::Skeleton, "worldmap/cursor", "TapErr"}});
        ASSERT_EQ(part->Children().size(), 1) << "only the first of two animations of one skeleton is shown";
        EXPECT_EQ(dynamic_cast<engine::Skeleton&>(*part->Children()[0]).PlayingAnimation(), animation);
    }
}

TEST_F(WorldMap, ATreasureBoxIsOpened) {
    const engine::Vec2 box = land.treasure.at("1001").position + engine::Vec2{36, 25};
    Enter((start + box) / 2);
    const int64_t coin = World().FindOrThrow<record::player>().coin();
    TapAt(ScreenPosition(box));
    Step(0.2);
    TakeScreenshot("treasure");
    EXPECT_TRUE(RunUntil([&] { return World().FindOrThrow<record::mapOpen>().treasure1() == 1; }));
    EXPECT_GT(World().FindOrThrow<record::player>().coin(), coin);
    Step(0.5);
    TakeScreenshot("treasure_taken");
    EXPECT_TRUE(Map().m_groundLayer->m_tTreasure.find("1001") == Map().m_groundLayer->m_tTreasure.end());
}

TEST_F(WorldMap, ABoxIsTakenBehindAnOpenPage) {
    Enter(start);
    TapAt(ScreenPosition(land.treasure.at("1001").position + engine::Vec2{36, 25}));
    Drag({600, 300}, {560, 300});  // the camera no longer follows the player
    Map().Camera().SetCameraViewPort({{land.width, 0}, MapScene::usualScale}, true);
    ASSERT_TRUE(RunUntil([&] { return Map().m_groundLayer->m_tTreasure.count("1001") == 0; }));
    EXPECT_TRUE(Marker().IsWalking());
    Tap("btTask");
    EXPECT_TRUE(RunUntil([&] { return World().FindOrThrow<record::mapOpen>().treasure1() == 1; }));
}

TEST_F(WorldMap, ABoxWithAPriceWaitsForAPageOpenedOnTheWay) {
    const engine::Vec2 box = land.treasure.at("1006").position;
    Enter(box - engine::Vec2{180, 0});
    Step(2);
    TapAt(ScreenPosition(box + engine::Vec2{36, 25}));
    ASSERT_TRUE(Marker().IsWalking());
    Tap("btTask");
    Step(2);
    ASSERT_FALSE(Marker().IsWalking());
    EXPECT_FALSE(Shows("worldmap.ui.uitreasureconfirm"));
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return Shows("worldmap.ui.uitreasureconfirm"); }));
}

TEST_F(WorldMap, ATakenOutpostOpensItsWay) {
    Enter(start);
    constexpr int64_t gate = 1051002;
    PathFinder& finder = Map().m_groundLayer->pathfinder;
    const int64_t other = FindRow(Config("worldmap/reach/1"), "behind", gate).Int("buildId");
    const engine::Vec2 behind = land.Building(other)->position + land.Building(other)->moveTarget;
    EXPECT_FALSE(finder.FindPath(start, behind));
    Hold(gate, 3);
    Step(0.1);
    EXPECT_TRUE(finder.FindPath(start, behind));
}

TEST_F(WorldMap, FingersPanAndZoom) {
    Enter(start);
    const CameraViewPort home = Map().Camera().Current();
    EXPECT_NEAR(home.scale, 0.7, 0.001);
    Drag({800, 300}, {400, 300});
    Step(3);
    EXPECT_GT(Map().Camera().Current().pos.x, home.pos.x + 500);
    engine::TheEngine().touches.DispatchWheel({500, 300}, 15);
    Step(2);
    EXPECT_NEAR(Map().Camera().Current().scale, 1.05, 0.001);  // springs back to the largest scale
    Drag({100, 100}, {1100, 600});
    Drag({100, 100}, {1100, 600});
    Step(3);
    const CameraViewPort corner = Map().Camera().Current();
    EXPECT_EQ(Map().Camera().FixPos(corner).pos, corner.pos);  // the map has sprung back to its edge
}

TEST_F(WorldMap, AWiderViewShowsItsBuildings) {
    constexpr int64_t amidOthers = 1020002;
    Enter(start);
    Map().Camera().SetCameraViewPort({land.Building(amidOthers)->position, MapScene::usualScale}, true);
    Step(1);
    const auto expectBuildings = [&] {
        const engine::Rect shown = VisibleMapArea(Map().Camera().Current());
        for (const auto& [key, entry] : land.build)
            if (const Building* building = Map().m_groundLayer->FindBuilding(entry.id))
                EXPECT_TRUE(building->IsVisible() || !shown.Intersects(building->HintBox())) << key;
    };
    engine::TheEngine().touches.DispatchWheel({568, 320}, -15);
    Step(2);
    expectBuildings();
    const engine::Size usual = engine::TheEngine().ScreenPixels();
    engine::TheEngine().SetScreenSize({1600, 640});
    Step(1);
    expectBuildings();
    engine::TheEngine().SetScreenSize(usual);
}

TEST_F(WorldMap, ThePointerLeavesTheBarsAndTheMiddleFree) {
    const engine::Vec2 middle{land.width / 2, land.height / 2};
    Enter(middle);
    for (int i = 0; i < 16; ++i) {
        const double turn = i * std::numbers::pi / 8;
        const engine::Vec2 way{1500 * static_cast<float>(std::cos(turn)),
                               1100 * static_cast<float>(std::sin(turn))};
        Map().Camera().SetCameraViewPort({middle + way, 0.7f}, true);
        Step(0.4);
        const engine::Rect pointer = Find("btnPointer").WorldBox();
        for (const char* bar :
             {"taskNameBg", "ndQuickBar", "btnEnterCity", "btnTransfer", "lyLeft", "lyRight"})
            EXPECT_FALSE(pointer.Intersects(Find(bar).WorldBox())) << i << " " << bar;
        EXPECT_FALSE(pointer.Intersects({468, 250, 200, 140})) << i;
    }
}

TEST_F(WorldMap, TheMarkerBlinksAndDiscoveriesAreShown) {
    Enter(start);
    bool isDone = false;
    MapNews().PushBlinkPosition(start + engine::Vec2{200, 20}, [&] { isDone = true; });
    Step(0.5);
    EXPECT_TRUE(IsTouchLocked());
    Step(5);
    EXPECT_TRUE(isDone);
    EXPECT_FALSE(IsTouchLocked());
    EXPECT_EQ(Marker().Position(), (start + engine::Vec2{200, 20}));
    EXPECT_EQ(Marker().Opacity(), 255);

    const CameraViewPort home = Map().Camera().Current();
    constexpr int64_t outpost = 1051001, portal = 1040000;
    Hold(outpost, 0);
    Step(0.5);
    EXPECT_FALSE(IsTouchLocked()) << "a find that is on the screen locks no touches";
    Hold(portal, 0);
    const engine::Vec2 place =
        Map().Camera().FixPos({Map().m_tMapConfig->Building(portal)->position, home.scale}).pos;
    bool seen = false;
    for (int i = 0; i < 80 && !seen; ++i) {
        Step(0.1);
        seen = Map().Camera().Current().pos.Distance(place) < 20;
    }
    EXPECT_TRUE(seen);
    TakeScreenshot("discovery");
    Step(8);
    EXPECT_LT(Map().Camera().Current().pos.Distance(home.pos), 20);
    EXPECT_FALSE(IsTouchLocked());
}

TEST_F(WorldMap, APageOpenedDuringACameraFlightTakesTouches) {
    Enter(start);
    MapNews().PushBlinkPosition(start + engine::Vec2{200, 20}, [] {});
    Step(0.5);
    ASSERT_TRUE(IsTouchLocked());
    AppStatic->enterScene("hero.uiherolist");
    ASSERT_TRUE(RunUntil([&] { return Shows("hero.uiherolist") && !IsTouchLocked(); }));
    Step(5);
    Tap("btnClose");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene"); }));
    EXPECT_TRUE(RunUntil([&] { return !IsTouchLocked(); }));
    EXPECT_EQ(Marker().Position(), (start + engine::Vec2{200, 20})) << "the marker has arrived";
}

TEST_F(WorldMap, APageOpenedDuringADiscoveryDoesntLockTheMap) {
    const script::Table places = Maps().GetDiscoveryInfo(1)->table;
    for (const script::Entry& place : places.Entries())
        if (const int64_t id = place.value.AsTable().Int("buildId");
            !World().FindOne<record::building>({.tmplId = id}))
            World().Add<record::building>({.tmplId = id, .status = BUILDING_STATUS::OCCUPIED});
    for (auto* building : World().All<record::building>())
        building->Set({.status = BUILDING_STATUS::OCCUPIED});
    World()
        .FindOrThrow<record::mapOpen>({.mapId = 1})
        .Set({.bonus = -1});  // the land's chests are taken, too
    Enter(start);
    Step(20);
    ASSERT_TRUE(Maps().GetDiscoveryInfo(1)->IsComplete());
    ASSERT_FALSE(IsTouchLocked());
    constexpr int64_t portal = 1040000;
    Hold(portal, 0);
    ASSERT_TRUE(IsTouchLocked());
    AppStatic->enterScene("hero.uiherolist");
    ASSERT_TRUE(RunUntil([&] { return Shows("hero.uiherolist") && !IsTouchLocked(); }));
    Step(1);  // the camera below has arrived
    Tap("btnClose");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene"); }));
    EXPECT_TRUE(RunUntil([&] { return !IsTouchLocked(); }, 5))
        << "a flight that was interrupted doesn't lock touches for 20 s";
}

TEST_F(WorldMap, TheFirstDiscoveryIsShownToo) {
    constexpr int64_t portal = 1040000;
    World().DeleteAll<record::building>();
    Enter(start);
    ASSERT_FALSE(OneRecord<record::building>() || Map().Camera().Shows(land.Building(portal)->position));
    Hold(portal, 0);
    EXPECT_TRUE(RunUntil([&] { return Map().Camera().Shows(land.Building(portal)->position); }));
}

// The fog is still clearing, as on a new device, where it must clear around everything that the player holds.
TEST_F(WorldMap, DiscoveriesWhileTheFogClearsDontLockTheMap) {
    constexpr int64_t portal = 1040000;
    for (int64_t outpost = 1051002; outpost <= 1051006; ++outpost) Hold(outpost, 3);
    Enter(start);
    Hold(portal, 0);
    ASSERT_TRUE(IsTouchLocked());
    Step(7);
    EXPECT_FALSE(IsTouchLocked());
}

TEST_F(WorldMap, DiscoveriesOnArrivalAreShownAndTheCameraReturns) {
    constexpr int64_t portal = 1040000;
    World().FindOrThrow<record::map>().Set(
        {.posX = static_cast<int64_t>(start.x), .posY = static_cast<int64_t>(start.y)});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return Maps().GetPlayerPos()->Distance(start) < 1; }));
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
    ASSERT_LT(Map().Camera().Current().scale, MapScene::usualScale) << "the camera is still coming down";
    Hold(portal, 0);
    ASSERT_TRUE(RunUntil([&] { return Map().Camera().Shows(land.Building(portal)->position); }, 10));
    Step(8);
    EXPECT_FALSE(IsTouchLocked());
    EXPECT_NEAR(Map().Camera().Current().scale, MapScene::usualScale, 0.01f);
    EXPECT_TRUE(Map().Camera().Shows(Marker().Position()));
}

TEST_F(WorldMap, GuidesFromTheCityUseTheDefaultZoom) {
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    Steps().DoTaskTmplGoTo(
        script::Evaluate("{{type = 1, param = {'worldmap.mapscene'}}, {type = 3, viewName = "
                         "'worldmap.mapscene', funcName = 'gotoBuilding', param = {1051001}}}",
                         "test")
            .AsTable());
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.ui.hintoutpost"); }));
    EXPECT_NEAR(Map().Camera().Current().scale, MapScene::usualScale, 0.01f);
}

TEST_F(WorldMap, AFieldTakenFarAwayIsShown) {
    constexpr int64_t field = 1020004;
    Enter(start);
    ASSERT_FALSE(Map().Camera().Shows(land.Building(field)->position));
    World().Add<record::respoint>({.buildId = field});
    Hold(field, BUILDING_STATUS::OCCUPIED);
    EXPECT_TRUE(RunUntil([&] { return Shows("nodeOccupy"); }));
    EXPECT_TRUE(Map().Camera().Shows(land.Building(field)->position));
}
