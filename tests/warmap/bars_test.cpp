// Tests the war map's bars: the player's teams, the season, and castles to raid.
#include "app/controls/messagedelegate.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/campaignmap/raidnames.h"
#include "native/tags/lands.h"
#include "record/army.h"
#include "record/city.h"
#include "record/country.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/warmap.h"
#include "row/season.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "script/script.h"
#include "support/screentexts.h"
#include "warmap/warmap.h"

namespace {

struct WarBars : WarMap {
    std::string State() {
        const engine::NodePtr text = Find("ndTeamRoot").Children().back()->Find("lbTimeStatus");
        return text->IsShown() ? dynamic_cast<engine::Text&>(*text).GetText() : "";
    }
};

}  // namespace

TEST_F(WarBars, EachTeamShowsItsState) {
    Enter();
    auto teams = World().All<record::team>();
    std::sort(teams.begin(), teams.end(),
              [](record::team* a, record::team* b) { return a->pos() < b->pos(); });
    auto& team = *teams.back();
    auto& army = World().FindOrThrow<record::wararmy>({.teamId = team.id()});
    const int64_t later = ServerTime() + 100;
    EXPECT_EQ(State(), "");
    struct Case {
        record::team::Fields team;
        record::wararmy::Fields army;
        const char* state;
    };
    // Each state takes priority over those before it.
    for (const Case& c :
         {Case{{.tiredTime = later}, {}, "疲劳中"}, Case{{}, {.status = -1}, "疲劳中"},
          Case{{.status = TEAM_STATUS_WAR}, {}, "国战中"}, Case{{}, {.deadTime = later}, "复活中"},
          Case{{}, {.moveEndTime = later}, "行军中"}}) {
        team.Set(c.team);
        Set(army, c.army);
        EXPECT_TRUE(RunUntil([&] { return State() == c.state; }, 2)) << c.state << ", not " << State();
    }
    EXPECT_TRUE(TheScene().Music().ends_with("worldmove.mp3"));
    Set(army, {.moveEndTime = later + 1000});
    EXPECT_TRUE(RunUntil([] { return ShowsText("全速前进，别掉队！"); }, 30))
        << "the leader speaks on the march, too";
    TakeScreenshot("warmap_marching");
}

TEST_F(WarBars, CastlesToRaidAreListedByLevel) {
    SetServerTime(TodayAt(12));  // no castles are listed in the second half of the truce
    const int64_t later = ServerTime() + 5000;
    for (const auto& [player, level] : {std::pair{77, 30}, {78, 45}})
        World().Add<record::raidtarget>({.targetPlayerName = "领主" + std::to_string(player),
                                         .targetPlayerLevel = level,
                                         .endTime = later,
                                         .targetPlayerType = 0,
                                         .targetPlayerId = player,
                                         .targetPlayerSite = 3027 + player,
                                         .targetPlayerRaidTimes = 75 - level > 40});
    World().Add<record::raidarmy>({.endTime = ServerTime() + 200,
                                   .targetPlayerType = 0,
                                   .targetPlayerId = 77,
                                   .raidPlayerType = 0,
                                   .raidPlayerId = PlayerId()});
    SyncWorld();
    Enter();
    EXPECT_TRUE(RunUntil([&] { return Shows("labelMarchTime"); }))
        << "the way of the player's raid has a time";
    EXPECT_TRUE(Text("labelMarchTime").starts_with("00:03:"));
    Set(World().FindOrThrow<record::raidarmy>(), {.endTime = ServerTime() + 50});
    EXPECT_TRUE(RunUntil([&] { return Text("labelMarchTime").starts_with("00:00:"); }))
        << "the time follows an earlier arrival";
    Tap("btPullOut");
    Step(1);
    TakeScreenshot("warmap_raids");
    const engine::NodePtr first = Find("campaignmap.uisidebarraid").Find("lbName");
    EXPECT_EQ(dynamic_cast<engine::Text&>(*first).GetText(), "领主78 Lv.45");
    EXPECT_FALSE(IsScreenFree(ScreenPriority::Guide)) << "no hand points at anything beneath the page";
    Tap("btPushIn");
    Step(1);
    EXPECT_TRUE(IsScreenFree(ScreenPriority::Guide));
}

TEST_F(WarBars, TwoRaidsOnEachOtherMarchSideBySide) {
    constexpr int64_t other = 77, site = 3104;
    const int64_t now = ServerTime();
    World().Add<record::raidtarget>(
        {.endTime = now + 5000, .targetPlayerId = other, .targetPlayerSite = site});
    for (const auto& [who, whom] : {std::pair{PlayerId(), other}, {other, PlayerId()}})
        World().Add<record::raidarmy>({.endTime = now + 200, .targetPlayerId = whom, .raidPlayerId = who});
    SyncWorld();
    Enter();
    std::vector<engine::Vec2> places;
    for (const engine::NodePtr& road : Map().nodeArmy->Children())
        for (const engine::NodePtr& march : road->Children())
            if (march->Name() == "campaignmap.uimarchnode") places.push_back(march->Position());
    TakeScreenshot("warmap_raids_both");
    ASSERT_EQ(places.size(), 2);
    EXPECT_EQ(std::abs(places[0].y - places[1].y), 40);
    EXPECT_NEAR(places[0].x, -places[1].x, 1);
}

