// Tests what a city of the war map shows, and what taps on it do.
#include "app/models/plotmgr.h"
#include "app/controls/signalcolors.h"
#include "devserver/grow.h"
#include "engine/text.h"
#include "record/army.h"
#include "record/city.h"
#include "record/country.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/season.h"
#include "row/warmap.h"
#include "rules/war/markedcity.h"
#include "support/screentexts.h"
#include "views/changedlayouts.h"
#include "warmap/warmap.h"

namespace {

struct WarCities : WarMap {
    engine::NodePtr In(int64_t city, const char* name) { return Map().GetCityView(city)->BoundNode(name); }
    bool ShowsIn(int64_t city, const char* name) { return In(city, name)->IsShown(); }
    record::warcity& City(int64_t city) { return World().FindOrThrow<record::warcity>({.cityId = city}); }
    void TapBubble(int64_t city) { TapAt(In(city, "ndBox")->Find("collectContainer")->ToWorld({42, 42})); }
};

}  // namespace

TEST_F(WarCities, ACityShowsItsOwnerAndItsWall) {
    Enter();
    const auto cloth = [&] { return Map().GetCityView(stronghold)->Find("cloth"); };
    EXPECT_EQ(cloth()->Tint(), CountryColor(1));
    EXPECT_FALSE(ShowsIn(stronghold, "nddur"));
    Set(City(stronghold), {.durable = 600});
    Set(City(stronghold), {.attackCountry = 2});
    EXPECT_TRUE(RunUntil([&] { return ShowsIn(stronghold, "nddur"); }));
    EXPECT_FALSE(ShowsIn(stronghold, "ndCastellanEmpty")) << "there is no room for both signs";
    EXPECT_FALSE(ShowsIn(stronghold, "ndTarget"));
    Set(City(stronghold), {.countryId = 2});
    Step(0.5);
    EXPECT_FALSE(ShowsIn(stronghold, "ndTarget")) << "it is six o'clock: large cities have their truce";
    TapCity(stronghold);
    Tap("Button_5");
    ASSERT_TRUE(RunUntil([&] { return Shows("btDispatch"); }));
    Step(0.5);
    Tap("btDispatch");
    Step(0.5);
    TakeScreenshot("warcity_truce");
    EXPECT_TRUE(ShowsText("休战时间：0:00 - 9:00"));
    CloseAllSecondaryViews();
    SetServerTime(TodayAt(10));
    EXPECT_TRUE(RunUntil([&] { return ShowsIn(stronghold, "ndTarget"); }))
        << "a city to which roads lead is a target";
    EXPECT_TRUE(RunUntil([&] { return cloth()->Tint() == CountryColor(2); }));
    TakeScreenshot("warcity_attacked");
    Set(City(stronghold), {.countryId = 0});
    EXPECT_TRUE(RunUntil([&] { return !cloth()->IsShown(); }));
}

