// Tests the attack on a city's gate, and the view of a city before its battle.
#include "app/controls/hintbase.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warnotices.h"
#include "app/views/war/uiwaroutwarddefnodelist.h"
#include "config/warmap.h"
#include "message/battles.h"
#include "native/tags/war.h"
#include "record/army.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "rules/city/citymgr.h"
#include "support/screentexts.h"
#include "warbattle.h"

namespace {
struct GateBattle : WarBattle {
    row::warcitygatebattle& Gate(int64_t teams) {
        City().Set({.attackCountry = 1, .status = CityStage::AtGate, .durable = 4000});
        for (int64_t place = 1; place <= teams; ++place) Team(false, 0, "攻方").Set({.showPos = place});
        auto& gate =
            World().Add<row::warcitygatebattle>({.cityId = city, .attackAmt = teams, .posamount = teams});
        SyncWorld();
        return gate;
    }
    size_t Shown() {
        size_t count = 0;
        for (const engine::NodePtr& node : Find("teamRootNode").Children())
            count += node->Name() == "war.uiwaroutwardnode";
        return count;
    }
    // Puts the army of the player's first team on its way to the city until `moveEnd`, or into the city if
    // `moveEnd` is 0.
    record::wararmy& Army(int64_t moveEnd) {
        auto& army = World().FindOrThrow<record::wararmy>(
            {.teamId = World().FindOrThrow<record::team>({.pos = 1}).id()});
        army.Set({.pathKey = moveEnd ? BuildPathKey(1, city) : 0,
                  .moveEndTime = moveEnd,
                  .status = moveEnd ? 0 : -1});
        if (!moveEnd) army.Set({.cityId = city});
        return army;
    }
};
}  // namespace

TEST_F(GateBattle, TheGateFallsAndTheFightGoesOnInside) {
    constexpr size_t garrison = 3;
    row::warcitygatebattle& gate = Gate(12);
    Enter("war.uiwaroutwardmain");
    Step(1);
    TakeScreenshot("gate");
    Step(1.4);
    Step(0.5);
    Step(0.4);
    TakeScreenshot("gatefire");
    EXPECT_EQ(Text("lastingText"), "4000/6000");
    EXPECT_EQ(Shown(), 6 + garrison);  // the third column isn't visible yet
    const int asked = server.requests[MSG_TAG::War_SeeScreen];
    EXPECT_EQ(asked, 1);
    const engine::Vec2 team = Find("lyBg").ToWorld({20, 20});
    Drag(team, team + engine::Vec2{400, 0});
    EXPECT_FALSE(HintBase::ShownHint()) << "dragging the ground at a team opens no tooltip";
    Step(3);
    EXPECT_EQ(Shown(), 12 + garrison);
    World().Delete(World().FindOrThrow<row::warbattleteam>({.showPos = 12}));
    City().Set({.durable = 4500});  // the displayed strength must not rise
    SyncWorld();
    Step(2);
    EXPECT_EQ(Shown(), 11 + garrison);
    EXPECT_EQ(Text("lastingText"), "4000/6000");

    Tap("btAtk");
    World().Delete(gate);
    SyncWorld();
    Step(2);
    EXPECT_FALSE(Shows("war.uiwarresult")) << "the result waits for the city's news";
    City().Set({.status = CityStage::Inside, .durable = 0});
    SyncWorld();
    Step(3);
    EXPECT_TRUE(Shows("war.uiwardispatchteam")) << "the page for choosing teams stays open";
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return FindSceneView("war.uiwarbattle") != nullptr; }));
    Battle(0);  // the battle inside may begin later
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return Text("lbArmyAmtAtk") != "0"; }));
}

// The city's `status` stays AtGate here: another server may leave it unchanged until the siege ends.
TEST_F(GateBattle, OnlyTheGatesStrengthDecidesItsBattle) {
    for (const int64_t left : {3000, 0}) {
        row::warcitygatebattle& gate = Gate(3);
        Enter("war.uiwaroutwardmain");
        Step(1);
        World().Delete(gate);
        City().Set({.durable = left});
        SyncWorld();
        if (left == 0) break;
        EXPECT_TRUE(RunUntil([&] { return Shows("lbWinCountryName"); }, 4));
        AppStatic->enterScene("campaignmap.mapscene");
        Step(1);
    }
    EXPECT_TRUE(RunUntil([&] { return FindSceneView("war.uiwarbattle") != nullptr; }));
}

