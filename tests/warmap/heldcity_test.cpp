// Tests what ordinary players are told about their battles for cities, and what they get.
#include "config/warmap.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/marches.h"
#include "devserver/grow.h"
#include "native/tags/war.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/player.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "rules/war/warrecords.h"
#include "support/screentexts.h"
#include "warmap/warmap.h"

namespace {

struct HeldCity : WarMap {
    void SetUp() override {
        Game::SetUp();  // sets the clock before the account is created
        account = "newcomer";
        dev::Lord& lord = server.FindOrCreateLord(account);
        server.realm.RunTransaction(lord, [&] {
            constexpr int64_t level = 12;
            dev::GoToWar(lord, level, country);
            dev::RaiseToLevel(lord, level);
        });
        WarMap::SetUp();
        SetServerTime(TodayAt(12) + 300);  // there is a truce at night
        Enter();
    }
    void ClosePopups() {
        for (int i = 0; i < 30 && (Shows("plot.uiplot") || Shows("btClose") || Shows("btSure")); ++i) {
            if (Shows("plot.uiplot"))
                TapAt({900, 300});
            else
                Tap(Shows("btSure") ? "btSure" : "btClose");
            Step(0.5);
        }
    }
    // Besieges two cities without owner and guards: one behind a gate, and one without walls.
    void BesiegeTwo() {
        ClosePopups();
        dev::Lord& lord = *server.FirstLord();
        const auto teams = lord.All<record::team>();
        ASSERT_GE(teams.size(), 2U);
        for (const auto* city : lord.All<record::warcity>({.countryId = 0})) {
            int64_t& first = War().IsWarBigCity(city->cityId()) ? castle : village;
            if (!first) first = city->cityId();
        }
        size_t team = 0;
        for (int64_t id : {castle, village}) {
            World().FindOrThrow<record::warcity>({.cityId = id}).Set({.durable = 1});
            server.realm.RunTransaction(lord, [&] {
                auto& army = dev::ArmyOf(lord, teams[team++]->id());
                army.Set({.cityId = id});
                dev::JoinBattle(lord, army);
            });
            World().DeleteAll<row::warbattleteam>({.cityId = id, .isDefence = 1});
            SyncWorld();
            Step(0.5);
        }
        World()
            .FindOrThrow<row::warcitybattle>({.cityId = village})
            .Add({.turnTime = 600});  // the village falls last
    }
    void TakeBoth() {
        for (int64_t id : {castle, village}) {
            AwaitFall(id);
            ClosePopups();
        }
        EXPECT_EQ(server.requests[MSG_TAG::War_CityBattleEnter], 0)
            << "the player has watched neither battle";
    }
    bool HasWon(int64_t id) { return ShowsText("战胜了对手") && ShowsText(War().GetWarMapTmpl(id).name()); }
    void AwaitFall(int64_t id) {
        ASSERT_TRUE(Pass(1200, [&] { return War().City(id)->countryId() == country; }));
        for (int i = 0; i < 20 && !HasWon(id); ++i) {  // other news may be shown first
            for (const char* button : {"btSure", "btClose"})
                if (Shows(button) && !HasWon(id)) Tap(button);
            Step(0.5);
        }
        TakeScreenshot("held_taken" + std::to_string(id));
        EXPECT_TRUE(HasWon(id));
        EXPECT_FALSE(Shows("war.uiwarresult")) << "only players who watch a battle see its result";
    }
    int64_t country = 1, castle = 0, village = 0;
    // Returns the amounts of all currencies and items.
    static std::map<std::string, int64_t> Possessions() {
        std::map<std::string, int64_t> all;
        for (const char* purse : {"coin", "wood", "stone", "iron", "silver", "gold", "honor", "crystal"})
            all[purse] = PlayerRecord()->Int(purse);
        for (const auto& item : AllRecords<record::item>())
            all["item " + std::to_string(item->tmplId())] += item->stack();
        return all;
    }
};

}  // namespace