// A layout may place the name beside the city's marks, where other cities would cover it.
TEST_F(WarCities, ACastellansNameStandsAboveAllCities) {
    const std::string layout = "ui/campaign_battle/nation/holycity_city.csb",
                      ours = R"(<Text name="#lbCastellanName" size="27" color="gold"/>)";
    ChangedLayouts layouts;
    std::string text = ChangedLayouts::Text(layout);
    text.erase(text.find(ours), ours.size());
    layouts.Put(layout, text.insert(text.rfind("</"), R"(<Text name="#lbCastellanName" x="20" y="-30"/>)"));
    City(stronghold).Set({.castellanName = "Joan"});
    SyncWorld();
    Enter();
    const engine::NodePtr name = In(stronghold, "lbCastellanName");
    EXPECT_TRUE(name->IsShown());
    EXPECT_EQ(dynamic_cast<engine::Text&>(*name).GetText(), "Joan");
    const WarMapConfig::City& city = *War().GetCityConfig(stronghold);
    EXPECT_EQ(name->Position(), city.pos + base::Vec2(20, city.anchorB.y - 30));
    for (const engine::Node* around = name->Parent(); around; around = around->Parent())
        EXPECT_NE(around, Map().GetCityView(stronghold));
}

TEST_F(WarCities, ACapitalIsMarkedAsATargetOnceItMayBeAttacked) {
    constexpr int64_t enemys = 2;
    SetServerTime(TodayAt(12));
    for (const int64_t beside : War().GetCityConfig(enemys)->neibour) {
        City(beside).Set({.countryId = 1});
        World().Add<row::warpathbreak>({.pathKey = RoadKey(enemys, beside)});
    }
    World()
        .FindOrThrow<record::warcountry>({.countryId = 1})
        .Set({.homeCity = War().GetCityConfig(enemys)->neibour.front()});
    SyncWorld();
    Enter();
    Map().MoveCameraToCity(enemys, {.animate = false});
    ASSERT_TRUE(RunUntil([&] { return Map().GetCityView(enemys) && ShowsIn(enemys, "lyIcon"); }));
    EXPECT_FALSE(ShowsIn(enemys, "ndTarget"));
    for (auto* city : World().All<record::warcity>({.countryId = enemys}))
        if (city->cityId() != enemys) city->Set({.countryId = 3});
    Set(World().FindOrThrow<record::wartime>(), {.warStatus = 2});
    Set(City(enemys), {.durable = 1});
    EXPECT_TRUE(RunUntil([&] { return ShowsIn(enemys, "ndTarget"); }));
}

TEST_F(WarCities, ATapOpensTheOptionsOfACity) {
    constexpr int64_t wallsStory = 5;
    World().Add<record::lsTempData>({.type = 5, .param = wallsStory});  // new players have this record
    Set(City(stronghold), {.countryId = 2});
    Enter();
    TapAt(PlaceOf(home));
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
    Step(2);
    EXPECT_FALSE(Shows("plotMask")) << "no story about an enemy's walls at the own city";
    HintBase::CloseHint();
    Step(0.5);
    TapAt(PlaceOf(stronghold));
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
    TakeScreenshot("warcity_hint");
    ASSERT_TRUE(RunUntil([&] { return Shows("plotMask"); }));
    Step(1);
    TakeScreenshot("warcity_walls");
    EXPECT_TRUE(RunUntil([&] { return !World().FindOne<record::lsTempData>({.param = wallsStory}); }));
}

TEST_F(WarCities, ACitysOptionsMayStandInAnArc) {
    Enter();
    const auto option = [](const CityOption& type, bool isGray) {
        return script::Table::New(
            {{"type", script::Table::New({{"icon", type.icon}, {"title", type.title}})}, {"isGray", isGray}});
    };
    bool hasChosen = false;
    const auto arc =
        AppStatic->createViewAs<OptionView>("campaignmap.uiwarcityopt",
                                            script::Table::List({option(CITY_OPT_TYPE::CITYPOWER, true),
                                                                 option(CITY_OPT_TYPE::VISITCITY, false)}),
                                            stronghold, Callback([&] { hasChosen = true; }));
    TheScene().AddChild(arc, 9);
    arc->SetPosition({500, 300});
    Step(1);
    TakeScreenshot("warcity_arc");
    EXPECT_FALSE(Shows("btOpt_3"));
    EXPECT_EQ(Find("btOpt_1").Position(), (engine::Vec2{-60, -52}));
    Tap("btOpt_1");
    EXPECT_TRUE(RunUntil([&] { return Shows("campaignmap.uiwarcitypower"); })) << "a grey option works, too";
    EXPECT_TRUE(hasChosen);
    arc->doClose();
    Step(0.2);
    EXPECT_FALSE(arc->Parent());
}

TEST_F(WarCities, AStoryComesBeforeTheCityOfATaskOpens) {
    Enter();
    Campaign().GoToCity(stronghold);
    Plots().ForceOpenPlot(10001);
    Step(3);
    EXPECT_FALSE(Shows("war.uihintcitywar"));
    for (int taps = 0; taps < 20 && Shows("plotMask"); ++taps) Tap("plotMask"), Step(1);
    EXPECT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
}

TEST_F(WarCities, ATaskOpensItsCityFromAnyPartOfTheMap) {
    constexpr int64_t inTheCapital = 50216;
    SetServerTime(TodayAt(12));  // the war pauses in the morning
    auto& task = World().FindOrThrow<record::task>();
    task.Set({.tmplId = inTheCapital, .value = 0});
    SyncWorld();
    Enter();
    for (int64_t seen : {home, int64_t{204}}) {
        Map().MoveCameraToCity(seen, {.animate = false});
        Step(1);
        EXPECT_FALSE(Shows("war.uihintcitywar"));
        Tap("taskQuick");
        EXPECT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar") && Campaign().openCityId == home; }));
        EXPECT_FALSE(Map().Camera().IsFlying()) << "the city opens after the camera has arrived";
        HintBase::CloseHint();
        Step(0.5);
    }
}

TEST_F(WarCities, BoxesThatExistAtTheLoginArentAnnounced) {
    const dev::Room room{dev::Room::Season, *World().RoomOf(dev::Room::Season)};
    GetManager<LoginManager>().DoDisConnect();
    ASSERT_TRUE(RunUntil([&] { return !server.FirstLord(); }));
    dev::RealmView(server.realm, {room})
        .Add<record::cityjewel>(
            room, {.cityId = home, .tmplId = 1, .endTime = ServerTime() + 600, .leftTakeTimes = 3});
    ComeBackAt(ServerTime() + 5);
    World().FindOrThrow<record::cityjewel>().Set({.leftTakeTimes = 2});
    SyncWorld();
    EXPECT_FALSE(RunUntil([&] { return Shows("war.warluckybag.uiwarfubox"); }, 5));
}

TEST_F(WarCities, ABarrierThatFellWhileTheConnectionWasLostOpensItsRoad) {
    Enter();
    const int64_t road = War().Map()->barriers.begin()->first;
    dev::Lord& lord = *server.FirstLord();
    auto& attack = lord.Add<record::warpathbreakarmy>({.moveEndTime = ServerTime() + 5000, .pathKey = road});
    SyncWorld();
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::warpathbreakarmy>() != nullptr; }));
    server.DropConnections();
    lord.Delete(attack);
    lord.Add<row::warpathbreak>({.pathKey = road, .newOpen = 1});
    ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
    EXPECT_TRUE(RunUntil([&] { return !Shows("uireconnect") && ShowsText("成功"); }))
        << "the success is reported after the reconnect";
    EXPECT_TRUE(RunUntil([&] { return !War().ClosedRoads().contains(road); }, 30));
}

