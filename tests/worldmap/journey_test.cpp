// Tests a player's journey: leaving the city, taking an outpost, being shown the next places, and travelling
// to the next land and back.
#include "app/controls/floatlater.h"
#include "app/controls/hintbase.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guideview.h"
#include "app/models/plotmgr.h"
#include "app/views/worldmap/playernode.h"
#include "config/lands.h"
#include "message/player.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/world.h"
#include "rules/army/teammgr.h"
#include "rules/clock/servertime.h"
#include "rules/tables/config.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/guards.h"
#include "rules/world/mapmanager.h"
#include "support/screentexts.h"
#include "worldmap/traveller.h"

namespace {

constexpr int64_t outpost = 1051001, portal = 1040000, circle = 1030001, nextCircle = 2030001;

struct Journey : Traveller {
    size_t Known() { return AllRecords<record::building>().size(); }
    void Follow(const char* kind) {
        ASSERT_TRUE(RunUntil([&] {
            const auto* hand = dynamic_cast<GuideOverlay*>(Guides().guideView().get());
            const script::Table place = hand ? hand->tmpl().Sub("at") : nullptr;
            return hand && (place ? place.Text(1) : hand->tmpl().Text("at")) == kind;
        })) << kind;
        Step(0.5);
        if (IsTouchLocked()) {  // the camera shows where the way goes on
            ASSERT_TRUE(RunUntil([] { return !IsTouchLocked(); }));
            Step(0.5);
        }
        Tap("touchArea");
    }
    // Places the player at the portal of a land whose gates are all open.
    void StandBeforePortal(int64_t land, int64_t id) {
        for (const config::reach& place : ConfigList<config::reach>(land).Rows())
            if (const int64_t gate = place.behind();
                gate && !World().FindOne<record::building>({.tmplId = gate, .status = 3}))
                World().Add<record::building>({.tmplId = gate, .status = 3});
        const BuildEntry& gate = *Maps().GetMapConfig(land)->Building(id);
        World().FindOrThrow<record::map>().Set(
            {.mapId = land,
             .posX = static_cast<int64_t>(gate.position.x + gate.moveTarget.x),
             .posY = static_cast<int64_t>(gate.position.y + gate.moveTarget.y)});
        World().Add<record::building>({.tmplId = id, .status = 0});
        SyncWorld();
    }
};

}  // namespace

TEST_F(Journey, APlayerTakesAnOutpostAndTravelsOn) {
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("btOutCity") && !scenestack.IsChanging(); }));
    Step(2);
    Tap("btOutCity");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    Step(4);
    Visit(outpost, "worldmap.ui.hintoutpost");
    const size_t known = Known();
    const int64_t coin = World().FindOrThrow<record::player>().coin(),
                  food = World().FindOrThrow<record::player>().wood();
    Win();
    EXPECT_TRUE(RunUntil([] { return Buildings().IsBuildingOpened(outpost); }));
    EXPECT_EQ(World().FindOrThrow<record::player>().coin(), coin);
    EXPECT_EQ(World().FindOrThrow<record::player>().wood(), food + 500)
        << "the player gets the food of the guards";

    // Back on the map, the camera flies to what was found.
    const engine::Vec2 home = Map().Camera().Current().pos;
    bool flies = false;
    for (int i = 0; i < 100 && !flies; ++i) {
        Step(0.1);
        flies = Known() > known && Map().Camera().Current().pos.Distance(home) > 100;
    }
    EXPECT_TRUE(flies);
    TakeScreenshot("journey_found");
    Step(12);

    // When the last gate is open, the portal leads to the next land.
    StandBeforePortal(1, portal);
    Step(12);
    Map().m_groundLayer->ResetPlayerPos();
    Step(4);
    Visit(portal, "worldmap.ui.hintportal");
    Tap("btnTransfer");
    Step(0.5);
    Tap("btSure");  // confirms leaving the first land unexplored
    ASSERT_TRUE(RunUntil([&] { return IsOnMap() && Map().m_nMapId == 2; }));
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.uimapname"); }, 1))
        << "the name of the land stays after the transition";
    EXPECT_EQ(Text("lbName"), "麦浪丘陵");
    TakeScreenshot("journey_next");
    EXPECT_TRUE(Buildings().IsBuildingOccupied(nextCircle));

    // Players travel between lands through circles. The new land's circle leads back to those that they hold.
    World().FindOrThrow<record::building>({.tmplId = circle}).Set({.status = 1});  // the player has found it
    SyncWorld();
    Step(12);
    Visit(nextCircle, "worldmap.ui.hinttransfer");
    Tap("btnTransfer");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.ui.uitransfer"); }));
    Step(0.5);
    TakeScreenshot("journey_circles");
    TapAt(Find("nodeTableView").ToWorld({160, 330}));  // the first circle
    ASSERT_TRUE(RunUntil([&] { return IsOnMap() && Map().m_nMapId == 1; }));
    EXPECT_TRUE(Buildings().IsBuildingOpened(outpost));
}

