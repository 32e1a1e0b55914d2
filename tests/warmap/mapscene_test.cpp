// Tests the war map as players use it, in a season of the development server.
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/campaignmap/uiwararmy.h"
#include "app/views/campaignmap/warclouds.h"
#include "devserver/features/warseason.h"
#include "record/army.h"
#include "record/guide.h"
#include "record/season.h"
#include "row/player.h"
#include "row/warmap.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/marches.h"
#include "support/screentexts.h"
#include "warmap/warmap.h"

namespace {

struct Marching : WarMap {
    record::wararmy& March(int64_t from, int64_t to, int64_t arrival, const std::string& then = "") {
        auto& army = World().FindOrThrow<record::wararmy>();
        army.Set(
            {.cityId = from, .pathKey = BuildPathKey(from, to), .moveEndTime = arrival, .movePath = then});
        SyncWorld();
        return army;
    }
    static void AddTexts(engine::Node& node, std::vector<engine::Text*>& texts) {
        if (!node.IsShown()) return;
        if (auto* text = dynamic_cast<engine::Text*>(&node); text && !text->GetText().empty())
            texts.push_back(text);
        for (const engine::NodePtr& child : node.Children()) AddTexts(*child, texts);
    }
};

}  // namespace

TEST_F(WarMap, NodesExistOnlyNearTheCamera) {
    Enter();
    TakeScreenshot("warmap");
    UICampaignCity* node = Map().GetCityView(home);
    EXPECT_EQ(Map().GetCityView(201), nullptr) << "a city that is far away has no node";
    Map().MoveCameraToCity(201, {.animate = false});
    EXPECT_TRUE(RunUntil([&] { return Map().GetCityView(201) != nullptr; }));
    EXPECT_EQ(Map().GetCityView(home), nullptr);
    Map().MoveCameraToCity(home, {.animate = false});
    EXPECT_TRUE(RunUntil([&] { return Map().GetCityView(home) != nullptr; }));
    EXPECT_TRUE(node->cityConfig) << "nodes are used again";
    TakeScreenshot("warmap_tablet", {1024, 768});
}

TEST_F(WarMap, AWiderWindowShowsMoreCities) {
    Enter();
    const engine::Size usual = engine::TheEngine().ScreenPixels();
    engine::TheEngine().SetScreenSize({2000, 640});
    Step(1);
    const engine::Rect shown = VisibleMapArea(Map().Camera().Current());
    for (const auto& [city, entry] : Map().Config().cities)
        if (War().City(city) && shown.Contains(entry.pos)) EXPECT_TRUE(Map().GetCityView(city)) << city;
    engine::TheEngine().SetScreenSize(usual);
}

TEST_F(WarMap, AWiderWindowOverTheWholeMapZoomsIn) {
    Enter();
    engine::TheEngine().touches.DispatchWheel({568, 320}, -15);
    Step(2);
    const auto growth = [&] { return Map().GetCityView(home)->Find("ndMarks")->ScaleX(); };
    const float afar = growth();
    const engine::Size usual = engine::TheEngine().ScreenPixels();
    engine::TheEngine().SetScreenSize({1500, 640});
    Step(1);
    EXPECT_LT(growth(), afar);
    engine::TheEngine().SetScreenSize(usual);
}

TEST_F(WarMap, TheLevelBadgeOpensTheProfile) {
    Enter();
    Tap("lbPlayerLevel");
    EXPECT_TRUE(RunUntil([&] { return Shows("player.uiplayerinfo"); }));
}

TEST_F(WarMap, TheCameraStaysWhereItWas) {
    Enter();
    Map().MoveCamera(War().GetCityConfig(mill)->pos, false);
    Step(0.5);
    const engine::Vec2 place = Map().Camera().Current().pos;
    ViewStack.openTop();
    ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    EXPECT_LT(Map().Camera().Current().pos.Distance(place), 2);
}