TEST_F(GateBattle, DefendersSeeMonstersAtTheirGate) {
    Gate(3);
    City().Set({.countryId = own, .attackCountry = 1 << 6});  // a bit that no country has
    SyncWorld();
    Enter("war.uiwaroutwardmain");
    Step(1);
    TakeScreenshot("gatedefended");
    EXPECT_EQ(Text("lbCountryNameAtk"), "怪物攻城");
    EXPECT_TRUE(Shows("reducedesc"));
    EXPECT_FALSE(Shows("btAssassin") || Shows("ndAuto"));
    City().Set({.npcDefAmt = 3});
    SyncWorld();
    Step(0.1);
    EXPECT_EQ(Text("lbArmyAmtDef"), "剩余部队 3");

    World().DeleteAll<row::warcitygatebattle>();
    // A siege by monsters may also have no attacking country.
    City().Set({.attackCountry = 0, .status = CityStage::Inside, .durable = 0});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return FindSceneView("war.uiwarbattle") != nullptr; }))
        << "the battle inside of the city opens";
}

TEST_F(GateBattle, AnAssassinationIsShownBeforeItsDamage) {
    row::warcitygatebattle& gate = Gate(3);
    Enter("war.uiwaroutwardmain");
    Step(1);
    const int64_t assassin = World().FindOrThrow<row::warbattleteam>({.showPos = 2}).id();
    gate.Set({.atkDataId = assassin});
    SyncWorld();
    Step(2);
    TakeScreenshot("assassin");
    City().Set({.durable = 3800});
    SyncWorld();
    Step(1);
    EXPECT_EQ(Text("lastingText"), "4000/6000");
    Session().Send(
        push::War_PushBattleResult{.unused = 0, .battleTeamId = assassin, .result = 1, .devote = 15});
    ASSERT_TRUE(RunUntil([&] { return Shows("lbdurtext"); }));
    EXPECT_EQ(Text("lbdurtext"), "-200");
    EXPECT_FALSE(Shows("lbdevotetext"));
    Step(3);
    EXPECT_EQ(Text("lastingText"), "3800/6000");
    EXPECT_FALSE(Campaign().Notices().AssasinBattleTeamFront());

    World().Delete(gate);  // the gate has held out
    City().Set({.status = CityStage::Peace});
    SyncWorld();
    Step(1);
    EXPECT_TRUE(Shows("lbWinCountryName"));
}

TEST_F(GateBattle, AnAssassinationThatEndedUnseenIsOver) {
    row::warcitygatebattle& gate = Gate(3);
    Enter("war.uiwaroutwardmain");
    Step(1);
    gate.Set({.atkDataId = World().FindOrThrow<row::warbattleteam>({.showPos = 2}).id()});
    SyncWorld();
    Step(2);
    AppStatic->enterScene("campaignmap.mapscene");
    Step(1);
    gate.Set({.atkDataId = 0});  // only players who were watching got the battle's result
    SyncWorld();
    Enter("war.uiwaroutwardmain");
    City().Set({.durable = 3700});
    SyncWorld();
    Step(1);
    EXPECT_EQ(Text("lastingText"), "3700/6000")
        << "the gate's strength doesn't wait for an assassination that nobody saw";
    for (int i = 0; i < 6; ++i) Step(1);
    EXPECT_FALSE(Campaign().Notices().AssasinBattleTeamFront())
        << "the assassination is removed, so the next one can be shown";
}

TEST_F(GateBattle, AWaitingTeamAsksToBeLetIn) {
    Gate(2);
    Team(false, 1, "阿泰").Set({.showPos = 3});
    Army(0);
    SyncWorld();
    Enter("war.uiwaroutwardmain");
    ASSERT_TRUE(RunUntil([&] { return Shows("lbStatus"); }));
    EXPECT_EQ(Text("lbStatus"), "等待战斗中");
    Tap("attackBtn");
    ASSERT_TRUE(RunUntil([&] { return !Shows("attackBtn"); }));
    TakeScreenshot("gateasked");
    EXPECT_EQ(server.requests[MSG_TAG::War_ReqInBattleList], 1);
    EXPECT_TRUE(Shows("imgok"));
    for (bool on : {true, false}) {
        Tap("automateButton");
        ASSERT_TRUE(RunUntil([&] { return !MsgDelegate.IsWaiting(MSG_TAG::War_ReqAutoBattle); }));
        EXPECT_EQ(Shows("imgok"), on);
    }
}