TEST_F(Journey, MessagesOfTheServerWaitForTheMapsName) {
    AppStatic->enterScene("worldmap.mapscene");
    server.Broadcast(push::Base_PushFloatMsg{.noticeId = 1, .texts = std::vector<std::string>{"恭喜"}});
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.uimapname"); }));
    while (Shows("worldmap.uimapname")) {
        EXPECT_FALSE(Shows("FloatMsg"));
        Step(0.1);
    }
    EXPECT_TRUE(RunUntil([&] { return Shows("FloatMsg"); }));
}

TEST_F(Journey, TheNameDialogCoversTheMapsName) {
    World().FindOrThrow<record::player>().Set({.name = "-"});
    SyncWorld();
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.uimapname") && Shows("base.view.uinameplayer"); }));
    EXPECT_EQ(Scene().Children().back()->Name(), "base.view.uinameplayer");
}

// If the walk went on, the server would take a step on the old land for one on the new land.
TEST_F(Journey, TravellingStopsTheWalk) {
    StandBeforePortal(1, portal);
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    Step(4);
    Visit(portal, "worldmap.ui.hintportal");
    server.quirks = dev::Quirks("later:8");  // the player's new position arrives after the reply
    // An earlier position on the way arrives first.
    server.realm.RunTransaction(World(), [&] { World().FindOrThrow<record::map>().Add({.posX = -40}); });
    Tap("btnTransfer");
    Step(0.5);
    Tap("btSure");
    Step(1);
    TapAt(Map().m_groundLayer->sprPlayer->ToWorld({0, -150}));
    EXPECT_TRUE(RunUntil([&] { return IsOnMap() && Map().m_nMapId == 2; }));
}

// In these lands outposts are closer to the circle of arrival than the gate.
TEST_F(Journey, TheGateBackIsShownOnArrivalAndCanBeUsed) {
    for (int64_t land : {6, 16}) {
        const int64_t before = land - 1, onward = before * 1000000 + 40000;
        World().Add<record::mapOpen>({.mapId = before});
        StandBeforePortal(before, onward);
        AppStatic->enterScene("worldmap.mapscene");
        ASSERT_TRUE(RunUntil([&] { return IsOnMap() && Map().m_nMapId == before; }));
        Step(12);
        Visit(onward, "worldmap.ui.hintportal");
        Tap("btnTransfer");
        Step(0.5);
        if (Shows("btSure")) Tap("btSure");
        ASSERT_TRUE(RunUntil([&] { return IsOnMap() && Map().m_nMapId == land; }));
        Step(12);
        TakeScreenshot("journey_back" + std::to_string(land));
        const auto found = AllRecords<record::building>().back();
        const Building* gate = Map().m_groundLayer->FindBuilding(found->tmplId());
        ASSERT_TRUE(gate && IsOnScreen(*gate->TapArea())) << found->tmplId();
        Visit(found->tmplId(), "worldmap.ui.hintportal");
        Tap("btnTransfer");
        Step(0.5);
        if (Shows("btSure")) Tap("btSure");
        EXPECT_TRUE(RunUntil([&] { return IsOnMap() && Map().m_nMapId == before; }))
            << "no way back from land " << land;
    }
}