TEST_F(WarBars, GoingToATaskClosesTheRaidsPage) {
    constexpr int64_t inTheCapital = 50216;
    SetServerTime(TodayAt(12));  // the war pauses in the morning
    auto& task = World().FindOrThrow<record::task>();
    task.Set({.tmplId = inTheCapital, .value = 0});
    SyncWorld();
    Enter();
    Tap("btPullOut");
    Step(1);
    Tap("taskGo");  // the task stays visible beside the page
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
    EXPECT_TRUE(RunUntil([&] { return Shows("guide.uiguidetask"); })) << "the hand continues at the city";
    TakeScreenshot("warmap_raids_left");
    HintBase::CloseHint();
    Step(1);
    Tap("btPullOut");
    Step(1);
    EXPECT_FALSE(IsScreenFree(ScreenPriority::Guide)) << "the page opens again";
}

TEST_F(WarBars, ARaidOpponentIsFoundOnEitherSideOfItsRecord) {
    for (const char* own : {"A", "B"}) {
        const std::string mine = own, other = mine == "A" ? "B" : "A";
        World().Add(record::raidgroup::recordTag, {{"playerId" + mine, PlayerId()},
                                                   {"playerSite" + mine, mine == "A" ? 3104 : 3105},
                                                   {"playerId" + other, 55},
                                                   {"playerLevel" + other, 20},
                                                   {"playerName" + other, "对手" + other}});
    }
    SyncWorld();
    EXPECT_EQ(RaidOpponent(3104).Text("playerName"), "对手B");
    EXPECT_EQ(RaidOpponent(3105).Text("playerName"), "对手A");
    EXPECT_FALSE(RaidOpponent(3106));
    script::Evaluate(
        "AppStatic:getManager('campaignmap.campaignmapmgr'):onTouchCity({type=1, tmplid=3104}, {x=500, y=300})",
        "test");
    Step(0.5);
    EXPECT_EQ(Text("lbName"), "对手B Lv.20");
    EXPECT_FALSE(Shows("btPlayerInfo"));
    TakeScreenshot("hintraid");
}

TEST_F(WarBars, AnOpponentIsSpiedOnAndThenRaided) {
    const int64_t target = World()
                               .Add<record::raidtarget>(
                                   {.targetPlayerLevel = 20, .endTime = 4000000000, .targetPlayerSite = 3104})
                               .id();
    World().Add<record::raidgroup>(
        {.playerIdA = PlayerId(), .playerSiteA = 3104, .playerIdB = target, .playerLevelB = 20});
    SyncWorld();
    Enter();
    SetServerTime(TodayAt(24) + 10 * 3600);
    const ViewPtr options = AppStatic->createView("campaignmap.uiraidnodeopt", 3104);
    TheScene().AddChild(options, 9);
    options->SetPosition({400, 300});
    Step(0.5);
    TakeScreenshot("raidnodeopt");
    EXPECT_EQ(Find("btOpt_1").Position(), (engine::Vec2{-60, -52}))
        << "the options have the same places as those of a city";
    Tap("btOpt_1");
    ASSERT_TRUE(RunUntil([&] { return Shows("raid.uiinvestigate"); }));
    Find("raid.uiinvestigate").RemoveFromParent();
    Tap("btOpt_2");
    EXPECT_TRUE(RunUntil([&] { return Shows("raid.uidispatch"); }));
    Find("raid.uidispatch").RemoveFromParent();
    DispatchPlayerDataChangeImmediately("playerReset");
    Tap("btOpt_2");
    EXPECT_TRUE(RunUntil([&] { return server.requests[MSG_TAG::Raid_Investigate] == 2; }))
        << "the next player on the device has seen no report yet";
    dynamic_cast<OptionView&>(*options).doClose();
    Step(0.3);
    EXPECT_FALSE(options->Parent());
}

TEST_F(WarBars, LeavingTheMapIsReportedToTheServer) {
    Enter();
    EXPECT_TRUE(RunUntil([&] { return World().FindOrThrow<record::warplayer>().watching() == 1; }));
    Tap("btnEnterCity");
    EXPECT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    EXPECT_TRUE(RunUntil([&] { return World().FindOrThrow<record::warplayer>().watching() == 0; }));
    Enter();
    EXPECT_TRUE(RunUntil([&] { return World().FindOrThrow<record::warplayer>().watching() == 1; }));
    AppStatic->enterScene("worldmap.mapscene");  // a guide to a task opens the scene in this way
    EXPECT_TRUE(RunUntil([&] { return World().FindOrThrow<record::warplayer>().watching() == 0; }));
    Enter();
    server.quirks = dev::Quirks("later:3");
    Drag({700, 300}, {500, 300});  // the map glides on and reports what comes into view
    Tap("btnEnterCity");
    EXPECT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    Step(1);
    EXPECT_EQ(World().FindOrThrow<record::warplayer>().watching(), 0);
}

