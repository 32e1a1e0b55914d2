// Tests the ways from the country's and the season's panel back to the war map.
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideview.h"
#include "app/models/steplists.h"
#include "config/season.h"
#include "config/tasks.h"
#include "native/tags/war.h"
#include "record/country.h"
#include "record/player.h"
#include "record/warmap.h"
#include "row/season.h"
#include "rules/clock/servertime.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/serialize.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "support/onlinegame.h"

namespace {
struct TowardsTheMap : OnlineGame {
    void SetUp() override {
        GetManager<PlayerDataMgr>().lastPlayerID = -1;  // the previous test's changes must not count as news
        OnlineGame::SetUp();
        AppStatic->enterScene("campaignmap.mapscene");
        ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    }
    void ExpectNothingTapped() {  // the camera shows the city, but its tooltip isn't open
        Step(2);
        EXPECT_FALSE(Shows("war.uihintcitywar"));
    }
};
}  // namespace

TEST_F(TowardsTheMap, TheSeasonsTargetIsShown) {
    Tap("btSeason");
    ASSERT_TRUE(RunUntil([&] {
        return Shows("war.season.uiseason") && !MsgDelegate.IsWaiting(MSG_TAG::War_ReqTotalDevoteRank);
    }));
    Tap("btGo");
    ASSERT_TRUE(RunUntil([&] { return !Shows("war.season.uiseason"); }));
    ExpectNothingTapped();
}

TEST_F(TowardsTheMap, ACityThatFillsTheTreasuryIsShown) {
    constexpr int treasury = 9;
    World().Add<record::resourcecity>(
        {.cityId = 101, .startTime = ServerTime(), .rwdAmount = 100, .rwdParam = 2});
    SyncWorld();
    AppStatic->enterScene("war.country.uicountry", treasury);
    ASSERT_TRUE(RunUntil([&] { return Shows("lyCity") && !scenestack.IsChanging(); }));
    Tap("lyCity");
    ASSERT_TRUE(RunUntil([&] { return !Shows("war.country.uicountry"); }));
    ExpectNothingTapped();
}

TEST_F(TowardsTheMap, AnAssemblyCallLeadsStraightToTheTeams) {
    auto& country = World().FindOrThrow<record::warcountry>({.countryId = War().CountryId()});
    country.Set({.assembleCityId = 101, .assembleEndTime = ServerTime() + 600});
    World().FindOrThrow<record::player>().Set({.warGuide = 9});
    SyncWorld();
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    Step(2);
    Tap("btAssemble");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwardispatchteam"); }));
    CloseAllSecondaryViews();
    ExpectNothingTapped();

    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    Step(2);
    server.RefuseNext(MSG_TAG::War_Enter, "a");
    Tap("btAssemble");
    Step(2);
    AppStatic->enterScene("campaignmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    Step(2);
    EXPECT_FALSE(Shows("war.uiwardispatchteam")) << "the call is over, so the page doesn't open";
}

TEST_F(TowardsTheMap, ANewLevelOfTheCountryIsAnnounced) {
    const auto rise = [&] {
        World().FindOrThrow<record::warcountry>({.countryId = War().CountryId()}).Add({.level = 1});
        SyncWorld();
        Step(1);
    };
    Open("mail.uimail");
    Step(0.5);
    rise();
    EXPECT_FALSE(Shows("lyRise")) << "the new level isn't shown while the player reads mail";
    Tap("btClose");
    ASSERT_TRUE(RunUntil([&] { return Shows("lyRise"); }));
    CloseAllSecondaryViews();
    Step(1);

    Open("mail.uimail");
    rise();
    Find("mail.uimail").RemoveFromParent();
    AppStatic->enterScene("tavern.uitavern");
    Step(1);
    EXPECT_FALSE(Shows("lyRise")) << "the new level isn't shown just after the player has entered the tavern";
    Tap("btClose");
    ASSERT_TRUE(RunUntil([&] { return Shows("lyRise"); }));
    CloseAllSecondaryViews();
    Step(1);

    World().FindOrThrow<row::wartreasure>().Set({.cityId = 1});  // a city where the player has an army
    SyncWorld();
    constexpr int64_t fourthBox = 65001;
    Steps().DoTaskTmplGoTo(Tasks().GetTaskTmpl(fourthBox).goto_());
    const auto hand = [] { return dynamic_cast<GuideOverlay*>(Guides().guideView().get()) != nullptr; };
    ASSERT_TRUE(RunUntil(hand));
    rise();
    EXPECT_TRUE(RunUntil([&] { return Shows("lyRise"); })) << "the new level is shown before the hand";
    CloseAllSecondaryViews();
    EXPECT_TRUE(RunUntil(hand));
}

TEST_F(TowardsTheMap, APossiblePromotionIsAnnouncedUpToTheLastTitle) {
    for (const char* tag : {"warPlyTask", "warplyPowerCity", "warDevotePlayer", "liveness"})
        World().DeleteAll(tag);
    World().FindOrThrow<record::player>().Set({.silver = 0});
    auto& joiner = World().FindOrThrow<record::warjoiner>({.warPlayerId = PlayerId()});
    World().FindOrThrow<record::warcountry>({.countryId = War().CountryId()}).Set({.level = 99});
    joiner.Set({.totalDevote = 0});
    const auto reminder = [&](int64_t title, int64_t devotion) {
        joiner.Set({.devote = devotion, .workId = title});
        SyncWorld();
        const script::Value told = Config("lstempguidetrigger/1").Func("triggerFunc")();
        return told.IsTrue() ? told.Text() : "";
    };
    const int64_t last = War().GetWarTitles().Length(), needed = War().GetWarTitleTmpl(2).countrydevote();
    EXPECT_TRUE(reminder(2, needed).starts_with("您可以在王城开辟封地了"))
        << "the player has no fief in the new season yet";
    World().Add<record::warplyPowerCity>({.cityId = War().GetPlayerHomeCityIdNew()});
    EXPECT_EQ(reminder(2, needed - 1), "");
    EXPECT_TRUE(reminder(2, needed).starts_with("您的爵位可以晋升了"));
    EXPECT_EQ(reminder(last, 1000000), "");
}

TEST_F(TowardsTheMap, TriggersOfTemporaryGuidesRunWithoutErrors) {
    for (const char* trigger : {"1", "2", "3", "4", "5", "6", "101", "102"}) {
        const script::Function test =
            Config(std::string("lstempguidetrigger/") + trigger).Func("triggerFunc");
        ASSERT_TRUE(test) << trigger;
        EXPECT_NO_THROW(test()) << trigger;
    }
}