TEST_F(Journey, WithoutSoldiersTheGuideLeadsToTraining) {
    for (auto* troop : World().All<record::teamsoldier>()) troop->Set({.amount = 0});
    for (auto* reserve : World().All<record::homesoldier>()) reserve->Set({.amount = 0});
    World().FindOrThrow<record::task>({.tmplId = 50223}).Set({.tmplId = 10001});
    SyncWorld();
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    Follow("rally");
    ASSERT_TRUE(RunUntil([&] { return Shows("soldier.uisoldierlist"); }));
    Follow("recruits");
    ASSERT_TRUE(RunUntil([&] { return Shows("soldier.uisoldierrecruit"); }));
    Follow("recruits");
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::trainsoldier>() != nullptr; }));
    World().FindOrThrow<record::trainsoldier>().Set({.endTime = ServerTime()});
    SyncWorld();
    Follow("btClose");  // the recruits are trained: back to the map
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    Follow("rally");
    ASSERT_TRUE(RunUntil([&] { return Shows("team.uiteampage"); }));
    Follow("fill");
    EXPECT_TRUE(RunUntil([] {
        return std::ranges::any_of(AllRecords<record::teamsoldier>(),
                                   [](const auto& troop) { return troop->amount() > 0; });
    }));
}

// Half of the team's ranks are full, but these soldiers can't win.
TEST_F(Journey, GapsInATeamLeadToTheMissingSoldiers) {
    constexpr int64_t fifthOutpost = 50008, footmen = 1101, archers = 1102, first = 1;
    for (const char* tag : {"teamsoldier", "homesoldier", "heroskill", "equip"}) World().DeleteAll(tag);
    for (auto* hero : World().All<record::hero>()) hero->Set({.level = 4, .star = 0});
    World()
        .FindOrThrow<record::hero>({.dataId = World().FindOrThrow<record::team>({.dataId = first}).heroId()})
        .Set({.tmplId = 111});
    World().FindOrThrow<record::task>({.tmplId = 50223}).Set({.tmplId = fifthOutpost});
    SyncWorld();
    const int64_t full = Teams().SlotCapacity(GetRecord<record::team>(first));
    for (const auto& [place, type, amount] : {std::tuple{1, footmen, full / 20}, {2, archers, full}})
        World().Add<record::teamsoldier>(
            {.teamId = first, .pos = place, .tmplId = type, .level = 1, .amount = amount});
    SyncWorld();
    ASSERT_TRUE(Teams().IsAnyTeamHalfFull());
    ASSERT_TRUE(NeedsSoldiersFor(1051005));
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    Follow("rally");
    ASSERT_TRUE(RunUntil([&] { return Shows("soldier.uisoldierlist"); }));
    Follow("recruits");
    ASSERT_TRUE(RunUntil([&] { return Shows("soldier.uisoldierrecruit"); }));
    Follow("recruits");
    EXPECT_TRUE(RunUntil([] { return OneRecord<record::trainsoldier>({.tmplId = footmen}) != nullptr; }));
}

// The only hero wears boots, and there is another pair in the bag.
TEST_F(Journey, UnusedEquipmentLeadsToTheTavern) {
    constexpr int64_t wearsFour = 50228, boots = 4020001;
    for (const char* tag : {"equip", "heroequip", "team", "teamsoldier"}) World().DeleteAll(tag);
    const int64_t hero = World().FindOrThrow<record::hero>().id();
    for (auto* other : World().All<record::hero>())
        if (other->id() != hero) World().Delete(*other);
    const int64_t worn = World().Add<record::equip>({.tmplId = boots, .heroId = hero}).id();
    World().Add<record::heroequip>({.heroId = hero, .equipId = worn});
    World().Add<record::equip>({.tmplId = boots});
    World().FindOrThrow<record::player>().Set({.crystal = 100000});
    World().FindOrThrow<record::task>({.tmplId = 50223}).Set({.tmplId = wearsFour});
    SyncWorld();
    AppStatic->enterScene("city.uicity");
    Follow("wearer");
    ASSERT_TRUE(RunUntil([&] { return Shows("tavern.uitavern"); }));
    Follow("wearer");
    EXPECT_TRUE(RunUntil([&] { return Shows("tavern.uitavernresult"); }));
}

