// Tests the season's pages on the development server.
#include "app/controls/colorutil.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "native/tags/war.h"
#include "record/country.h"
#include "record/warmap.h"
#include "row/player.h"
#include "row/season.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/seasonbalance.h"
#include "rules/war/seasonranks.h"
#include "rules/war/seasontasks.h"
#include "rules/war/wartreasure.h"
#include "support/onlinegame.h"
#include "views/changedlayouts.h"

namespace {
struct WarSeason : OnlineGame {
    row::wartreasure& Treasure() { return World().FindOrThrow<row::wartreasure>(); }
    row::dsplayerinfo& Profile() { return World().FindOrThrow<row::dsplayerinfo>(); }
    int RequestCount(int tag) { return server.requests[tag]; }
};
}  // namespace

TEST_F(WarSeason, ATreasureBoxOpensOnlyWithAnArmyInItsCity) {
    Treasure().Set({.cityId = 1});
    SyncWorld();
    Open("war.season.uiwartreasure");
    ASSERT_TRUE(Shows("btTake"));
    auto& city = World().FindOrThrow<record::warcity>({.cityId = 1});
    city.Set({.countryId = 2});  // the city was lost
    SyncWorld();
    EXPECT_TRUE(Shows("btGo") && !Shows("btTake"));
    city.Set({.countryId = 1});
    SyncWorld();
    int64_t silver = PlayerRecord()->silver(), opened = Treasure().smallNum();
    Tap("btTake");
    EXPECT_TRUE(RunUntil([&] { return PlayerRecord()->silver() > silver; }));
    EXPECT_EQ(WarTreasure::Of().current, opened + 2);
    // All armies are marching.
    for (auto* army : World().All<record::wararmy>()) army->Set({.moveEndTime = ServerTime() + 60});
    SyncWorld();
    EXPECT_TRUE(Shows("btGo") && !Shows("btTake"));
}

TEST_F(WarSeason, TheBigTreasureBoxAllowsADailyWishForFourItems) {
    Treasure().Set({.smallNum = 7, .smallIsGet = 1});
    SyncWorld();
    Open("war.season.uiwartreasure");
    int64_t gold = PlayerRecord()->gold();
    Tap("btBig");
    ASSERT_TRUE(RunUntil([&] { return PlayerRecord()->gold() > gold && Shows("lyWishText"); }));

    Open("war.season.uiwartreasurehouse");
    Step(0.5);
    server.DelayReply(MSG_TAG::War_WarTreasure_Refresh, 1);
    gold = PlayerRecord()->gold();
    Tap("btRefresh");
    Tap("btRefresh");
    ASSERT_TRUE(RunUntil([&] { return PlayerRecord()->gold() < gold; }));
    Step(2);
    EXPECT_EQ(PlayerRecord()->gold(), gold - 50) << "two quick taps pay for one new offer";
    Tap("btWish");
    EXPECT_EQ(RequestCount(MSG_TAG::War_WarTreasure_Wish), 0);
    for (const char* name : {"#lyOffer_1", "#lyOffer_2", "#lyOffer_3", "#lyOffer_4", "#lyOffer_5"}) Tap(name);
    EXPECT_EQ(Text("lbCount"), "已选择 4/4");  // the fifth offer was one too many
    TakeScreenshot("wishhouse");
    Tap("#lyChosen_1");
    EXPECT_EQ(Text("lbCount"), "已选择 3/4");
    Tap("#lyOffer_6");
    Tap("btWish");
    EXPECT_TRUE(RunUntil([&] { return WarTreasure::Of().HasWished() && Shows("lyNextWish"); }));
}

TEST_F(WarSeason, TasksWithAnUnclaimedRewardComeFirst) {
    for (const char* tag : {"warPlyTask", "warCountryTask", "warTaskGetReward"})
        for (dev::Row* row : World().All(tag)) World().Delete(*row);
    World().FindOrThrow<record::warjoiner>().Set({.workId = 2});
    int64_t own = World().FindOrThrow<record::warcountry>({.countryId = 1}).id(),
            other = World().FindOrThrow<record::warcountry>({.countryId = 2}).id();
    World().Add<record::warPlyTask>({.tmplId = 2, .value = 7});  // needs 3 more
    World().Add<record::warPlyTask>({.tmplId = 12, .value = 2500});  // complete, but requires a higher title
    World().Add<record::warPlyTask>({.tmplId = 1, .value = 1});  // already claimed
    World().Add<record::warTaskGetReward>({.tmplId = 1});
    World().Add<record::warCountryTask>(
        {.tmplId = 5, .value = 5, .warcountryId = own, .completeCountryId = 2});
    World().Add<record::warCountryTask>({.tmplId = 14, .value = 1, .warcountryId = other});
    SyncWorld();
    std::vector<int64_t> order;
    for (const SeasonTask& task : SeasonTasks()) order.push_back(task.tmpl.id());
    EXPECT_EQ(order, (std::vector<int64_t>{5, 12, 2, 1}));
    EXPECT_TRUE(HasSeasonTaskReward());
    EXPECT_FALSE(SeasonTasks().front().CanBeFirst());
    EXPECT_TRUE(SeasonTasks()[2].CanBeFirst());

    Open("war.season.uiseasontask");
    TakeScreenshot("seasontasks");
    TapAt(Find("lyList").ToWorld({736, 500 - 82}));
    ASSERT_TRUE(RunUntil([&] { return !HasSeasonTaskReward(); }));
    World().FindOrThrow<record::warjoiner>().Set({.workId = 3});
    SyncWorld();
    EXPECT_TRUE(HasSeasonTaskReward());
}