TEST_F(GateBattle, ACityWaitsForItsBattle) {
    Army(Session().Now() + 40);
    City().Set({.durable = 3000, .durRecoverTime = Session().Now() - 130});
    SyncWorld();
    Enter("war.uiwarbattlebefore");
    TakeScreenshot("before");
    EXPECT_EQ(Text("lbDurable"), "3240/6000");  // each minute restores a fiftieth
    EXPECT_EQ(Text("lbStatus"), "行军中");
    Step(2);  // the client's clock may be a second behind
    EXPECT_EQ(Text("lbTime").substr(0, 7), "00:00:3");
    Tap("lyBg");
    HintBase::CloseHint();
    Step(0.3);
    Tap("btAtk");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwardispatchteam"); }));
    Gate(1);
    Step(1);
    EXPECT_TRUE(Shows("war.uiwardispatchteam")) << "the page for choosing teams stays open";
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return FindSceneView("war.uiwaroutwardmain") != nullptr; }));
}

// Runs by the development server's rules: an army arrives, the gate is worn down, and an assassin attacks.
TEST_F(GateBattle, AnArmyThatArrivesBesiegesTheGate) {
    constexpr int64_t walled = 212;
    auto& army = Army(Session().Now() + 1);
    army.Set({.pathKey = BuildPathKey(110, walled)});
    ASSERT_TRUE(RunUntil([&] { return Step(0.5), army.status() == -1; }));
    AppStatic->enterScene("war.uiwaroutwardmain", walled);
    ASSERT_TRUE(RunUntil([&] { return Shows("btAssassin"); }));
    Step(0.5);
    const auto guard = std::ranges::max_element(
        Find("teamRootNode").Children(), {}, [](const engine::NodePtr& node) { return node->Position().x; });
    FindWidgetIn(**guard, "lyBg")->Click();
    Step(0.5);
    TakeScreenshot("gateguard");
    EXPECT_EQ(Text("assasinTimes"), std::to_string(War().GetWarCityCofig().assasintimes()))
        << "the page shows how many assassinations are left today";
    HintBase::CloseHint();
    Step(0.5);
    Tap("btAssassin");
    Step(0.5);
    Tap("btDispatch");
    ASSERT_TRUE(RunUntil([&] { return FindSceneView("combat.combatscene") != nullptr; }, 20));
}

TEST_F(GateBattle, AColumnReportsThePlacesOfItsTeams) {
    std::vector<script::Value> items;
    int64_t hidden = 0;
    Session().listener->Watch("battle", city);
    for (int i = 0; i < 3; ++i) {
        row::warbattleteam& team = Team(false, 0, "攻方");
        team.Set({.teamId = 50 + i, .dropkeyId = i});
        hidden = team.id();
    }
    SyncWorld();
    for (const auto& team : AllRecords<record::warbattleteam>())
        items.push_back(script::Table::New(
            {{"battleTeams", team}, {"battlepos", script::Table::New({{"defDataId", 0}})}}));
    std::set<float> places;
    const auto list = std::dynamic_pointer_cast<UIWaroutwardDefNodeList>(
        Open("war.uiwaroutwarddefnodelist", 1,
             [&](CallArgs at) { places.insert(static_cast<float>(at[1].Number())); }));
    list->SetPosition(568, 320);
    list->updateTimeAry(items, 1, hidden);
    Step(1.3);
    Step(0.1);
    TakeScreenshot("column");
    EXPECT_EQ(places.size(), 2u);  // the hidden team doesn't report its place
    EXPECT_TRUE(Shows("reward"));
    list->cleanUpTimeAry();
    list->updateTimeAry({items[0]}, 2);
    EXPECT_EQ(list->posAtkList.size(), 1u);
}