// If the task's guards are too strong, "Go" makes the guide's hand point to an upgrade instead of the fight.
TEST_F(Journey, TooStrongGuardsLeadToUpgrades) {
    constexpr int64_t travels = 50408, land = 3, arrival = 3030001, nextPortal = 3040000;
    for (const char* tag : {"homesoldier", "trainsoldier", "heroskill", "equip", "item"})
        World().DeleteAll(tag);
    for (auto* hero : World().All<record::hero>()) hero->Set({.level = 4, .star = 0});
    for (const char* tag : {"soldier", "teamsoldier"})
        for (dev::Row* soldiers : World().All(tag)) soldiers->Set("level", 1);
    World().FindOrThrow<record::player>().Set(
        {.coin = 1000000, .wood = 1000000, .stone = 1000000, .iron = 1000000});
    const BuildEntry& circle = *Maps().GetMapConfig(land)->Building(arrival);
    World().Add<record::mapOpen>({.mapId = land});
    World().FindOrThrow<record::map>().Set({.mapId = land,
                                            .posX = static_cast<int64_t>(circle.position.x),
                                            .posY = static_cast<int64_t>(circle.position.y)});
    World().FindOrThrow<record::task>({.tmplId = 50223}).Set({.tmplId = travels});
    SyncWorld();
    for (auto* troop : World().All<record::teamsoldier>())
        troop->Set({.amount = Teams().SlotCapacity(GetRecord<record::team>(troop->teamId()))});
    SyncWorld();
    ASSERT_TRUE(IsHopeless(FirstPlaceToTake(nextPortal))) << PowerRatioToGuards(FirstPlaceToTake(nextPortal));
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    Step(2);
    Tap("taskQuick");
    Follow("remedy");
    ASSERT_TRUE(RunUntil([&] { return Shows("soldier.uisoldierlist"); }));
    Follow("raisable");
}

// The parameter is the distance that is left when the player taps "Go" again. It can be so short that the
// player arrives during the camera's flight.
struct AskingAgain : Journey, testing::WithParamInterface<float> {};
INSTANTIATE_TEST_SUITE_P(Journey, AskingAgain, testing::Values(120.f, 90.f, 60.f, 30.f, 15.f, 5.f, 0.f));

TEST_P(AskingAgain, TheStoryOnArrivalIsToldOnce) {
    constexpr int64_t storied = 1051005, itsTask = 50008;
    World().FindOrThrow<record::task>({.tmplId = 50223}).Set({.tmplId = itsTask});
    SyncWorld();
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    Step(2);
    const BuildEntry& entry = *Map().m_tMapConfig->Building(storied);
    const engine::Vec2 goal = entry.position + entry.moveTarget;
    World().FindOrThrow<record::map>().Set(
        {.posX = static_cast<int64_t>(goal.x) - 300, .posY = static_cast<int64_t>(goal.y)});
    SyncWorld();
    Map().m_groundLayer->ResetPlayerPos();
    Step(4);
    Tap("taskQuick");
    ASSERT_TRUE(RunUntil([&] { return Map().m_groundLayer->sprPlayer->IsWalking(); }));
    Tap("btTask");
    ASSERT_TRUE(RunUntil([&] { return Shows("btGoto"); }));
    const auto isThere = [&] {
        const bool isNear = Map().m_groundLayer->sprPlayer->Position().Distance(goal) < GetParam();
        return isNear || !Map().m_groundLayer->sprPlayer->IsWalking();
    };
    ASSERT_TRUE(RunUntil(isThere, 60));
    if (GetParam() == 0) Step(1);
    Tap("btGoto");
    int told = 0;
    for (int looks = 0; looks < 200; ++looks) {
        Step(0.05);
        if (Shows("worldmap.ui.hintoutpost")) Tap("btnCombat");
        if (GetManager<PlotMgr>().openPlotCount() == 0) continue;
        ++told;
        while (GetManager<PlotMgr>().openPlotCount()) Tap("plotMask"), Step(0.05);
    }
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(Shows("combat.uisingleprepare"));
    EXPECT_FALSE(HintBase::ShownHint());
}

