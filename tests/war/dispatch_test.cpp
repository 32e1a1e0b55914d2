// Tests sending teams to cities: which can go, how long it takes, and what it costs.
#include "app/controls/colorutil.h"
#include "devserver/features/raids.h"
#include "native/tags/war.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/army.h"
#include "row/city.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/marchplan.h"
#include "war/citywar.h"

namespace {

struct Dispatch : CityWar {
    MarchPlan Plan(int64_t city) { return MarchPlan::Of(*GetRecord<record::team>(1), city, 1); }
    void OpenPanel(int64_t city) {
        Open("war.uiwardispatchteam", city, 1);
        Step(0.5);
    }
};

}  // namespace

TEST_F(Dispatch, RefusalsNameTheirReason) {
    struct Case {
        const char* refusal;
        record::team::Fields team;
        record::wararmy::Fields army;
        record::warcity::Fields city;  // the target, city 101
        int64_t place = 1;
    };
    const int64_t later = Now() + 500;
    const Case cases[] = {
        {"", {}, {}, {}},
        {"队伍忙碌中", {.status = 1}, {}, {}},
        {"掠夺其他玩家中", {.status = 4}, {}, {}},
        {"队伍复活中", {.status = 2048 + 256}, {.deadTime = later}, {}},
        {"", {}, {.deadTime = later}, {}},  // revived early
        {"队伍城市战斗中", {}, {.status = -1}, {}},
        {"队伍战斗中", {}, {.isInQueue = 1}, {}, 101},
        {"队伍已在本城", {}, {}, {}, 101},
        {"", {}, {}, {.attackCountry = 2}, 101},  // the team may defend the city
        {"部队正在赶往本城",
         {},
         {.pathKey = BuildPathKey(1, 106), .moveEndTime = later, .movePath = "101"},
         {}},
        {"所在城市交战中", {}, {}, {}, 106},
    };
    City(106).Set({.attackCountry = 2});
    for (const Case& one : cases) {
        auto& team = World().FindOrThrow<record::team>({.dataId = 1});
        team.Set({.status = 0});
        Army(1).Set({.cityId = one.place,
                     .pathKey = 0,
                     .moveEndTime = 0,
                     .status = 0,
                     .deadTime = 0,
                     .isInQueue = 0,
                     .movePath = ""});
        City(101).Set({.attackCountry = 0});
        team.Set(one.team);
        Army(1).Set(one.army);
        Set(City(101), one.city);
        EXPECT_EQ(Plan(101).refusal, one.refusal);
    }
    Set(Army(1), {.cityId = 1});
    EXPECT_EQ(Plan(900).refusal, "无法抵达该城");
    const int64_t guards = World().Add<row::dsArmy>({}).id();
    World().Add<row::dsArmyteam>({.armyId = guards, .teamId = 1});
    World().Add<row::raid>({.raidPlayerId = PlayerId() + 1});  // another player's castle
    dev::RaidStateOf(*server.FirstLord()).Set({.defenceArmyId = guards});
    World().FindOrThrow<record::team>({.dataId = 1}).Set({.status = 4});
    SyncWorld();
    EXPECT_EQ(Plan(101).refusal, "城堡驻防中");
    Set(World().FindOrThrow<record::wartime>(), {.seasonTime = 1});
    EXPECT_EQ(Plan(101).refusal, "休赛期");
}

TEST_F(Dispatch, TheTravelTimeFollowsTheWay) {
    EXPECT_EQ(Plan(108).RemainingSeconds(), 30);
    EXPECT_EQ(Plan(108).EndTime(), 0) << "no arrival time while the team stands";
    const int64_t end = Now() + 10;
    Set(Army(1), {.pathKey = BuildPathKey(1, 106), .moveEndTime = end});
    EXPECT_EQ(Plan(108).EndTime(), end + 15);
    const MarchPlan back = Plan(107);
    EXPECT_EQ(back.path, (std::vector<int64_t>{1, 107}));
    EXPECT_NEAR(static_cast<double>(back.RemainingSeconds()), 20, 2)
        << "the way takes 5 s back and 15 s further";
}

TEST_F(Dispatch, AMarchingTeamCantBeSentElsewhere) {
    for (auto* team : World().All<record::team>())
        if (team->id() != 1) team->Set({.status = 1});
    SyncWorld();
    ASSERT_TRUE(CanAnyTeamGo(108));
    Set(Army(1), {.pathKey = BuildPathKey(1, 106), .moveEndTime = Now() + 10});
    EXPECT_FALSE(CanAnyTeamGo(108));
}

TEST_F(Dispatch, ChosenTeamsMarch) {
    OpenPanel(108);
    TakeScreenshot("war_dispatch");
    Tap("btDispatch");
    ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwardispatchteam"); }));
    EXPECT_EQ(OneRecord<record::wararmy>({.teamId = 1})->movePath(), "108");
    OpenPanel(108);
    EXPECT_EQ(Text("lbGrayDesc"), "部队正在赶往本城");
    EXPECT_TRUE(IsGray(*Find("ndSoldier_1").Children().front()))
        << "the soldiers of a marching team are grey, too";
    Tap("btDispatch");
    Step(0.2);
    EXPECT_EQ(RequestCount(MSG_TAG::War_MoveArmy), 1) << "no team is left to send";
}