TEST_F(HeldCity, HoldingACityGivesTheRewardsOfItsResult) {
    ClosePopups();
    TapCity(stronghold);
    Tap("Button_1");
    ASSERT_TRUE(RunUntil([&] { return Shows("btDispatch"); }));
    Step(0.5);
    TakeScreenshot("held_march");
    Tap("btDispatch");
    ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwardispatchteam"); }));
    ASSERT_TRUE(Pass(1800, [] {
        return OneRecord<record::wararmy>(
                   {.armyPlayerId = PlayerId(), .cityId = stronghold, .moveEndTime = 0}) != nullptr;
    }));

    auto before = Possessions();
    dev::RealmView season = dev::ViewOfSeason(server.realm, *server.FirstLord()->RoomOf(dev::Room::Season));
    server.realm.RunTransaction(season, [&] {
        dev::Attack(season, World().FindOrThrow<record::warcity>({.cityId = stronghold}), 2, {12011});
    });
    SyncWorld();
    ClosePopups();
    TapCity(stronghold);
    TakeScreenshot("held_attacked");
    Tap("Button_7");
    ASSERT_TRUE(RunUntil([&] { return !Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    ASSERT_TRUE(Pass(2400, [&] { return Shows("war.uiwarresult"); }));
    Step(2);
    TakeScreenshot("held_result");
    EXPECT_TRUE(ShowsText("守住城池"));
    std::multiset<std::string> gains;
    for (const auto& [what, amount] : Possessions()) gains.insert(std::to_string(amount - before[what]));
    int rewards = 0;
    for (; Shows("lyRwd_" + std::to_string(rewards + 1)); ++rewards)
        EXPECT_TRUE(
            gains.contains(FindWidgetIn(Find("lyRwd_" + std::to_string(rewards + 1)), "lbAmt")->ScriptText()))
            << rewards;
    EXPECT_GT(rewards, 0);
}

TEST_F(HeldCity, TwoSiegesAreDistinguishedByTheirArmies) {
    BesiegeTwo();
    TakeBoth();
}

TEST_F(HeldCity, TwoSiegesAreDistinguishedAfterANewLogin) {
    BesiegeTwo();
    const auto isInside = [&] { return War().City(castle)->status() == 2; };
    EXPECT_FALSE(isInside());
    ComeBackAt(World().FindOrThrow<row::warcitygatebattle>({.cityId = castle}).turnTime() + 1);
    EXPECT_TRUE(isInside());
    TakeBoth();
}

// One of the cities falls behind its gate, the other one has no gate.
TEST_F(HeldCity, BelongsToItsConquerorWhenRecordsArriveOneByOne) {
    server.quirks = dev::Quirks("single");
    BesiegeTwo();
    for (int64_t id : {castle, village}) {
        ClosePopups();
        TapCity(id);
        Tap("Button_7");
        ASSERT_TRUE(RunUntil([&] { return !Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
        if (Shows("war.uiwaroutwardmain")) {
            ASSERT_TRUE(Pass(1200, [&] { return War().City(id)->status() != CityStage::AtGate; }));
            ASSERT_TRUE(
                RunUntil([&] { return Step(0.1), Shows("war.uiwarbattle") && !scenestack.IsChanging(); }));
        }
        ASSERT_TRUE(Pass(1200, [&] { return Shows("war.uiwarresult"); })) << id;
        Step(1);
        EXPECT_TRUE(ShowsText("夺下城池")) << id;
        Tap("btClose");
        ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    }
}

struct ThirdCountry : HeldCity {
    ThirdCountry() { country = 3; }
};

TEST_F(ThirdCountry, WinsBackAndHoldsItsVillage) {
    constexpr int64_t wheatfield = 306, enemy = 2;
    ClosePopups();
    auto& city = World().FindOrThrow<record::warcity>({.cityId = wheatfield});
    Set(city, {.countryId = enemy});
    MarchTo(wheatfield);
    ASSERT_TRUE(Pass(1800, [&] { return city.attackCountry() != 0; }));
    World().DeleteAll<row::warbattleteam>({.cityId = wheatfield, .isDefence = 1});
    AwaitFall(wheatfield);

    dev::RealmView season = dev::ViewOfSeason(server.realm, *server.FirstLord()->RoomOf(dev::Room::Season));
    server.realm.RunTransaction(season, [&] { dev::Attack(season, city, enemy, {12011}); });
    SyncWorld();
    ClosePopups();
    TapCity(wheatfield);
    TakeScreenshot("held_village");
    Tap("Button_7");
    ASSERT_TRUE(RunUntil([&] { return !Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    ASSERT_TRUE(Pass(2400, [&] { return Shows("war.uiwarresult"); }));
    Step(1);
    EXPECT_TRUE(ShowsText("守住城池"));
}