TEST_F(Journey, WalkingElsewhereEndsTheGuide) {
    World().FindOrThrow<record::task>({.tmplId = 50223}).Set({.tmplId = 10001});
    SyncWorld();
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    ASSERT_TRUE(RunUntil([&] { return Shows("guide.uiguidetask"); })) << "the hand must point at the outpost";
    Step(1);
    const auto party = [&] { return Map().m_groundLayer->sprPlayer->Position(); };
    const engine::Vec2 home = party();
    for (int legs = 0; legs < 4; ++legs) {
        Map().Camera().SetCameraViewPort({party(), MapScene::usualScale});
        Step(0.1);
        TapAt(Map().m_groundLayer->sprPlayer->ToWorld({0, -150}));  // down the road
        Step(0.5);
        ASSERT_TRUE(RunUntil([&] { return !Map().m_groundLayer->sprPlayer->IsWalking(); }));
    }
    ASSERT_GT(party().Distance(home), 300);
    for (int i = 0; i < 12; ++i) {
        Step(0.5);
        const engine::Vec2 scope = Map().Camera().FixPos({party(), MapScene::usualScale}).pos;
        EXPECT_LT(Map().Camera().Current().pos.Distance(scope), 200) << "the camera stays with the player";
    }
}

TEST_F(Journey, TheHintWaitsForAPageOpenedOnTheWay) {
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    Step(2);
    SetOut(outpost);
    ASSERT_TRUE(RunUntil([&] { return Map().m_groundLayer->sprPlayer->IsWalking(); }));
    Tap("btTask");
    ASSERT_TRUE(RunUntil([&] { return Shows("task.uitask"); }));
    ASSERT_TRUE(RunUntil([&] { return !Map().m_groundLayer->sprPlayer->IsWalking(); }, 60));
    Step(1);
    EXPECT_FALSE(Shows("worldmap.ui.hintoutpost"));
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return Shows("worldmap.ui.hintoutpost"); }));
}

// The player stands at the outpost, and the camera flies there from elsewhere.
struct CameraFlight : Journey {
    const BuildEntry& place = *Maps().GetMapConfig(1)->Building(outpost);
    void SetUp() override {
        Journey::SetUp();
        World().FindOrThrow<record::map>().Set(
            {.posX = static_cast<int64_t>(place.position.x + place.moveTarget.x),
             .posY = static_cast<int64_t>(place.position.y + place.moveTarget.y)});
        SyncWorld();
        AppStatic->enterScene("worldmap.mapscene");
        ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
        Step(4);
    }
    void Begin() {
        Drag({800, 300}, {300, 300});
        Step(2);
        Map().OpenBuildingHint(outpost);
        Step(0.1);
    }
};

TEST_F(CameraFlight, WaitsForAPageOpenedOnTheWay) {
    for (const auto& [button, view] :
         {std::pair{"btTask", "task.uitask"}, {"func_6", "soldier.uisoldierlist"}}) {
        Begin();
        Tap(button);
        ASSERT_TRUE(RunUntil([&] { return Shows(view); }));
        Step(2);
        EXPECT_FALSE(Shows("worldmap.ui.hintoutpost")) << view;
        Tap(Shows("btClose") ? "btClose" : "btnClose");
        EXPECT_TRUE(RunUntil([&] { return Shows("worldmap.ui.hintoutpost"); })) << view;
        HintBase::CloseHint();
        Step(0.5);
    }
}

TEST_F(CameraFlight, EndsWhenThePlayerGoesElsewhere) {
    World()
        .FindOrThrow<record::task>({.tmplId = 50223})
        .Set({.tmplId = 50008});  // this task leads to another outpost
    SyncWorld();
    for (const bool fromPanel : {true, false}) {
        Begin();
        if (fromPanel) Tap("btTask"), Step(2);
        Tap(fromPanel ? "btGoto" : "taskQuick");
        Step(2);
        EXPECT_TRUE(Map().m_groundLayer->sprPlayer->IsWalking()) << fromPanel;
        EXPECT_FALSE(HintBase::ShownHint()) << fromPanel;
        Map().m_groundLayer->movePlayerTo(place.position + place.moveTarget);
        ASSERT_TRUE(RunUntil([&] { return !Map().m_groundLayer->sprPlayer->IsWalking(); }));
    }
}

