// What an ordinary lord is told of his battles for cities, and what he gets.
#include "devserver/features/citybattle.h"
#include "devserver/features/marches.h"
#include "devserver/grow.h"
#include "rules/economy/currencytypes.h"
#include "support/screentexts.h"
#include "warmap/warmap.h"

namespace {

struct HeldCity : WarMap {
    void SetUp() override {
        Game::SetUp();  // his life begins by its clock
        account = "newcomer";
        dev::Lord& lord = server.LordOf(account);
        server.realm.Do(lord, [&] {
            constexpr int64_t level = 12;
            dev::GoToWar(lord, level, country);
            dev::Grow(lord, level);
        });
        WarMap::SetUp();
        GoOnAt(TodayAt(12) + 300);  // at night there is a truce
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
    bool Pass(int64_t seconds, const std::function<bool()>& holds) {
        for (; seconds > 0 && !holds(); --seconds) {
            ++server.realm.timeOffset;
            Step(0.05);
        }
        SyncClock();
        return holds();
    }
    // Two cities of nobody, without guards: one behind a gate, one without walls.
    void BesiegeTwo() {
        ClosePopups();
        dev::Lord& lord = *server.FirstLord();
        const std::vector<dev::Row*> teams = lord.All("team");
        ASSERT_GE(teams.size(), 2U);
        for (const dev::Row* city : lord.All("warcity", {{"countryId", 0}})) {
            int64_t& first = War().IsWarBigCity(city->Int("cityId")) ? castle : village;
            if (!first) first = city->Int("cityId");
        }
        size_t team = 0;
        for (int64_t id : {castle, village}) {
            World().Must("warcity", {{"cityId", id}}).Set("durable", 1);
            server.realm.Do(lord, [&] {
                dev::Row& army = dev::ArmyOf(lord, teams[team++]->id());
                army.Set("cityId", id);
                dev::JoinBattle(lord, army);
            });
            World().DeleteAll("warbattleteam", {{"cityId", id}, {"isDefence", 1}});
            PayIn(*lord.All("battledevote").back(), 100 + id);
            SyncWorld();
            Step(0.5);
        }
        World().Must("warcitybattle", {{"cityId", village}}).Add("turnTime", 600);  // it falls last
    }
    void PayIn(const dev::Row& part, int64_t iron) {
        server.FirstLord()->Add("wartempdrop", {{"battledevoteId", part.id()},
                                                {"droptype", int64_t{DROP_TYPE::Currency}},
                                                {"dropparam", int64_t{CURRENCY_TYPE::Iron}},
                                                {"dropamount", iron}});
    }
    void TakeBoth() {
        for (int64_t id : {castle, village}) {
            AwaitFall(id);
            EXPECT_EQ(WidgetIn(Find("lyRwd_1"), "lbAmt")->ScriptText(), std::to_string(100 + id));
            ClosePopups();
        }
    }
    void AwaitFall(int64_t id) {
        ASSERT_TRUE(Pass(1200, [&] { return War().City(id)->Int("countryId") == country; }));
        for (int i = 0; i < 20 && !Shows("war.uiwarresult"); ++i) {  // other news may come first
            for (const char* button : {"btSure", "btClose"})
                if (Shows(button) && !Shows("war.uiwarresult")) Tap(button);
            Step(0.5);
        }
        ASSERT_TRUE(Shows("war.uiwarresult"));
        Step(2);
        Shot("held_taken" + std::to_string(id));
        EXPECT_EQ(Text("lbCityName"), War().GetWarMapTmpl(id).Text("name"));
        EXPECT_TRUE(Tells("夺下城池"));
    }
    int64_t country = 1, castle = 0, village = 0;
    // Of every kind of goods.
    static std::map<std::string, int64_t> Possessions() {
        std::map<std::string, int64_t> all;
        for (const char* purse : {"coin", "wood", "stone", "iron", "silver", "gold", "honor", "crystal"})
            all[purse] = NeedPlayer()->Int(purse);
        for (const RecordPtr& item : AllRecords("item"))
            all["item " + std::to_string(item->Int("tmplId"))] += item->Int("stack");
        return all;
    }
};

}  // namespace

TEST_F(HeldCity, IsPaidAsItsResultSays) {
    ClosePopups();
    TapCity(stronghold);
    Tap("Button_1");
    ASSERT_TRUE(Until([&] { return Shows("btDispatch"); }));
    Step(0.5);
    Shot("held_march");
    Tap("btDispatch");
    ASSERT_TRUE(Until([&] { return !Shows("war.uiwardispatchteam"); }));
    ASSERT_TRUE(Pass(1800, [] {
        return OneRecord("wararmy",
                         {{"armyPlayerId", PlayerId()}, {"cityId", stronghold}, {"moveEndTime", 0}}) !=
               nullptr;
    }));

    auto before = Possessions();
    dev::World season = dev::SeasonOf(server.realm, *server.FirstLord()->RoomOf(dev::Room::Season));
    server.realm.Do(
        season, [&] { dev::Attack(season, World().Must("warcity", {{"cityId", stronghold}}), 2, {12011}); });
    SyncWorld();
    ClosePopups();
    TapCity(stronghold);
    Shot("held_attacked");
    Tap("Button_7");
    ASSERT_TRUE(Until([&] { return !Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    ASSERT_TRUE(Pass(2400, [&] { return Shows("war.uiwarresult"); }));
    Step(2);
    Shot("held_result");
    EXPECT_TRUE(Tells("守住城池"));
    std::multiset<std::string> gains;
    for (const auto& [what, amount] : Possessions()) gains.insert(std::to_string(amount - before[what]));
    int rewards = 0;
    for (; Shows("lyRwd_" + std::to_string(rewards + 1)); ++rewards)
        EXPECT_TRUE(
            gains.contains(WidgetIn(Find("lyRwd_" + std::to_string(rewards + 1)), "lbAmt")->ScriptText()))
            << rewards;
    EXPECT_GT(rewards, 0);
}

TEST_F(HeldCity, OfTwoSiegesTellsEachItsOwn) {
    BesiegeTwo();
    TakeBoth();
}

TEST_F(HeldCity, OfTwoSiegesTellsEachItsOwnAfterANewLogin) {
    BesiegeTwo();
    // The day's last battle is over, and what he did there is still known.
    PayIn(server.FirstLord()->Add("battledevote", {{"warPlayerId", PlayerId()}}), 5);
    const auto isInside = [&] { return War().City(castle)->Int("status") == 2; };
    EXPECT_FALSE(isInside());
    ComeBackAt(World().Must("warcitygatebattle", {{"cityId", castle}}).Int("turnTime") + 1);
    EXPECT_TRUE(isInside());
    TakeBoth();
}

struct Lovenland : HeldCity {
    Lovenland() { country = 3; }
};

TEST_F(Lovenland, WinsBackItsVillageAndHoldsIt) {
    constexpr int64_t wheatfield = 306, enemy = 2;
    ClosePopups();
    dev::Row& city = World().Must("warcity", {{"cityId", wheatfield}});
    Set(city, "countryId", enemy);
    MarchTo(wheatfield);
    ASSERT_TRUE(Pass(1800, [&] { return city.Int("attackCountry") != 0; }));
    World().DeleteAll("warbattleteam", {{"cityId", wheatfield}, {"isDefence", 1}});
    AwaitFall(wheatfield);

    dev::World season = dev::SeasonOf(server.realm, *server.FirstLord()->RoomOf(dev::Room::Season));
    server.realm.Do(season, [&] { dev::Attack(season, city, enemy, {12011}); });
    SyncWorld();
    ClosePopups();
    TapCity(wheatfield);
    Shot("held_village");
    Tap("Button_7");
    ASSERT_TRUE(Until([&] { return !Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    ASSERT_TRUE(Pass(2400, [&] { return Shows("war.uiwarresult"); }));
    Step(1);
    EXPECT_TRUE(Tells("守住城池"));
}

TEST_F(HeldCity, WhoseBattleNobodyKnowsPromisesNothing) {  // it fell before the server had answered
    ClosePopups();
    const auto battle = std::make_shared<Record>(*GetManager<PlayerDataMgr>().Schema("warcitybattle"), 0);
    battle->Set("cityId", stronghold);
    Open("war.uiwarresult", battle);
    Step(1);
    Shot("held_unknown");
    EXPECT_TRUE(Tells("战利品详见这场战斗的战报"));
    EXPECT_FALSE(Shows("lbAmt"));
}
