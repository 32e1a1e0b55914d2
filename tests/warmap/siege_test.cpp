// A city's fate as its lord lives through it, by taps: taken, attacked by another country, lost; the connection falls on the way.
#include "app/controls/messagedelegate.h"
#include "devserver/features/warseason.h"
#include "warmap.h"

namespace {

struct Sieges : WarMap {
    static constexpr int64_t village = 113;

    dev::Lord& Enemy() {
        dev::Lord& enemy = server.LordOf("lord of the reds");
        dev::LeaveWar(enemy);
        dev::ShowSeason(enemy, *server.FirstLord()->RoomOf(dev::Room::Season));
        server.realm.Do(enemy, [&] { dev::JoinWar(enemy, 2); });
        for (dev::Row* slot : enemy.All("teamsoldier")) slot->Set("amount", 5000);
        return enemy;
    }
    void Pass(int seconds, const std::function<bool()>& holds) {
        for (; seconds > 0 && !holds(); --seconds) {
            ++server.realm.timeOffset;
            Step(0.05);
        }
        SyncClock();
        EXPECT_TRUE(holds());
    }
    int64_t ServerNow() { return server.realm.Now(); }
    void LoseConnection() {
        server.DropConnections();
        ASSERT_TRUE(Until([&] { return !Shows("campaignmap.mapscene"); }));
        ASSERT_TRUE(Until([&] { return server.FirstLord() && Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }, 30));
        Step(0.5);
    }
    void EnterBattle() {
        TapCity(village);
        Tap("Button_7");
        ASSERT_TRUE(Until([&] { return Shows("war.warbattle.uiwarbattle") && !scenestack.IsChanging(); }));
        Step(0.5);
    }
    static int64_t Soldiers() {
        int64_t soldiers = 0;
        for (const RecordPtr& slot : AllRecords("teamsoldier")) soldiers += slot->Int("amount");
        return soldiers;
    }
    static bool Holds(int64_t country) { return War().City(village)->Int("countryId") == country; }
};

}  // namespace

TEST_F(Sieges, ACityIsTakenAndLost) {
    dev::Lord& enemy = Enemy();
    GoOnAt(TodayAt(12));  // at night there is a truce
    Enter();
    MarchTo(village);
    const int64_t soldiers = Soldiers();
    LoseConnection();  // on the march
    Pass(1500, [] { return Holds(1); });
    Shot("siege_taken");
    EXPECT_LT(Soldiers(), soldiers) << "a siege costs soldiers";
    EXPECT_EQ(enemy.Must("warcity", {{"cityId", village}}).Int("countryId"), 1);

    Pass(4000, [&] { return War().City(village)->Int("safeEndTime") < ServerNow(); });
    dev::Row& army = enemy.Must("wararmy", {{"armyPlayerId", enemy.playerId()}});  // on the road to it
    army.Set("pathKey", BuildPathKey(home, village));
    army.Set("moveEndTime", ServerNow() + 5);
    Pass(60, [] { return War().Info()->Int("underAttack") == 1; });
    Shot("siege_warning");
    EnterBattle();
    Shot("siege_defence");
    LoseConnection();  // in the battle
    EnterBattle();
    Pass(60, [&] { return Shows("ndTop"); });
    Shot("siege_again");
    Pass(1500, [] { return Holds(2); });
    ASSERT_TRUE(Until([&] { return Step(0.5), Shows("war.uiwarresult"); }, 30));
    Shot("siege_lost");
    Tap("btClose");
    ASSERT_TRUE(Until([&] { return Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    Step(1);
    Shot("siege_after");
    const RecordPtr dead = OneRecord("wararmy", {{"armyPlayerId", PlayerId()}, {"cityId", home}});
    ASSERT_TRUE(dead && dead->Int("deadTime") > 0) << "its defenders lie in the capital";
    Pass(3600, [&] { return GetRecord("wararmy", dead->dataId())->Int("deadTime") == 0; });
}