TEST_F(CameraFlight, IsntInterruptedByADiscovery) {
    Begin();
    World().Add<record::building>({.tmplId = portal});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return Shows("worldmap.ui.hintoutpost"); }));
    Step(2);
    EXPECT_TRUE(Map().Camera().Shows(place.position));
    EXPECT_FALSE(IsTouchLocked());
}

TEST_F(CameraFlight, IsShownToItsEndDuringAnotherWalk) {
    constexpr int64_t storied = 1051005, barred = 1051004;
    Map().OpenBuildingHint(storied);
    ASSERT_TRUE(RunUntil([&] { return Map().m_groundLayer->sprPlayer->IsWalking(); }));
    Step(0.5);
    ASSERT_TRUE(Map().m_groundLayer->sprPlayer->cameraFollow);
    Map().OpenBuildingHint(barred);
    Step(1.5);
    ASSERT_TRUE(Map().m_groundLayer->sprPlayer->IsWalking());
    EXPECT_FALSE(Map().m_groundLayer->goal.HasPendingStage());
    EXPECT_TRUE(RunUntil([] { return GetManager<PlotMgr>().openPlotCount() == 1; }))
        << "the story on arrival is told, too";
}

TEST_F(Journey, AMessageLostWithItsMapIsRepeatedOnTheNext) {
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("btOutCity") && !scenestack.IsChanging(); }));
    const auto bars = engine::New<engine::Node>();  // the bars stay when the scene changes
    FloatAfterPopups(*bars, "接受任务：甲");
    ASSERT_TRUE(RunUntil([] { return ShowsText("接受任务：甲"); }));
    Step(0.5);
    Tap("btOutCity");
    ASSERT_TRUE(RunUntil([&] { return IsOnMap(); }));
    EXPECT_TRUE(RunUntil([] { return ShowsText("接受任务：甲"); }, 5));
}

TEST_F(CameraFlight, RepeatsNoMessage) {
    constexpr int64_t field = 1020002;
    FloatAfterPopups(Map(), "接受任务：甲");
    ASSERT_TRUE(RunUntil([] { return ShowsText("接受任务：甲"); }));
    Step(1.2);
    Map().OpenBuildingHint(field);
    Step(2);
    EXPECT_FALSE(ShowsText("接受任务：甲"));
}

TEST_F(CameraFlight, EndsWhenTheMarkerIsShown) {
    constexpr int64_t field = 1020002;
    Map().OpenBuildingHint(field);
    Step(0.1);
    static_cast<PointedMap&>(Map()).GoToPointerTarget();
    const engine::Vec2 shown = Map().Camera().Current().pos;
    Step(1);
    EXPECT_EQ(Map().Camera().Current().pos, shown);
}

// The player reaches the first place just before the camera has shown the second one.
TEST_F(CameraFlight, LeadsToTheLastChosenPlace) {
    constexpr int64_t next = 1051002;
    const engine::Vec2 first = place.position + place.moveTarget;
    const auto walks = [&] { return Map().m_groundLayer->sprPlayer->IsWalking(); };
    for (float rest = 170; rest > 140; rest -= 4) {
        Map().m_groundLayer->movePlayerTo(first - engine::Vec2{300, 0});
        ASSERT_TRUE(RunUntil([&] { return !walks(); }));
        Map().OpenBuildingHint(outpost);
        ASSERT_TRUE(RunUntil(walks));
        while (Map().m_groundLayer->sprPlayer->Position().Distance(first) > rest) Step(1 / 60.0);
        Map().OpenBuildingHint(next);
        Step(1);
        EXPECT_TRUE(walks() && !HintBase::ShownHint()) << rest;
    }
}