TEST_F(Marching, ATapOnAnArmyShowsItsTarget) {
    Enter();
    auto& army = March(home, 106, ServerTime() + 10, "101,110");
    ASSERT_TRUE(RunUntil([&] { return Shows("lyBg"); }));
    EXPECT_EQ(ArrivalTime(*GetRecord<record::wararmy>(army.id())),
              army.moveEndTime() + 2 * LogicGlobalDef.Int("War_ArmyMoveTime"));
    Map().SelectArmy(army.id(), 0);
    EXPECT_TRUE(RunUntil([&] { return Shows("lbToCityName"); }));
    EXPECT_EQ(UIWarArmy::GetCurrentShowArmyId(), army.id());
    Step(1);
    TakeScreenshot("warmap_army");

    const std::string goal = Text("lbToCityName");
    army.Set({.movePath = "101"});  // the army is redirected during its march
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return Text("lbToCityName") != goal; }));

    army.Set({.cityId = relay, .pathKey = 0, .moveEndTime = 0});  // the army has arrived
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return !Shows("lbToCityName"); }));
    EXPECT_EQ(UIWarArmy::GetCurrentShowArmyId(), 0);
}

TEST_F(Marching, TextsDontOverlapFromAfar) {
    const int64_t now = ServerTime();
    for (auto* city : World().All<record::warcity>()) {
        const int64_t id = city->cityId();
        if (id % 3 == 0) city->Set({.safeEndTime = now + 5000 + id});
        if (id % 4 == 1) city->Set({.attackCountry = 2, .durable = 300});
    }
    for (const auto& [from, to] : {std::pair{1, 101}, {1, 104}, {1, 107}, {2, 201}, {3, 301}, {102, 108}})
        World().Add<record::wararmy>({.armyPlayerId = 900 + from,
                                      .heroTmplId = 111,
                                      .cityId = from,
                                      .pathKey = BuildPathKey(from, to),
                                      .moveEndTime = now + 40});
    SyncWorld();
    Enter();
    const auto look = [&](float scale) {
        Map().Camera().SetCameraViewPort({War().GetCityConfig(home)->pos, scale}, true);
        for (int i = 0; i < 30; ++i) Step(0.06);
        CloseAllSecondaryViews();
        Step(0.5);
        TakeScreenshot("warmap_far" + std::to_string(static_cast<int>(100 * scale)));
        std::vector<engine::Text*> texts;
        for (const engine::NodePtr& layer : {Map().nodeTxt, Map().nodeArmy}) AddTexts(*layer, texts);
        return texts;
    };
    for (const float far : {0.2f, 0.3f, 0.44f}) {
        const std::vector<engine::Text*> texts = look(far);
        EXPECT_TRUE(ShowsTextIn(*Map().nodeTxt, "保护中"));
        for (size_t i = 0; i < texts.size(); ++i)
            for (size_t j = 0; j < i; ++j) {
                constexpr float ofOnePlate = 5;  // the lines of one plate are close together
                const engine::Rect shared = texts[i]->WorldBox().Intersection(texts[j]->WorldBox());
                EXPECT_TRUE(shared.width <= 0 || shared.height < ofOnePlate)
                    << far << ": " << texts[i]->GetText() << " overlaps " << texts[j]->GetText();
            }
    }
    look(0.6f);
    EXPECT_TRUE(Map().GetCityView(home)->BoundNode("cityName")->IsShown())
        << "the name stays visible, since armies leave beside it";
}

TEST_F(WarMap, AFallenBarrierClearsTheClouds) {
    Enter();
    const int64_t road = RoadKey(relay, spring);
    ASSERT_TRUE(War().ClosedRoads().contains(road));
    const WarClouds::Open before = Map().Clouds().OpenGroups();
    World().Add<row::warpathbreak>({.pathKey = RoadKey(9001, 9002), .newOpen = 1});  // on another map
    World().Add<row::warpathbreak>({.pathKey = road, .newOpen = 1});
    SyncWorld();
    EXPECT_TRUE(War().ClosedRoads().contains(road))
        << "the road stays closed until the player has seen it open";
    Step(2);
    TakeScreenshot("warmap_barrier");
    ASSERT_TRUE(RunUntil([&] { return !War().ClosedRoads().contains(road); }));
    Step(1);
    TakeScreenshot("warmap_clouds");
    Step(4);
    EXPECT_NE(Map().Clouds().OpenGroups(), before);
    EXPECT_TRUE(engine::TheEngine().touches.IsEnabled()) << "the screen takes touches again";
    TakeScreenshot("warmap_opened");
}