TEST_F(Dispatch, ATeamThatBecomesFreeIsChosenByATap) {
    auto& team = World().FindOrThrow<record::team>({.dataId = 1});
    for (int64_t other : {2, 3})
        if (auto* busy = World().FindOne<record::team>({.dataId = other})) busy->Set({.status = 1});
    Set(team, {.status = 1});
    OpenPanel(108);
    Set(team, {.status = 0});
    Step(0.1);
    Tap("btDispatch");
    Step(0.2);
    EXPECT_EQ(RequestCount(MSG_TAG::War_MoveArmy), 0) << "a team that becomes free isn't chosen by itself";
    TapAt({385, 470});  // the first team's card
    Step(0.5);
    const engine::Rect tick = Find("ndSel").Children().front()->WorldBox();
    const engine::Vec2 above{tick.x + tick.width / 2, tick.Top() - 10};
    TapAt(above);
    Step(0.5);
    Tap("btDispatch");
    Step(0.2);
    EXPECT_EQ(RequestCount(MSG_TAG::War_MoveArmy), 0) << "the second tap has removed the tick";
    TapAt({385, 470});
    Tap("btDispatch");
    EXPECT_TRUE(RunUntil([&] { return RequestCount(MSG_TAG::War_MoveArmy) == 1; }));
}

TEST_F(Dispatch, ATeleportHasItsPrice) {
    const int64_t silver = LogicGlobalDef.Int("War_TransTeamSilver"),
                  gems = LogicGlobalDef.Int("War_TransTeamGold");
    OpenPanel(101);
    EXPECT_EQ(Text("lbTransCostVal"), std::to_string(3 * silver));
    auto& team = World().FindOrThrow<record::team>({.dataId = 2});
    Set(team, {.status = 1});
    Step(0.1);
    EXPECT_EQ(Text("lbTransCostVal"), std::to_string(2 * silver))
        << "a team that is busy isn't included in the price";
    Set(team, {.status = 0});
    Set(Army(1), {.cityId = 101});
    Set(City(101), {.attackCountry = 2});
    Step(0.1);
    EXPECT_EQ(Text("lbTransCostVal"), std::to_string(3 * gems))
        << "a teleport to a besieged city costs gems, also for a team that is there";
    Set(Army(1), {.cityId = 1});
    const int64_t gold = PlayerRecord()->gold();
    Tap("btTrans");
    ASSERT_TRUE(Shows("base.view.uialert"));
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwardispatchteam"); }));
    EXPECT_EQ(PlayerRecord()->gold(), gold - 3 * gems);
    EXPECT_EQ(OneRecord<record::wararmy>({.teamId = 2})->cityId(), 101);
    OpenPanel(106);
    EXPECT_FALSE(Shows("btTrans")) << "no teleport to small cities";
}

TEST_F(Dispatch, TheAssemblysTeleportIsFree) {
    Set(World().FindOrThrow<record::warcountry>({.countryId = 1}),
        {.assembleCityId = 106, .assembleEndTime = Now() + 600});
    OpenPanel(106);
    EXPECT_FALSE(Shows("btDispatch"));
    EXPECT_EQ(Text("lbTransCostVal"), "0");
    EXPECT_EQ(Text("lbTime"), "0秒");
    Tap("btTrans");
    EXPECT_TRUE(RunUntil([&] { return !Shows("war.uiwardispatchteam"); }));
}

TEST_F(Dispatch, TheFreeTeleportEndsWithTheAssembly) {
    Set(World().FindOrThrow<record::warcountry>({.countryId = 1}),
        {.assembleCityId = 101, .assembleEndTime = Now() + 600});
    OpenPanel(101);
    EXPECT_EQ(Text("lbTransCostVal"), "0");
    SetServerTime(Now() + 600);
    Step(1.1);
    Step(0.1);
    EXPECT_NE(Text("lbTransCostVal"), "0");
    EXPECT_TRUE(Shows("btDispatch"));
}

TEST_F(Dispatch, ThePanelClosesWhenThePlayersWarIsOver) {
    OpenPanel(101);
    World().Delete(Joiner());
    SyncWorld();
    Step(0.5);
    EXPECT_FALSE(Shows("war.uiwardispatchteam"));
}

TEST_F(Dispatch, ARefusalLeavesThePanelOpen) {
    OpenPanel(101);
    server.RefuseNext(MSG_TAG::War_MoveArmy, "不行");
    Tap("btDispatch");
    ASSERT_TRUE(RunUntil([&] { return RequestCount(MSG_TAG::War_MoveArmy) == 1; }));
    Step(0.5);
    EXPECT_TRUE(Shows("war.uiwardispatchteam"));
    Tap("btClose");
    Step(0.5);
    EXPECT_FALSE(Shows("war.uiwardispatchteam"));
}
