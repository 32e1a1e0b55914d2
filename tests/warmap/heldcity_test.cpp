// An ordinary lord defends a large city, and gets what the battle's result says.
#include "devserver/features/citybattle.h"
#include "devserver/grow.h"
#include "support/screentexts.h"
#include "warmap/warmap.h"

namespace {

struct HeldCity : WarMap {
    void SetUp() override {
        Game::SetUp();  // his life begins by its clock
        account = "newcomer";
        dev::Lord& lord = server.LordOf(account);
        server.realm.Do(lord, [&] {
            constexpr int64_t level = 12, country = 1;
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