TEST_F(WarSeason, ALongTaskNameDoesntCoverTheReward) {
    constexpr int64_t donations = 6;
    for (const char* tag : {"warPlyTask", "warCountryTask"})
        for (dev::Row* row : World().All(tag)) World().Delete(*row);
    World().Add<record::warPlyTask>({.tmplId = donations});
    SyncWorld();
    SetMultiLanguage("__en");
    Open("war.season.uiseasontask");
    EXPECT_LE(Find("lbName").WorldBox().Right(), Find("lyReward_1").WorldBox().x) << Text("lbName");
    SetMultiLanguage("");
}

TEST_F(WarSeason, TheSeasonsBalanceFindsTheRowForAPlayersDevotion) {
    using namespace seasonbalance;
    auto& joiner = World().FindOrThrow<record::warjoiner>();
    joiner.Set({.totalDevote = 0});
    std::vector<Row> rows = Rows(Devotion);
    ASSERT_GT(rows.size(), 2u);
    EXPECT_FALSE(rows.front().to);
    const Row& second = rows[1];
    for (int64_t value : {second.from - 1, second.from, *second.to, *second.to + 1}) {
        joiner.Set({.devote = value});
        SyncWorld();
        Place place = OwnRewardRow(Devotion);
        EXPECT_EQ(place.row == second.row, second.Contains(value)) << value;
        EXPECT_EQ(place.next.has_value(), value <= *second.to) << value;
    }
}

TEST_F(WarSeason, FallenCountriesComeLast) {
    for (auto [country, time] : {std::pair(3, 100), {2, 200}})
        World().Add<record::warCountryDead>({.countryId = country, .deadTime = time});
    SyncWorld();
    std::vector<int64_t> order;
    for (const auto& country : SeasonCountries()) order.push_back(country->countryId());
    EXPECT_EQ(order, (std::vector<int64_t>{1, 2, 3}));  // by force alone, country 3 would come first
}

TEST_F(WarSeason, APromotionNeedsAHighEnoughLevel) {
    Profile().Set({.warLevel = 2, .warLevelScore = 300});  // everybody is promoted from the first war level
    SyncWorld();
    Open("war.season.uiseasonbalance");
    TakeScreenshot("seasonpromotion");
    EXPECT_TRUE(Shows("imgNext_1") && !Shows("imgNext_2")) << "the mark must be at the next reward";
    EXPECT_TRUE(IsGray(Find("btPromote")));
    Tap("btPromote");
    EXPECT_FALSE(Shows("btSure"));
    World().FindOrThrow<record::player>().Set({.level = 60});
    Profile().Set({.warLevelScore = 2001});
    SyncWorld();
    EXPECT_FALSE(IsGray(Find("btPromote")));
    if (ViewPtr news = FindSceneView("hero.uiownerlevelupgrade")) news->RemoveFromParent();
    Step(0.5);
    CloseAllSecondaryViews();  // closes what is offered at the new level
    Step(0.5);
    Tap("btPromote");
    Step(0.4);
    Tap("btSure");
    EXPECT_TRUE(RunUntil(
        [&] { return CampaignMapMgr::Profile()->warLevelUpReward() == 3 && IsGray(Find("btPromote")); }));
    EXPECT_FALSE(Shows("imgNext_1"));
    TakeScreenshot("seasonpromoted");
}

TEST_F(WarSeason, TheDailyRankingListsActivePlayers) {
    World().FindOrThrow<record::warjoiner>().Set({.devote = 0});
    SyncWorld();
    ViewPtr page = Open("war.season.uiseasondailyrank");
    ASSERT_TRUE(RunUntil([&] {
        return RequestCount(MSG_TAG::War_ReqDevoteRank) == 1 &&
               !MsgDelegate.IsWaiting(MSG_TAG::War_ReqDevoteRank);
    }));
    EXPECT_EQ(Text("lbOwnRank"), "未上榜");
    page->RemoveFromParent();
    World().FindOrThrow<record::warjoiner>().Set({.devote = 7});
    SyncWorld();
    Open("war.season.uiseasondailyrank");
    ASSERT_TRUE(RunUntil([&] { return Shows("lyLeader_1") || Shows("#lyLeader_1"); }));
    Tap("btAll");
    Step(0.5);
    TakeScreenshot("seasonranking");
    EXPECT_EQ(Text("lbRank"), "1");
    World().FindOrThrow<record::warjoiner>().Add({.devote = 5});
    SyncWorld();
    EXPECT_EQ(RequestCount(MSG_TAG::War_ReqDevoteRank), 2);  // the ranking is cached for some minutes
}

TEST_F(WarSeason, TheRewardShowsInALayoutWithoutTheCity) {
    const std::string layout = "ui/campaign_battle/nation_season_target_1.csb";
    Open("war.season.uiseasontarget");
    const std::string reward = Text("lbAmt");
    ChangedLayouts layouts;
    std::string text = ChangedLayouts::Text(layout);
    const size_t city = text.rfind('<', text.find("#lbCity"));
    layouts.Put(layout, text.erase(city, text.find("</Text>", city) + 7 - city));
    Open("war.season.uiseasontarget");
    EXPECT_EQ(Text("lbAmt"), reward);
}

TEST_F(WarSeason, AnEmptyRankingIsRequestedOnce) {
    constexpr int ask = MSG_TAG::War_ReqDevoteRank;
    World().Delete(World().FindOrThrow<record::warjoiner>());
    SyncWorld();
    server.DelayReply(ask, 60);
    Open("war.season.uiseasondailyrank");
    ASSERT_TRUE(MsgDelegate.HasPendingRequest(ask));
    server.Broadcast(TqrNetMsg(ask).Write("").Write(0));
    EXPECT_TRUE(RunUntil([] { return !MsgDelegate.HasPendingRequest(ask); }, 2));
}