TEST_F(WarCities, AJewelCanOnlyBeTakenWithAnArmyInItsCity) {
    for (const char* past : {"cityjewel", "resourcecity"}) World().Add(past, {{"cityId", stronghold}});
    for (int64_t city : {home, stronghold})
        World().Add<record::cityjewel>(
            {.cityId = city, .tmplId = 1, .endTime = ServerTime() + 600, .leftTakeTimes = 3});
    SyncWorld();
    Enter();
    ASSERT_TRUE(RunUntil(
        [&] { return Map().GetCityView(stronghold) && In(stronghold, "ndBox")->Find("collectContainer"); }));
    TakeScreenshot("warcity_jewel");
    TapBubble(stronghold);
    EXPECT_TRUE(RunUntil([&] { return Text("FloatMsg") == "需派遣部队到此城，才可领取"; }));
    TapBubble(home);
    EXPECT_TRUE(RunUntil([&] { return Shows("bag.uibagget"); }));
    Step(1);
    TakeScreenshot("warcity_jeweltaken");
}

TEST_F(WarCities, CitiesShowYieldsEventsAndOrders) {
    const int64_t now = ServerTime();
    World().Add<record::resourcecity>(
        {.cityId = mill, .startTime = now - 60, .rwdAmount = 5000, .rwdParam = 2});
    World().Add<record::monstercity>({.cityId = 106, .endTime = now + 300, .hasBoss = 1});
    City(106).Set({.activityType = 2});
    World().Add<record::holycity>({.cityId = stronghold, .endTime = now + 1800});
    City(stronghold).Set({.activityType = 1});
    auto& country = World().FindOrThrow<record::warcountry>({.countryId = 1});
    for (const auto& [field, value] : {std::pair{"signCityId", int64_t(102)},
                                       {"signCityTime", now},
                                       {"assembleCityId", int64_t(103)},
                                       {"assembleEndTime", now + 900}})
        country.Set(field, value);
    SyncWorld();
    Enter();
    EXPECT_TRUE(RunUntil([&] {
        return ShowsIn(106, "timeBg") && ShowsIn(stronghold, "timeBg") && ShowsIn(102, "lySign") &&
               ShowsIn(103, "lySign");
    }));
    EXPECT_TRUE(ShowsIn(mill, "lbYieldTime")) << "the yield's time stands on the plate of the city";
    EXPECT_FALSE(Find("ndCountry").Children().empty()) << "the player's country is shown";
    EXPECT_TRUE(Shows("btOrders"));
    const engine::Node &orders = Find("btOrders"), &ring = *Find("btOrders").Find("ring")->Parent();
    EXPECT_EQ(ring.ToWorld({}), orders.ToWorld({orders.GetSize().width / 2, orders.GetSize().height / 2}));
    EXPECT_FALSE(Shows("playerPointer")) << "no pointer while the marked city is on the screen";
    TakeScreenshot("warcity_events");
    Map().MoveCameraToCity(201, {.animate = false});
    EXPECT_TRUE(RunUntil([&] { return Shows("btnPointerBlue"); }));
    Step(0.5);
    TakeScreenshot("warcity_pointer");
    country.Set({.force = country.force() + 1});
    SyncWorld();
    Step(0.1);
    EXPECT_EQ(TheScene().BoundNode("playerPointer")->Opacity(), 255)
        << "the pointer blinks only when it is new";
    Tap("btnPointerBlue");
    EXPECT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }))
        << "the pointer leads to the city and opens it";
    EXPECT_TRUE(ShowsIn(102, "lySign"));
    SetServerTime(MarkedCity(*War().Country()).end);
    EXPECT_TRUE(RunUntil([&] { return !ShowsIn(102, "lySign"); }, 2));
}