TEST_F(WarBars, TheCitysButtonsWorkOnTheWarMapToo) {
    Enter();
    TakeScreenshot("warmap_bar");
    TakeScreenshot("warmap_bar_tablet", {1024, 768});
    Tap("func_6");
    ASSERT_TRUE(RunUntil([&] { return Shows("soldier.uisoldierlist") && !scenestack.IsChanging(); }));
    Tap("btClose");
    ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    Tap("func_0");  // the player is in their country already
    EXPECT_TRUE(RunUntil([&] { return Shows("war.country.uicountry"); }));
}

TEST_F(WarBars, TheMinimapHidesTheBars) {
    Enter();
    Tap("btMinimap");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarminimap"); }));
    Step(0.5);
    TakeScreenshot("warmap_minimap");
    EXPECT_FALSE(Shows("ndTeamRoot"));
    EXPECT_FALSE(Shows("worldmap.ui.uimain"));
    TheScene()._opencloseMiniMap();
    Step();
    EXPECT_TRUE(Shows("worldmap.ui.uimain"));
}

TEST_F(WarBars, TheRaidsPageShowsWhenTheTruceBeginsAndEnds) {
    World().Add<record::raidtarget>(
        {.endTime = ServerTime() + 400000, .targetPlayerId = 77, .targetPlayerSite = 3104});
    SyncWorld();
    Enter();
    struct Case {
        int64_t second;  // second of the day
        const char* next;
        bool lists;
    };
    for (const Case& c : {Case{4 * 3600 + 1700, "后刷新", true}, Case{5 * 3600, "后开战", false},
                          Case{10 * 3600, "后休战", true}}) {
        SetServerTime(TodayAt(24) + c.second);
        const ViewPtr page = AppStatic->createView("campaignmap.uisidebarraid", Map().Self());
        TheScene().AddChild(page, 9);
        Step(0.1);
        EXPECT_NE(dynamic_cast<engine::Text&>(*page->BoundNode("lbTime")).GetText().find(c.next),
                  std::string::npos)
            << c.next;
        EXPECT_EQ(page->Find("ndPlayerInfo") != nullptr, c.lists) << c.next;
        EXPECT_EQ(page->BoundNode("lbNone")->IsVisible(), !c.lists) << "an empty list says so";
        page->RemoveFromParent();
    }
}

TEST_F(WarBars, TheRaidsPageAsksForTheKingsTasksFirst) {
    World().DeleteAll<record::raidtarget>();
    World().FindOrThrow<record::player>().Set({.warGuide = 0});
    SyncWorld();
    Enter();
    Tap("btPullOut");
    EXPECT_TRUE(RunUntil([&] { return Shows("lbNone"); }));
    EXPECT_EQ(Text("lbNone"), GetDesc("请先完成【国王任务】"));
    Set(World().FindOrThrow<record::player>(), {.warGuide = 3});
    EXPECT_EQ(Text("lbNone"), GetDesc("现在没有可以掠夺的城堡"));
}

TEST_F(WarBars, TheSeasonsBannerStaysUntilTheServerEndsTheSeason) {
    // The server's message is still on its way.
    OneRecord<record::wartime>()->Set({.endTime = ServerTime() - 10});
    Enter();
    EXPECT_TRUE(RunUntil([&] { return Shows("seasonInfo"); }));
}

TEST_F(WarBars, ATreasureThatWaitsForLongIsMentioned) {
    Enter();
    auto& treasure = World().FindOrThrow<row::wartreasure>();
    treasure.Set({.cityId = War().Country()->treasureCityId() + 1, .hasWish = 0});
    Set(treasure, {.clientRefresh = 1});
    Step(1.1);
    EXPECT_FALSE(Shows("base.view.uialert"));
    SetServerTime(ServerTime() + 70);
    Step(1.1);
    EXPECT_TRUE(Shows("base.view.uialert"));
    CloseAllSecondaryViews();
    EXPECT_TRUE(RunUntil([&] { return !Shows("base.view.uialert"); }));

    // The question is due again while another view is open, but the player gets the treasure before that view
    // closes.
    Tap("lbPlayerLevel");
    ASSERT_TRUE(RunUntil([&] { return Shows("player.uiplayerinfo"); }));
    SetServerTime(ServerTime() + 1900);
    Step(1.1);
    Set(treasure, {.clientRefresh = 0});
    CloseAllSecondaryViews();
    Step(1);
    EXPECT_FALSE(Shows("base.view.uialert"));
}
