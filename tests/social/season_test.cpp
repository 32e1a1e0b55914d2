// Tests joining a season of the war, and the player's own results in it.
#include "app/controls/messagedelegate.h"
#include "app/controls/touchlock.h"
#include "app/controls/waitingutil.h"
#include "app/models/campaignmap/holyactivitymgr.h"
#include "app/models/campaignmap/warentry.h"
#include "base/format.h"
#include "config/tasks.h"
#include "devserver/features/warseason.h"
#include "message/warmap.h"
#include "native/network.h"
#include "native/tags/war.h"
#include "record/country.h"
#include "record/guide.h"
#include "record/season.h"
#include "row/player.h"
#include "rules/clock/servertime.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "support/answers.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"
#include "views/changedlayouts.h"

namespace {
struct Season : OnlineGame {
    row::dsplayerinfo& Info() { return World().FindOrThrow<row::dsplayerinfo>({.infoPlayerId = PlayerId()}); }
    dev::RealmView season = dev::ViewOfSeason(server.realm, 1);
    void LeaveWar() {
        dev::LeaveWar(*server.FirstLord());
        SyncWorld();
    }
    void Ask() {
        CheckHaveCountry(Scene(), [this] { ++entered; });
        Step(0.4);
    }
    void Answered(int tag) {
        ASSERT_TRUE(
            RunUntil([&] { return server.requests[tag] > 0 && !MsgDelegate.HasPendingRequest(tag); }));
        Step(0.4);
    }
    int entered = 0;
};
}  // namespace

TEST_F(Season, ANewPlayerChoosesACountryFirst) {
    LeaveWar();
    for (auto [country, lords] : {std::pair(1, 4), {2, 10}, {3, 6}})
        season.FindOrThrow<record::camCountryInfo>({.countryId = country}).Set({.amount = lords});
    season.Add<record::warCountryDead>({.countryId = 3});
    Ask();
    Answered(MSG_TAG::War_SelectCountryInfo);
    TakeScreenshot("selectcountry");
    // Neither country can be chosen: the second one has 10 of the 20 players, which is more than its share,
    // and the third one is eliminated.
    Tap("country_2");
    Tap("country_3");
    Tap("btSelect");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarnextseason"); }));
    EXPECT_EQ(Info().countryId(), 1);
    Step(0.5);
    TakeScreenshot("nextseason");
    EXPECT_FALSE(Shows("war.uiwarselectcountry"));
    EXPECT_EQ(entered, 0);
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return entered == 1; }));
}

// Touches are locked until the season's data arrive. Otherwise the player could open another view and be
// pulled out of it.
TEST_F(Season, TheGameWaitsForLateRecordsOfTheSeason) {
    auto& time = World().FindOrThrow<record::wartime>();
    const int64_t id = time.warCamId();
    time.Set({.warCamId = 0});
    SyncWorld();
    Ask();
    Step(2);
    EXPECT_TRUE(IsTouchLocked());
    time.Set({.warCamId = id});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return entered == 1; }));
    EXPECT_FALSE(IsTouchLocked());
}

TEST_F(Season, CustomLayoutsMayOfferFewerCountries) {
    const std::string usual = "ui/nation/nation_select_normal";
    ChangedLayouts layouts;
    for (const char* countries : {"_f", "_s"}) {
        std::string cards = ChangedLayouts::Text(usual + ".csb");
        cards.insert(cards.find("country_*") + 8, "2");  // numbers the cards from 21 on
        layouts.Put(usual + countries + ".csb", cards);
        layouts.Add(usual + countries + ".csb", "<Node name=\"#drawnForFewer\"/>");
    }
    LeaveWar();
    Ask();
    ASSERT_TRUE(RunUntil([&] { return Shows("drawnForFewer"); }));
    Step(0.5);
    Tap(*FindWidgetIn(Find("country_22"), "lbName"));  // taps the name beside the flag
    EXPECT_TRUE(Find("country_22").Find("imgSelect")->IsVisible());
    Tap("btSelect");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarnextseason"); }));
    EXPECT_EQ(Info().countryId(), 2);
    Step(0.5);
    EXPECT_FALSE(Shows("war.uiwarselectcountry"));
}