TEST_F(WarMap, ABarrierMayFallAsThePlayerLeaves) {
    Enter();
    const int64_t road = RoadKey(relay, spring);
    World().Add<row::warpathbreak>({.pathKey = road, .newOpen = 1});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::warpathbreak>({.pathKey = road}) != nullptr; }));
    Step(1);
    AppStatic->enterScene("soldier.uisoldierlist");
    Step(2);
    EXPECT_TRUE(Shows("soldier.uisoldierlist"));
    EXPECT_TRUE(engine::TheEngine().touches.IsEnabled())
        << "the animation on the map doesn't lock another screen";
    const auto closed = War().ClosedRoads();
    const int64_t next = *std::ranges::find_if(closed, [&](int64_t key) { return key != road; });
    World().Add<row::warpathbreak>({.pathKey = next, .newOpen = 1});
    SyncWorld();
    Step(25);
    scenestack.PopToRoot();
    Step(0.1);
    EXPECT_TRUE(RunUntil(
        [&] {
            const auto& left = War().ClosedRoads();
            return !left.contains(road) && !left.contains(next) && engine::TheEngine().touches.IsEnabled();
        },
        30));
}

TEST_F(WarMap, ANewTargetReplacesTheOneOnTheWay) {
    Enter();
    for (const bool flies : {true, false}) {
        Map().MoveCameraToCity(204, {.tap = true, .waits = true});
        Step(0.5);
        Map().MoveCameraToCity(home, {.tap = true, .animate = flies, .waits = true});
        ASSERT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
        EXPECT_EQ(Campaign().openCityId, home);
        Step(1);
        EXPECT_TRUE(Map().Camera().Shows(War().GetCityConfig(home)->pos));
        HintBase::CloseHint();
        Step(0.5);
    }
}

TEST_F(WarMap, AFallingBarrierDoesntInterruptTheWayToACity) {
    Enter();
    const int64_t road = RoadKey(relay, spring);
    Map().MoveCameraToCity(204, {.tap = true, .waits = true});
    World().Add<row::warpathbreak>({.pathKey = road, .newOpen = 1});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
    EXPECT_TRUE(Map().Camera().Shows(War().GetCityConfig(204)->pos));
    HintBase::CloseHint();
    EXPECT_TRUE(RunUntil([&] { return !War().ClosedRoads().contains(road); }));
}

TEST_F(WarMap, AFallingBarrierKeepsTheGuide) {
    SetServerTime(TodayAt(12));  // the war pauses in the morning
    Enter();
    World().DeleteAll<record::task>();
    SyncWorld();
    Step(1);
    Map().MoveCameraToCity(204, {.animate = false});
    Step(1);
    const int64_t road = RoadKey(relay, spring), inTheCapital = 50216;
    World().Add<record::task>({.tmplId = inTheCapital, .value = 0});
    World().Add<row::warpathbreak>({.pathKey = road, .newOpen = 1});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return !War().ClosedRoads().contains(road); }));
    EXPECT_TRUE(RunUntil([&] { return Guides().guideView() != nullptr; }, 5));
    EXPECT_TRUE(Map().Camera().Shows(War().GetCityConfig(home)->pos));
}

TEST_F(WarMap, AStoryIsToldOnceOverASlowConnection) {
    Enter();
    constexpr int64_t welcome = 10001;
    World().FindOrThrow<record::plot>().Set({.worldPlotId = welcome});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return Shows("plotMask"); }));
    server.quirks = dev::Quirks("later:8");
    for (int taps = 0; taps < 20 && Shows("plotMask"); ++taps) Tap("plotMask"), Step(1);
    Step(5);
    Guides().Trigger();  // as any event there does
    Step(0.5);
    EXPECT_FALSE(Shows("plotMask"));
}

TEST_F(WarMap, ACityCanBeOpenedFromAnyScreen) {
    Campaign().GoToCity(201);
    ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    EXPECT_TRUE(RunUntil([&] { return Map().GetCityView(201) && Shows("war.uihintcitywar"); }));
}

TEST_F(WarMap, ADragDoesNotOpenACity) {
    Enter();
    const engine::Vec2 from = PlaceOf(stronghold), camera = Map().Camera().Current().pos;
    Drag(from, from + engine::Vec2{-160, 40});
    Step(0.5);
    EXPECT_GT(Map().Camera().Current().pos.Distance(camera), 50) << "the map can be dragged at a city, too";
    EXPECT_FALSE(Shows("war.uihintcitywar"));
}