// From a distance, there is room for only one of the two times.
TEST_F(WarCities, ASiegesTimeHasPriorityOverAProtectionsTime) {
    const int64_t now = ServerTime();
    const WarMapConfig::City& large = *War().GetCityConfig(stronghold);
    const int64_t small = *std::ranges::min_element(
        large.neibour, {}, [&](int64_t city) { return large.pos.Distance(War().GetCityConfig(city)->pos); });
    City(stronghold).Set({.safeEndTime = now + 3000});
    World().Add<record::monstercity>({.cityId = small, .endTime = now + 500});
    City(small).Set({.activityType = 2});
    SyncWorld();
    Enter();
    Map().MoveCameraToCity(small, {.animate = false});
    EXPECT_TRUE(RunUntil([&] { return ShowsIn(small, "lbTime") && ShowsIn(stronghold, "lbTime"); }));
    CameraViewPort far = Map().Camera().Current();
    far.scale = 0.2f;
    Map().Camera().SetCameraViewPort(far);
    Step(1);
    TakeScreenshot("warcity_fromafar");
    EXPECT_TRUE(ShowsIn(small, "lbTime"));
    EXPECT_FALSE(ShowsIn(stronghold, "lbTime"));
}

TEST_F(WarCities, AWatchedChallengeReportsItsVictory) {
    for (auto* stack : World().All<record::teamsoldier>()) stack->Set({.amount = 3000});
    SyncWorld();
    Enter();
    TapCity(stronghold);
    Tap("btCastellan");
    Step(0.5);
    Tap("btCastellan");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnCombat"); }));
    Step(0.5);
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnRight"); }));
    Step(0.5);
    Tap("btnRight");
    ASSERT_TRUE(RunUntil([&] { return Shows("btnGiveup"); }));
    WatchFight();
    TakeScreenshot("seatfight");
    CloseResults("war.uinationcityinforesponse");
    Step(0.5);
    TakeScreenshot("seatwon");
    EXPECT_EQ(Text("titleDesc"), "您已成功获得城主");
    Tap("btnMiddle");
    Step(0.5);
    EXPECT_FALSE(Shows("war.uinationcityinforesponse"));
}

// A player whose level and country are the test's parameters.
struct Homeland : WarMap, testing::WithParamInterface<std::pair<int64_t, int64_t>> {
    void SetUp() override {
        Game::SetUp();
        account = "newcomer";
        dev::Lord& lord = server.FindOrCreateLord(account);
        server.realm.RunTransaction(lord, [&] { dev::GoToWar(lord, GetParam().first, GetParam().second); });
        WarMap::SetUp();
        SetServerTime(TodayAt(12));  // castles are hidden at night
        Enter();
    }
};

TEST_P(Homeland, EveryCityAndTheCastleOpenByATap) {
    const int64_t country = GetParam().second;
    constexpr int64_t towns = 16;
    TapCity(country);
    for (int64_t town = 1; town <= towns; ++town) TapCity(100 * country + town);
    HintBase::CloseHint();
    if (!OneRecord<record::raidtarget>()) {  // only players with raid targets see their own castle
        World().Add<record::raidtarget>({.endTime = ServerTime() + 3600, .targetPlayerSite = 3104});
        SyncWorld();
    }
    Map().MoveCameraToCity(ownCastleSiteBase + country, {.animate = false});
    const WarPlace& castle = *Map().Nodes().Find(WarNode::Raid, ownCastleSiteBase + country);
    ASSERT_TRUE(RunUntil([&] { return Map().Nodes().FindShownNode(castle) != nullptr; }));
    Step(0.5);
    TapAt(PlaceOf(ownCastleSiteBase + country));
    ASSERT_TRUE(RunUntil([&] { return Shows("raid.uiinvestigate"); }));
    Step(0.5);
    TakeScreenshot("homeland_" + std::to_string(country));
    EXPECT_TRUE(ShowsText("我的城堡"));
    World().FindOrThrow<record::player>().Set({.level = 29});
    SyncWorld();
    EXPECT_TRUE(RunUntil([] { return ShowsText("我的城堡 Lv.29"); }))
        << "the castle's level rises with the player's";
}
INSTANTIATE_TEST_SUITE_P(Lords, Homeland,
                         testing::Values(std::pair{12, 3}, std::pair{45, 1}, std::pair{45, 2}));
