// Plays two weeks of war between the server's simulated players and one player, who only uses taps. Checks
// what the player's screens say.
#include "devserver/features/citybattle.h"
#include "devserver/features/warseason.h"
#include "devserver/people.h"
#include "record/army.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/army/teammgr.h"
#include "rules/war/cityattack.h"
#include "rules/war/cityrecovery.h"
#include "rules/war/fiefclaim.h"
#include "rules/war/marchplan.h"
#include "support/screentexts.h"
#include "warmap.h"

namespace {

constexpr int64_t minute = 60, hour = 3600, day = 86400, outpost = 113, oldCapital = 115, westcastle = 102,
                  eastcastle = 103;

struct WarWeeks : WarMap {
    enum Option { March = 1, Fief, Build, Shadow, Attack, Order, Battle };  // buttons of a city

    void SetUp() override {
        WarMap::SetUp();
        SetServerTime(TodayAt(12));  // there is a truce at night
        Enter();
        dev::AddServerLords(server.realm);
        SyncWorld();
    }

    // ---- time

    void AwaitMap() {
        ASSERT_TRUE(RunUntil(
            [&] { return server.FirstLord() && Shows("campaignmap.mapscene") && !scenestack.IsChanging(); },
            30));
        Step(0.5);
    }
    void LoseConnection() {
        server.DropConnections();
        ASSERT_TRUE(RunUntil([&] { return !Shows("campaignmap.mapscene"); }));
        AwaitMap();
    }
    // Logs the player out until `moment`, and closes the news after the next login.
    void StayAwayUntil(int64_t moment) {
        ComeBackAt(moment);
        ClosePopups();
    }

    // ---- taps