TEST_F(Season, TheResultOfTheLastSeasonComesFirst) {
    Info().Set({.warResult = 2, .warCount = 3});
    SyncWorld();
    Ask();
    TakeScreenshot("seasonover");
    ASSERT_TRUE(Shows("war.uiwarseasonover"));
    EXPECT_TRUE(Shows("lbResult_2") && !Shows("lbResult_1") && Shows("lyWin") && !Shows("lyLose"));
    Tap("btClose");
    Step(0.6);
    ASSERT_TRUE(Shows("war.uiwarnextseason"));
    Tap("btClose");
    Step(0.6);
    EXPECT_EQ(entered, 1);
    EXPECT_TRUE(RunUntil([&] { return Info().warResult() == 0; }));
    constexpr int unknown = 5;
    Open("war.uiwarseasonover", 1, 1, 1, unknown);
    EXPECT_TRUE(Shows("lyWin") && !Shows("lyLose") && !Shows("lyScore"));
}

TEST_F(Season, TheWaitForASeasonEndsWithACountry) {
    LeaveWar();
    Info().Set({.warCount = 1});
    SyncWorld();
    Ask();
    Answered(MSG_TAG::War_WaitPlayerAmount);
    TakeScreenshot("waitseason");
    ASSERT_TRUE(Shows("war.uiwarwaitseason"));
    EXPECT_EQ(Text("lbWaitTime").substr(0, 4), "03:4") << "the wait ends shortly after ten o'clock";
    Info().Set({.warLevelScore = 7});
    SyncWorld();
    EXPECT_EQ(Text("lbScore").substr(0, 2), "7/");
    World().FindOrThrow<record::player>().Set({.warCount = 1});
    dev::EnterSeason(*server.FirstLord(), 1);
    dev::JoinWar(*server.FirstLord(), 2);
    SyncWorld();
    Step(0.5);
    EXPECT_FALSE(Shows("war.uiwarwaitseason"));
    EXPECT_EQ(entered, 1);
    AppStatic->createView("war.uiwarwaitseason", Callback([this] { ++entered; }));
    Step(0.5);
    EXPECT_FALSE(Shows("war.uiwarwaitseason")) << "a player with a country doesn't wait";
    EXPECT_EQ(entered, 2);
}

TEST_F(Season, TheTaskBarShowsWhenTheWarContinues) {
    LeaveWar();
    constexpr int training = 50381, hall = 50576;
    World().DeleteAll<record::task>();
    for (const int task : {training, hall}) World().Add<record::task>({.tmplId = task});
    // The player left early.
    Info().Set({.warCount = 1, .warWaitUntil = server.realm.DayOf(server.realm.Now()) + 2 * secondsPerDay});
    SyncWorld();
    AppStatic->enterScene("city.uicity");
    Step(3);  // the view slides in
    const Calendar next = SyncTimer.GetLocalDate(ServerTime() + 2 * secondsPerDay);
    EXPECT_TRUE(ShowsText(base::Format("国战%d-%d 10:00继续", next.month, next.day)));
    EXPECT_TRUE(ShowsText(Tasks().GetTaskTmpl(hall).name()));
}

TEST_F(Season, TheProfileLeadsToTheNextWarLevel) {
    World().FindOrThrow<record::player>().Set({.level = 40});
    Info().Set({.warLevel = 2, .warLevelScore = 500});  // every player is promoted after the first war
    SyncWorld();
    Step(0.5);
    if (Shows("hero.uiownerlevelupgrade"))
        Find("hero.uiownerlevelupgrade").RemoveFromParent();  // closes the congratulations
    Open("player.uiplayerinfo");
    Step(0.4);
    TakeScreenshot("playerseason");
    Tap("btPromote");
    Step(0.4);
    TakeScreenshot("playerpromote");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return Info().warLevelUpReward() > Info().warLevel(); }));
    Step(0.5);
    TakeScreenshot("playerpromoted");
}