TEST_F(WarMap, GuidedPlacesAreMovedFromUnderTheBars) {
    Enter();
    Map().MoveCameraToCity(home, {.animate = false});
    Step(0.5);
    const engine::Vec2 middle{600, 320};
    Drag(middle, middle + engine::Vec2{-380, 200});
    Step(1);
    const script::Value capital = script::Table::List({"capital"});
    const GuidePlace hidden = FindGuidePlace(TheScene(), capital);
    ASSERT_TRUE(hidden.show);
    EXPECT_FALSE(hidden.node) << "no hand at a place under the bar of the task";
    hidden.show();
    Step(2);
    const GuidePlace shown = FindGuidePlace(TheScene(), capital);
    ASSERT_TRUE(shown.node);
    EXPECT_FALSE(IsUnderBars(*shown.node));
}

TEST_F(WarMap, NoGuidePointsAtAnEnemyWhoIsProtected) {
    SetServerTime(TodayAt(12));
    for (auto* soldiers : World().All<record::teamsoldier>()) soldiers->Set({.amount = 200});
    SyncWorld();
    Enter();
    const auto enemy = [&] { return FindGuidePlace(TheScene(), script::Table::List({"enemy", 0})); };
    EXPECT_TRUE(enemy());
    for (auto* city : World().All<record::warcity>()) city->Set({.safeEndTime = ServerTime() + 600});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return !enemy(); }));
}

TEST_F(WarMap, TheMapReopensAfterALostConnection) {
    Enter();
    ASSERT_TRUE(RunUntil([&] { return World().FindOrThrow<record::warplayer>().watching() == 1; }));
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return !Shows("campaignmap.mapscene"); }));
    EXPECT_TRUE(RunUntil(
        [&] { return server.FirstLord() && Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }, 20));
    EXPECT_TRUE(RunUntil([&] { return Map().GetCityView(home) != nullptr; }));
}

TEST_F(WarMap, ASeasonThatEndsWhileTheMapOpensShowsItsResult) {
    Enter();
    AppStatic->enterScene("campaignmap.mapscene");
    ASSERT_TRUE(scenestack.IsChanging());
    World().FindOrThrow<row::dsplayerinfo>({.infoPlayerId = PlayerId()}).Set({.warResult = 2});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return !scenestack.IsChanging(); }));
    EXPECT_TRUE(RunUntil([&] { return Shows("war.uiwarseasonover"); }));
}

// Closing the season's result leaves the map and closes everything that is open there.
TEST_F(WarMap, AnUnsentMailSurvivesTheSeasonsEnd) {
    Enter();
    Open("mail.uimailwrite", 1, "白鹿", "明天一起出征");
    World().FindOrThrow<row::dsplayerinfo>({.infoPlayerId = PlayerId()}).Set({.warResult = 2});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarseasonover"); }));
    Step(1);
    Tap("btClose");
    Step(1);
    EXPECT_TRUE(ShowsText("明天一起出征"));
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return Shows("city.uicity"); }));
}

// A server may end the war for a player without any result. Or the result is closed together with the battle
// below it.
TEST_F(WarMap, LeavingTheMapReleasesAnEndedSeason) {
    Enter();
    dev::Lord& lord = *server.FirstLord();
    server.realm.RunTransaction(lord, [&] { dev::LeaveWar(lord); });
    ASSERT_TRUE(RunUntil([] { return War().CountryId() == 0; }));
    EXPECT_TRUE(War().Season()) << "the season's records stay while the player looks at the map";
    Step(1);
    Tap("btnEnterCity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    EXPECT_FALSE(War().Season());
    EXPECT_FALSE(GetManager<PlayerDataMgr>().IsDataCache(3)) << "the records of the next season can come";
}

TEST_F(WarMap, FollowsALateRecordOfThePlayersPlace) {
    Enter();
    const WarClouds::Open clouds = Map().Clouds().OpenGroups();
    const engine::Vec2 place = Map().Camera().Current().pos;
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    auto& joiner = World().FindOrThrow<record::warjoiner>();
    const int64_t country = joiner.countryId(), title = joiner.workId(), lord = joiner.warPlayerId();
    World().Delete(joiner);
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return !War().Joiner(); }));
    AppStatic->enterScene("campaignmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    Step(0.5);
    World().Add<record::warjoiner>(
        {.warPlayerId = lord, .countryId = country, .cityId = home, .workId = title});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return War().Joiner() != nullptr; }));
    Step(0.5);
    EXPECT_EQ(Map().Clouds().OpenGroups(), clouds);
    EXPECT_LT(Map().Camera().Current().pos.Distance(place), 5);
}
