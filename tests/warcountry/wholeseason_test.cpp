// A whole season and the first days of the next one as a lord lives through them: the clock is stepped, no record is edited, and
// what counts is what the screens say.
#include "app/controls/component/scenestack.h"
#include "app/controls/component/secondaryview.h"
#include "app/controls/message/messagedelegate.h"
#include "native/msgtag.h"
#include "rules/clock/servertime.h"
#include "rules/clock/synctimer.h"
#include "rules/war/campaignmapmgr.h"
#include "support/onlinegame.h"

namespace {

constexpr int64_t day = 86400, village = 113;

struct WholeSeason : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        EnterMap();
    }
    void EnterMap() {
        AppStatic->enterScene("campaignmap.mapscene");
        ASSERT_TRUE(Until([] { return scenestack.rootScene == "campaignmap.mapscene" && !scenestack.IsChanging(); }));
        Step(1);
    }
    void WaitUntil(int64_t moment) {
        server.realm.timeOffset += moment - ServerTime();
        SyncTimer.Reset();
        MsgDelegate.SendSimpleMsg(MSG_TAG::Base_TimeSync);
        ASSERT_TRUE(Until([&] { return ServerTime() >= moment; }));
        Step(1);
    }
    void WaitUntilHour(int at) { WaitUntil(TodayAt(at) > ServerTime() ? TodayAt(at) : TodayAt(at) + day); }
    void OpenCountry(int page) {
        TapAt({50, 50});
        ASSERT_TRUE(Until([] { return scenestack.upScene == "war.country.uicountry" && !scenestack.IsChanging(); }));
        Tap("#btTab_" + std::to_string(page));
        Step(0.5);
    }
    void March(int64_t city) {
        Open("war.uiwardispatchteam", city, 1);
        Step(0.5);
        Tap("btDispatch");
        Step(0.5);
        if (Shows("btSure")) Tap("btSure");  // the city may be strong
        ASSERT_TRUE(Until([&] { return !Shows("war.uiwardispatchteam"); }));
    }
    // Whatever tells something is closed, until nothing does.
    void ClosePopups() {
        for (int i = 0; i < 10 && Scene().Children().size() > 1 && (Shows("btClose") || Shows("btSure")); ++i) {
            Tap(Shows("btSure") ? "btSure" : "btClose");
            Step(1);
        }
    }
    static int Letters() { return static_cast<int>(AllRecords("mail").size()); }
    enum Page { Titles = 2, Offices = 7 };
};

}  // namespace

TEST_F(WholeSeason, IsLivedThrough) {
    // The throne is empty: whoever has two teams takes it.
    OpenCountry(Offices);
    Tap("btFight");
    ASSERT_TRUE(Until([&] { return Shows("lyTerm"); }));
    EXPECT_EQ(Text("lbKing"), NeedPlayer()->Text("name"));
    Tap("btClose");
    ASSERT_TRUE(Until([] { return scenestack.upScene.empty() && !scenestack.IsChanging(); }));

    // A city taken brings liveness and devotion.
    WaitUntilHour(12);
    const std::string before = Text("lbActive");
    March(village);
    WaitUntilHour(14);
    ASSERT_EQ(War().City(village)->Int("countryId"), War().CountryId());
    EXPECT_NE(Text("lbActive"), before);
    Shot("season_taken");

    // Events come by their calendar: lucky bags on a Wednesday, the blessed cities on a Thursday.
    EXPECT_FALSE(Shows("lyFubox") || Shows("lyWarActivity"));
    WaitUntilHour(20);
    EXPECT_TRUE(Shows("lyFubox"));
    WaitUntilHour(21);
    EXPECT_FALSE(Shows("lyFubox"));
    int letters = Letters();
    WaitUntilHour(22);
    EXPECT_TRUE(Until([&] { return Letters() > letters; })) << "devotion of the day";
    WaitUntilHour(0);
    WaitUntilHour(20);
    ClosePopups();
    ASSERT_TRUE(Until([&] {
        if (!Shows("war.warholyactivity.uiwarholyactivity")) Tap("lyWarActivity"), Step(1);  // a first tap may end a hint
        return Shows("war.warholyactivity.uiwarholyactivity");
    }));
    EXPECT_FALSE(Shows("lbNextStart"));
    Shot("season_holy");
    ClosePopups();

    // The season's end, the wait, the next season.
    letters = Letters();
    WaitUntil(OneRecord("wartime")->Int("endTime") + 1);
    ASSERT_TRUE(Until([&] { return Shows("war.uiwarseasonoverfirst"); }));
    EXPECT_GT(Letters(), letters);
    Shot("season_over");
    ClosePopups();
    ASSERT_TRUE(Until([] { return scenestack.rootScene != "campaignmap.mapscene" && !scenestack.IsChanging(); }));
    Step(1);
    TapAt({50, 50});
    ASSERT_TRUE(Until([&] { return Shows("war.uiwarwaitseason"); }));
    Shot("season_wait");
    WaitUntilHour(10);
    ASSERT_TRUE(Until([&] { return Shows("war.uiwarnextseason"); }));
    Shot("season_next");
    Tap("btClose");
    ASSERT_TRUE(Until([] { return scenestack.upScene == "war.country.uicountry" && !scenestack.IsChanging(); }));
    EXPECT_TRUE(Shows("#btTab_10")) << "war teams come with the second war level";
    Shot("season_second");
}