    void ClosePopups() {
        for (int i = 0; i < 10 && Shows("plot.uiplot"); ++i) TapAt({900, 300});  // closes a story
        for (int i = 0; i < 10 && Scene().Children().size() > 1 && (Shows("btClose") || Shows("btSure"));
             ++i) {
            Tap(Shows("btSure") ? "btSure" : "btClose");
            Step(1);
        }
    }
    void Go(const char* button, const char* scene) {
        for (int taps = 0; taps < 4 && !Shows(scene); ++taps) {  // the first tap may only close a hint
            ClosePopups();
            Tap(button);
            RunUntil([&] { return Shows(scene) && !scenestack.IsChanging(); }, 3);
        }
        ASSERT_TRUE(Shows(scene));
        Step(1);
    }
    // Taps the city and one of its options. Tries again, because popups with news may appear between the
    // taps.
    void Choose(int64_t city, Option option, const char* opens) {
        for (int tries = 0; tries < 5 && !Shows(opens); ++tries) {
            ClosePopups();
            TapCity(city);
            Tap("Button_" + std::to_string(option));
            RunUntil([&] { return Shows(opens); }, 1);
        }
        ASSERT_TRUE(Shows(opens));
        Step(0.5);
    }
    static bool CanMarch(int64_t city) {  // other cities may be cut off, and teams may be tired
        return std::ranges::any_of(Teams().GetAllTeams(), [city](const auto& team) {
            return MarchPlan::Of(*team, city, War().CountryId()).refusal.empty();
        });
    }
    // Waits until the city can be attacked. A city that was just taken is protected, and a broken gate must
    // be repaired first.
    void AwaitGate(int64_t city) {
        const auto isReady = [&] {
            const auto& there = *War().City(city);
            return std::max(there.safeEndTime(), WallRecovery(there).EndTime()) < server.realm.Now() &&
                   !IsAttacked(city);
        };
        Pass(2 * hour, isReady, 20);
    }
    void Send(int64_t city) {
        AwaitGate(city);
        Choose(city, Attack, "btDispatch");
        Tap("btDispatch");
        ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwardispatchteam"); }));
    }
    void Watch(int64_t city) {
        TapCity(city);
        Tap("Button_" + std::to_string(Battle));
        ASSERT_TRUE(RunUntil([&] { return !Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
        Step(0.5);
    }
    void LeaveResult() {
        TakeScreenshot("weeks_result");
        Tap("btClose");
        AwaitMap();
        Step(2);
        ClosePopups();  // closes the teams' reports
    }
    static int64_t SoldiersIn(const engine::Node& node) {
        if (!node.IsVisible()) return 0;
        int64_t sum = node.IsNamed("labelAmount")
                          ? std::atoll(dynamic_cast<const engine::Text&>(node).GetText().c_str())
                          : 0;
        for (const engine::NodePtr& child : node.Children()) sum += SoldiersIn(*child);
        return sum;
    }
    int64_t CountSoldiers() {
        Choose(stronghold, March, "btAutoAdd");
        const int64_t soldiers = SoldiersIn(Scene());
        TakeScreenshot("weeks_soldiers");
        ClosePopups();
        return soldiers;
    }
    void FillTeams() {
        const int64_t before = CountSoldiers();
        Choose(stronghold, March, "btAutoAdd");
        Tap("btAutoAdd");
        Step(1);
        ClosePopups();
        EXPECT_GT(CountSoldiers(), before);
    }

    // ---- reading the screen

    int64_t Number(const std::string& name) {  // the first number in the text
        const std::string text = Text(name);
        const size_t at = text.find_first_of("0123456789");
        return at == std::string::npos ? -1 : std::atoll(text.c_str() + at);
    }
    static bool IsAttacked(int64_t city) { return War().City(city)->attackCountry() != 0; }

    // ---- the war

    void TakeOutpost() {
        TapCity(outpost);
        const int64_t guards = Number("lbArmyAmt");
        CloseAllSecondaryViews();
        Send(outpost);
        LoseConnection();  // during the march
        ASSERT_TRUE(Pass(hour, [] { return IsAttacked(outpost); }));
        Watch(outpost);
        EXPECT_EQ(Number("lbArmyAmtDef"), guards)
            << "the battle has as many guards as the city's popup has shown";
        LoseConnection();  // during the battle
        Watch(outpost);
        ASSERT_TRUE(Pass(hour, [&] { return Shows("war.uiwarresult"); }));
        EXPECT_TRUE(ShowsText("阿斯顿占据了这座城池"));
        EXPECT_GT(Number("lbSelfWin"), 0);
        EXPECT_TRUE(Shows("lbAmt")) << "the result shows the reward";
        LeaveResult();
    }

    void SettleDown() {
        int fiefs = 0;
        for (int64_t castle : {westcastle, eastcastle}) {
            if (!FiefClaim::Of(castle).hasWay) continue;  // others have cut off the way to the castle
            Choose(castle, Fief, "btBePower");
            Tap("btBePower");
            ASSERT_TRUE(RunUntil([&] { return ShowsText("成功获得该城封地"); }));
            ++fiefs;
        }
        ASSERT_GT(fiefs, 0);
        Choose(stronghold, Build, "lbExp");
        const int64_t before = Number("lbExp");
        Tap("btUpgrade");
        EXPECT_TRUE(RunUntil([&] { return Number("lbExp") > before; }));
        ClosePopups();
    }

    void LoseAtTheGate() {
        FillTeams();
        const int64_t soldiers = CountSoldiers();
        auto& season = World().FindOrThrow<record::wartime>();
        const int64_t level = season.oreLevel();
        season.Set({.oreLevel = 30});  // nobody can win against guards of this level
        Send(oldCapital);
        ASSERT_TRUE(Pass(hour, [] { return IsAttacked(oldCapital); }));
        Watch(oldCapital);
        const int64_t whole = Number("lastingText");
        Tap("btAssassin");
        Step(0.5);
        Tap("btDispatch");
        ASSERT_TRUE(RunUntil([&] { return Shows("btnGiveup"); }));
        Tap("btnGiveup");  // skips watching the fight
        ASSERT_TRUE(RunUntil([&] { return Shows("lastingText") && !scenestack.IsChanging(); }));
        ASSERT_TRUE(Pass(hour, [&] { return Number("lastingText") < whole; }, 1));
        ASSERT_TRUE(Pass(hour, [&] { return Shows("war.uiwarresult") || Number("lastingText") == 0; }, 3));
        if (!Shows("war.uiwarresult")) {  // the battle goes on inside if any attackers are left
            ASSERT_TRUE(
                RunUntil([&] { return Step(0.1), Shows("lbDevoteRank") || Shows("war.uiwarresult"); }));
            ASSERT_TRUE(Pass(hour, [&] { return Shows("war.uiwarresult"); }, 1));
        }
        season.Set({.oreLevel = level});
        EXPECT_TRUE(ShowsText("黑暗军团占据了这座城池"));
        Tap("btClose");
        AwaitMap();
        Step(2);
        ClosePopups();
        EXPECT_TRUE(ShowsText("复活中"));
        TapCity(oldCapital);
        const int64_t wall = Number("lbDurable");
        EXPECT_LT(wall, whole);
        EXPECT_TRUE(Pass(hour, [&] { return !ShowsText("复活中"); }));
        ClosePopups();
        EXPECT_LT(CountSoldiers(), soldiers) << "fallen soldiers are gone";
        TapCity(oldCapital);
        EXPECT_NE(Number("lbDurable"), wall) << "the wall is repaired, or attacked again";
        ClosePopups();
        EXPECT_TRUE(ShowsText("疲劳中"));
    }

    // A castle of the player's country that the player's teams can reach.
    int64_t OwnCastleInReach() {
        for (int64_t city : {westcastle, eastcastle, stronghold})
            if (HolderOf(city) == War().CountryId() && !IsAttacked(city) && CanMarch(city)) return city;
        return 0;
    }

    void DefendCastle() {
        Go("btnEnterCity", "city.uicity");
        ASSERT_TRUE(Pass(day, [&] { return (castle = OwnCastleInReach()) != 0; }, 20));
        // Simulated players only attack where they expect to win, which may take days.
        dev::RealmView season =
            dev::ViewOfSeason(server.realm, *server.FirstLord()->RoomOf(dev::Room::Season));
        server.realm.RunTransaction(season, [&] {
            constexpr int64_t enemy = 2, patrol = 12011;
            dev::Attack(season, World().FindOrThrow<record::warcity>({.cityId = castle}), enemy, {patrol});
        });
        ASSERT_TRUE(RunUntil([&] { return ShowsText("有敌人向你发起进攻，请做好防守准备"); }));
        TakeScreenshot("weeks_warning");
        Go("btOutCity", "worldmap.mapscene");
        TakeScreenshot("weeks_warning_world");
        Go("btnTransfer", "campaignmap.mapscene");
        TakeScreenshot("weeks_warning_map");
        Choose(castle, March, "btTrans");
        Tap("btTrans");
        Step(1);
        ASSERT_TRUE(RunUntil([&] { return ShowsText("钻石传送到这个据点吗"); }));
        Tap("btSure");
        ASSERT_TRUE(RunUntil([&] { return !Shows("war.uiwardispatchteam"); }));
        Watch(castle);
        TakeScreenshot("weeks_defence");
        ASSERT_TRUE(Pass(hour, [&] { return Shows("war.uiwarresult"); }, 1));
        EXPECT_TRUE(ShowsText("阿斯顿占据了这座城池"));
        EXPECT_GT(Number("lbDevoteRank"), 0);
        Tap("btDevoteRank");
        EXPECT_TRUE(ShowsText(PlayerRecord()->name()));
        TakeScreenshot("weeks_ranking");
        Tap("btClose");
        Step(0.5);
        LeaveResult();
    }

    void OpenDetails(int64_t city) {
        for (int tries = 0; tries < 5 && !Shows("war.uiwarcitydetail"); ++tries) {
            ClosePopups();
            TapCity(city);
            Tap("btInfo");
            RunUntil([&] { return Shows("war.uiwarcitydetail"); }, 1);
        }
        Step(0.5);
    }
    void MoveIn() {
        // Waits, because others may have cut off the way there.
        const auto refusal = [this] { return WhyNotResideIn(*War().City(castle)); };
        ASSERT_TRUE(Pass(4 * hour, [&] { return refusal().empty(); }, 20)) << refusal();
        OpenDetails(castle);
        Tap("btMove");
        ASSERT_TRUE(RunUntil([&] { return Shows("btTrans"); }));
        Step(0.5);
        Tap("btTrans");
        Step(0.5);
        ClosePopups();
        OpenDetails(castle);
        EXPECT_FALSE(Shows("btMove")) << "no move to the city in which the player resides";
        ClosePopups();
        Choose(castle, Shadow, "lbMyShadow");
        const int64_t before = Number("lbMyShadow");
        Tap("btShadow");
        EXPECT_TRUE(RunUntil([&] { return Number("lbMyShadow") > before; }));
        TakeScreenshot("weeks_shadow");
        ClosePopups();
    }

    // Returns a city in which the player has a fief and another player is the castellan.
    int64_t HeldSeat() {
        for (int64_t city : {westcastle, eastcastle, stronghold}) {
            const auto seat = OneRecord<record::warcastellan>({.cityId = city});
            if (seat && seat->armyPlayerId() != PlayerId() &&
                OneRecord<record::warplyPowerCity>({.cityId = city}) && !IsAttacked(city))
                return city;
        }
        return 0;
    }

    void FightForASeat() {
        for (int tries = 0; tries < 5; ++tries) {
            ASSERT_TRUE(Pass(6 * hour, [&] { return HeldSeat() != 0; }, 20));
            ClosePopups();
            const int64_t city = HeldSeat();
            TapCity(city);
            const std::string holder = Text("lbCastellanName");
            Tap("btCastellan");
            Step(0.5);
            if (Shows("lbCastellanProtectTime")) {
                ClosePopups();
                Pass(hour, [] { return false; }, 20);
                continue;
            }
            EXPECT_EQ(Text("lbCastellanName"), holder);
            Tap("btCastellan");
            ASSERT_TRUE(RunUntil([&] { return Shows("btnCombat"); }));
            TakeScreenshot("weeks_seat");
            Tap("btnCombat");
            ASSERT_TRUE(RunUntil([&] { return ShowsText("双方激战中"); }));
            ASSERT_TRUE(Pass(minute, [&] { return ShowsText("战斗已经结束"); }, 1));
            Tap("btnRight");
            ASSERT_TRUE(RunUntil([&] { return Shows("btnGiveup"); }));
            TakeScreenshot("weeks_seatfight");
            LoseConnection();  // while watching the fight
            ClosePopups();
            TapCity(city);
            return;
        }
        FAIL() << "no castellan can be challenged";
    }

    // Collects the yield of any plot, because the treasury's sign may cover one.
    void Collect() {
        constexpr int plots = 3;
        for (int64_t city : {home, westcastle, eastcastle})
            for (int64_t plot = 100 * city + 1; plot <= 100 * city + plots && !ShowsText("封地收益");
                 ++plot) {
                ClosePopups();
                Map().MoveCameraToCity(city, {.animate = false});
                Step(0.5);
                if (!Bubble(plot) || !Bubble(plot)->IsShown()) continue;
                TapAt(Bubble(plot)->ToWorld({42, 42}));
                RunUntil([&] { return ShowsText("封地收益"); }, 1);
            }
        ASSERT_TRUE(ShowsText("封地收益"));
        TakeScreenshot("weeks_yields");
        ClosePopups();
    }

    void LoseTheOutpost() {
        ASSERT_TRUE(Pass(2 * day, [] { return HolderOf(outpost) != War().CountryId(); }, 20));
        ClosePopups();
        TapCity(outpost);
        EXPECT_TRUE(Shows("ndAttack")) << "the outpost belongs to the enemy";
    }
    static int64_t HolderOf(int64_t city) { return War().City(city)->countryId(); }

    // Enters the next season, and closes everything that is shown on the way.
    void EnterNextSeason() {
        for (int steps = 0; steps < 12 && !Shows("campaignmap.mapscene"); ++steps) {
            Tap(Shows("btClose") ? "btClose" : Shows("btSure") ? "btSure" : "btnTransfer");
            RunUntil([] { return !scenestack.IsChanging(); });
            Step(1.5);
        }
        ASSERT_TRUE(Shows("campaignmap.mapscene"));
        ClosePopups();
    }

    // Fights for cities until the player has won a fight. The first season has ended meanwhile. If others
    // take a city first, even players of the same country, the next city is tried.
    void FightInTheNextSeason() {
        EnterNextSeason();
        int64_t won = 0;
        for (int tries = 0; tries < 8 && won == 0; ++tries) {
            const int64_t next = War().NearestEnemyCity();
            const auto isOurs = [next] { return HolderOf(next) == War().CountryId(); };
            AwaitGate(next);
            if (isOurs()) continue;
            Choose(next, Attack, "btAutoAdd");
            Tap("btAutoAdd");
            Step(1);
            ClosePopups();
            Pass(2 * hour, [&] { return CanMarch(next) || isOurs(); }, 20);
            AwaitGate(next);
            if (isOurs()) continue;
            Send(next);
            const int64_t sent = server.realm.Now();
            if (!Pass(hour, [next] { return IsAttacked(next); })) {
                ASSERT_GT(War().City(next)->safeEndTime(), sent)
                    << "the city was free, but the march has brought no siege";
                continue;
            }
            Watch(next);
            ASSERT_TRUE(Pass(hour, [&] { return Shows("war.uiwarresult"); }, 1));
            won = Shows("lbSelfWin") ? Number("lbSelfWin") : 0;
            LeaveResult();
        }
        EXPECT_GT(won, 0);
    }

    int64_t castle = 0;
};

}  // namespace

TEST_F(WarWeeks, CanBePlayedThrough) {
    ClosePopups();
    TakeOutpost();
    SettleDown();
    LoseAtTheGate();
    DefendCastle();
    MoveIn();
    FightForASeat();
    LoseTheOutpost();
    StayAwayUntil(TodayAt(12) + day);
    Collect();
    TrainSoldiers();  // for the next season's teams
    StayAwayUntil(TodayAt(12) + 7 * day);
    FightInTheNextSeason();
    StayAwayUntil(TodayAt(12) + 5 * day);
    EnterNextSeason();
    EXPECT_TRUE(ShowsText("剩余")) << "the second season goes on";
}