TEST_F(Season, EventsShowTheirNextStart) {
    World().Add<record::countryfight>({.countryId = 1, .endTime = ServerTime() + 900, .cityAmount = 4});
    World().Add<record::waractivityscore>({.warPlayerId = PlayerId(), .score = 30});
    SyncWorld();
    AskServer(request::War_ViewActivityScore());
    Answered(MSG_TAG::War_ViewActivityScore);
    Open("war.warcampainfight.uiwarcampaignfight");
    Step(0.4);
    TakeScreenshot("fightranking");
    EXPECT_EQ(Text("lbOwnRank"), "我的排名：1");
    Tap("btRules");
    TakeScreenshot("fightrules");
    EXPECT_TRUE(Shows("lyRules") && !Shows("lyRanking") && Shows("lyRunning"));
    World().Delete(World().FindOrThrow<record::countryfight>());
    SyncWorld();
    EXPECT_TRUE(Shows("lbNextStart") && !Shows("lyRunning"));
    TakeScreenshot("fightclosed");
}

TEST_F(Season, LostCityRankingsAreRequestedOncePerCountry) {
    Open("war.lostcity.uiwarlostcity");
    Answered(MSG_TAG::War_LostCityRank);
    TakeScreenshot("lostcity");
    Tap("country_2");
    ASSERT_TRUE(RunUntil([&] {
        return server.requests[MSG_TAG::War_LostCityRank] == 2 &&
               !MsgDelegate.HasPendingRequest(MSG_TAG::War_LostCityRank);
    }));
    Tap("country_1");  // no new request: this ranking was loaded a moment ago
    Step(0.3);
    EXPECT_EQ(server.requests[MSG_TAG::War_LostCityRank], 2);
    Tap("btTab_2");
    Step(0.2);
    TakeScreenshot("lostcityrewards");
}

TEST_F(Season, HolyCitiesRankTheirFighters) {
    auto& holy = GetManager<HolyActiviryMgr>();
    const int64_t last = holy.GetRewardList()->LastTierRank();
    struct Case {
        int64_t score, rank;
        std::string shown;
    };
    for (const Case& c :
         {Case{30, last, std::to_string(last)}, {30, 250, std::to_string(last) + "+"}, {0, 250, ""}}) {
        NetWork::getInstance()->Deliver(push::War_WarHoly_SelfScoreRank{.score = c.score, .rank = c.rank});
        EXPECT_EQ(holy.GetPlayerRank().RankText(), c.shown);
    }
    Open("war.warholyactivity.uiwarholyactivity");
    Step(0.4);
    TakeScreenshot("holyclosed");
    EXPECT_TRUE(Shows("lbNextStart") && !Shows("btPage"));
    World().Add<record::holycity>({.cityId = 202, .endTime = ServerTime() + 900});
    World().Add<record::holyActivity>({.warPlayerId = PlayerId(), .score = 30, .warPlayerName = "新领主"});
    SyncWorld();
    Answered(MSG_TAG::War_WarHoly_ReqPlyScore);
    const int waits = WaitCount();
    World().FindOrThrow<record::holycity>().Set({.endTime = ServerTime() + 901});
    SyncWorld();
    EXPECT_EQ(WaitCount(), waits) << "a changed record doesn't lock the player's input";
    Tap("btPage");
    ASSERT_TRUE(RunUntil([&] {
        return server.requests[MSG_TAG::War_WarHoly_ReqPlyScore] >= 2 &&
               !MsgDelegate.HasPendingRequest(MSG_TAG::War_WarHoly_ReqPlyScore);
    }));
    Step(0.3);
    TakeScreenshot("holyranking");
    EXPECT_EQ(Text("lbRank"), "1");  // the player is the only one in the list
    ExpectAnswers("campaignmap.holyactivitymgr",
                  {{"it:GetRankList()[1].name, it:GetRankList()[1].score, #it:GetRankList()", "Lord 30 1"}});
    Tap("btMinimap");
    Step(0.5);
    TakeScreenshot("holyminimap");
    EXPECT_TRUE(Shows("war.uiwarminimap"));

    NetWork::getInstance()->Deliver(push::War_WarHoly_SelfScoreRank{.score = 30, .rank = 1});
    EXPECT_EQ(holy.GetPlayerRank().score, 30);
    World().FindOrThrow<record::holycity>().Set({.endTime = ServerTime() + 90000});
    SyncWorld();
    EXPECT_EQ(holy.GetPlayerRank().score, 0) << "the score of the next event begins at 0";
}
