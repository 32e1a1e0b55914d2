// Tests raids on other players' castles, on the development server.
#include "app/controls/colorutil.h"
#include "app/controls/messagedelegate.h"
#include "app/models/guide/guidemgr.h"
#include "config/city.h"
#include "devserver/features/alliance.h"
#include "devserver/features/raids.h"
#include "lord.h"
#include "message/city.h"
#include "message/raids.h"
#include "native/tags/lands.h"
#include "record/alliance.h"
#include "record/army.h"
#include "record/guide.h"
#include "record/mail.h"
#include "record/player.h"
#include "row/city.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/social/alliancemanager.h"
#include "rules/social/battlereport.h"
#include "rules/tables/localization.h"
#include "rules/world/raidreport.h"
#include "support/answers.h"
#include "support/screentexts.h"

namespace {
struct Raids : GrownLord {
    void SetUp() override {
        server.realm.timeOffset = 6 * 3600;  // noon: the nightly truce is over
        GrownLord::SetUp();
        server.FindOrCreateLord("lord 新月");
        World().FindOrThrow<record::player>().Add(
            {.loginNum = 1});  // the server finds raid targets when this record changes
        SyncWorld();
    }
    void Protect(int64_t seconds) {
        dev::RaidStateOf(*server.FirstLord()).Set({.wallProtectTime = ServerTime() + seconds});
        SyncWorld();
    }
};
}  // namespace

TEST_F(Raids, TheVaultProtectsAShareOfTheLoot) {
    const int64_t id = City().BuildingOfFunc(CityMgr::BuildingFunc_Vault).id();
    World().Add<record::homebuilding>({.tmplId = id, .level = 3});
    SyncWorld();
    const script::Table vault = City().GetVaultTmpl();
    const auto loot = [&](int64_t coin) {
        World().FindOrThrow<record::player>().Set({.coin = coin});
        SyncWorld();
        return SpyReportOnPlayer().loot[0].value - City().PreCalcOreAmount(CURRENCY_TYPE::Coin);
    };
    EXPECT_EQ(loot(200000), std::floor(200.0 * (1000 - vault.Number("protect"))) - vault.Number("coin"));
    EXPECT_EQ(loot(100), 0);
}

TEST_F(Raids, AStoryLeadsToTheFirstCastleToRaid) {
    dev::Lord& lord = *server.FirstLord();
    server.realm.RunTransaction(lord, [&] { lord.DeleteAll<record::lsTempData>({.type = 8}); });
    SyncWorld();
    const auto enterAt = [&](int hour) {
        constexpr int64_t day = 86400;
        SetServerTime(TodayAt(hour) + (TodayAt(hour) < ServerTime() ? day : 0));
        AppStatic->enterScene("campaignmap.mapscene");
    };
    enterAt(4);
    EXPECT_FALSE(RunUntil([&] { return Shows("plot.uiplot"); }, 3))
        << "no story about raids during the truce";
    AppStatic->enterScene("city.uicity");
    Step(1);
    enterAt(10);
    ASSERT_TRUE(RunUntil([&] { return Shows("plot.uiplot"); }));
    for (int i = 0; i < 20 && Shows("plot.uiplot"); ++i) {
        Tap("plotMask");
        Step(0.5);
    }
    ASSERT_TRUE(RunUntil([&] {
        if (Shows("btSure")) Tap("btSure");  // a popup with the night's news is shown first
        return Shows("raid.uiinvestigate");
    }));
    EXPECT_TRUE(RunUntil([] { return Guides().guideView() != nullptr; })) << "the hand points at the attack";
    Step(0.5);
    TakeScreenshot("first_castle");
    EXPECT_TRUE(RunUntil([&] { return !lord.FindOne<record::lsTempData>({.type = 4}); }));
}

TEST_F(Raids, ATeamCanBeSentOnARaid) {
    auto& castle = World().FindOrThrow<record::raidtarget>();
    castle.Set({.invwood = 1000000});
    SyncWorld();
    Open("raid.uidispatch", castle.id());
    Step(0.5);
    TakeScreenshot("dispatch");
    EXPECT_TRUE(Shows("ndWarning"));
    Tap("btnOpt_1");
    ASSERT_TRUE(RunUntil([&] { return Shows("raid.uiteamselect"); }));
    Step(0.5);
    Tap("ndSoldier_1");  // a tap anywhere on the card works
    EXPECT_TRUE(RunUntil([&] { return !Shows("raid.uiteamselect"); }));
    Tap("btnOpt_2");
    Tap("btnOpt_1");
    ASSERT_TRUE(RunUntil([&] { return Shows("raid.uiteamselect"); }));
    Step(0.5);
    Tap("ndSoldier_1");
    ASSERT_TRUE(RunUntil([&] { return !Shows("raid.uiteamselect"); }));
    Step(0.5);
    server.RefuseNext(MSG_TAG::Raid_Dispatch, "队伍正在忙碌中");
    Tap("btnDispatch");
    ASSERT_TRUE(Replied(MSG_TAG::Raid_Dispatch));
    EXPECT_TRUE(Shows("raid.uidispatch"));
    const double points = ActPoints().GetCurrentActPoint(CURRENCY_TYPE::ActionPt)->now;
    Tap("btnDispatch");
    ASSERT_TRUE(RunUntil([&] { return !Shows("raid.uidispatch"); }));
    EXPECT_EQ(GetRecord<record::team>(1)->status(), TEAM_STATUS_RAID);
    EXPECT_EQ(PlayerRecord()->actionpt(), points - 10);
    EXPECT_FALSE(CanDefend(*GetRecord<record::team>(1)));
}

TEST_F(Raids, ScriptsCanChooseTheTeams) {
    const ViewPtr view = Open("raid.uidispatch", World().FindOrThrow<record::raidtarget>().id());
    const auto carried = [&] { return FindWidgetIn(*view, "lbCarry")->ScriptText(); };
    const std::string first = carried(),
                      strongest = std::to_string(TeamManager::StrongestOf(Teams().GetIdleTeams())->dataId());
    Answer(view, "it:SelectTeam(1)");
    EXPECT_NE(carried(), first);
    Answer(view,
           "it:SelectTeam(2, AppStatic:getManager('playerdata.playerdatamgr'):GetPlayerDataOne('team', "
           "{dataId = " +
               strongest + "}))");
    EXPECT_EQ(carried(), first);
}

TEST_F(Raids, FourTeamsFitOnTheScreen) {
    const auto team = GetRecord<record::team>(1);
    Open("raid.uiteamselect", script::Table::List({team, team, team, team}), script::Function());
    Step(0.5);
    TakeScreenshot("raid_teams");
    const engine::Rect close = Find("btnCancel").WorldBox();
    EXPECT_LE(close.x + close.width, engine::TheEngine().VisibleSize().width);
}

TEST_F(Raids, AnAttackEndsTheAttackersProtection) {
    Protect(600);
    Open("raid.uiinvestigate", World().FindOrThrow<record::raidtarget>().targetPlayerSite());
    Step(0.5);
    EXPECT_TRUE(Shows("lyEmpty"));
    const double coin = PlayerRecord()->coin();
    Tap("btnSpy");
    ASSERT_TRUE(RunUntil([&] { return Shows("lyReport"); }));
    EXPECT_EQ(PlayerRecord()->coin(), coin - 1000);
    TakeScreenshot("spy");
    World().FindOrThrow<record::raidtarget>().Set({.invValidTime = ServerTime() + 2});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return Shows("lyEmpty"); }, 5))
        << "the report expires before the player's eyes";
    for (int64_t until : {ServerTime() + 600, int64_t{0}}) {
        World().FindOrThrow<record::raidtarget>().Set({.targetPlayerWPTime = until});
        SyncWorld();
        Step(0.1);
        if (until == 0) break;
        Tap("btnAttack");
        EXPECT_TRUE(ShowsText("目标正在保护期间，无法出征！"));
    }
    Tap("btnAttack");
    Step(0.5);
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return World().FindOrThrow<row::raid>().wallProtectTime() == 0; }));
    Step(0.5);
    EXPECT_TRUE(Shows("raid.uidispatch"));
    EXPECT_FALSE(Shows("raid.uiinvestigate"));
}

TEST_F(Raids, TheDefenceCanBeReordered) {
    const auto place = [&](int64_t team) {
        const auto post = OneRecord<record::dsArmyteam>({.teamId = team});
        return post ? post->pos() : 0;
    };
    const auto tapCards = [&](std::initializer_list<float> xs) {
        for (float x : xs) {
            TapAt({x, 320});
            Step(0.4);
        }
    };
    Open("raid.uiraidsetdefenceteam");
    Step(0.5);
    tapCards({250, 560});
    TakeScreenshot("defence");
    server.RefuseNext(MSG_TAG::Raid_SetDefenceTeam, "队伍正在忙碌中");
    Tap("btnSure");
    ASSERT_TRUE(RunUntil([&] { return !MsgDelegate.IsWaiting(MSG_TAG::Raid_SetDefenceTeam); }));
    Step(0.3);
    EXPECT_TRUE(Shows("raid.uiraidsetdefenceteam"));
    World()
        .FindOrThrow<record::team>({.dataId = 1})
        .Set({.status = TEAM_STATUS_STATIONED + 256});  // stationed in a war city and idle
    auto& third = World().FindOrThrow<record::team>({.dataId = 3});
    third.Set({.status = TEAM_STATUS_COMBAT});
    SyncWorld();
    tapCards({250, 880, 560});  // the third team is busy
    Tap("btnSure");
    ASSERT_TRUE(RunUntil([&] { return place(1) == 1 && place(2) == 2; }));
    ASSERT_TRUE(RunUntil([&] { return !Shows("raid.uiraidsetdefenceteam"); }));
    third.Set({.status = TEAM_STATUS_IDLE});
    SyncWorld();

    Open("raid.uiraidsetdefenceteam");
    Step(0.5);
    tapCards({250, 880});  // removes the first team, adds the third
    Drag({880, 320}, {300, 320});
    Step(1);
    tapCards({880});  // adds the fourth team
    Drag({300, 320}, {880, 320});
    Step(1);
    tapCards({250});  // one team too many
    Tap("btnSure");
    EXPECT_TRUE(RunUntil([] { return ShowsText("城墙上没有空位了"); }));
    EXPECT_TRUE(RunUntil([&] { return place(2) == 1 && place(3) == 2 && place(1) == 0; }));
    const size_t whole = City().GetTurretTmpl() ? 6 : 3;
    EXPECT_TRUE(RunUntil([&] { return DefenceLine(SpyReportOnPlayer()).size() == whole; }));
}

TEST_F(Raids, TwoQuickTapsSendOneDefenderHome) {
    for (int64_t place = 1; place <= 2; ++place)
        dev::Server::SendRequest(
            *server.FirstLord(),
            request::Raid_SetDefenceTeam{.playerId = PlayerId(), .pos = place, .teamId = place});
    SyncWorld();
    Open("raid.uiinvestigate", 10000001);
    Step(0.5);
    const engine::Vec2 place = Find("btnRemove").ToWorld({20, 20});
    for (int tap = 1; tap <= 2; ++tap) {
        engine::TheEngine().touches.Began(1, place);
        engine::TheEngine().touches.Ended(1, place);
        Step(0.2);
    }
    EXPECT_EQ(AllRecords<record::dsArmyteam>().size(), 1);
}

TEST_F(Raids, ADefenderThatMovedUnderTheFingerIsntSentHome) {
    for (int64_t place = 1; place <= 3; ++place)
        dev::Server::SendRequest(
            *server.FirstLord(),
            request::Raid_SetDefenceTeam{.playerId = PlayerId(), .pos = place, .teamId = place});
    SyncWorld();
    Open("raid.uiinvestigate", 10000001);
    Step(0.5);
    constexpr float row = 144;
    const engine::Vec2 first = Find("btnRemove").ToWorld({20, 20}), second{first.x, first.y - row};
    server.DelayReply(MSG_TAG::Raid_SetDefenceTeam, 1);
    for (const engine::Vec2 place : {first, second}) {
        engine::TheEngine().touches.Began(1, place);
        engine::TheEngine().touches.Ended(1, place);
        RunUntil([] { return AllRecords<record::dsArmyteam>().size() < 3; });
    }
    Step(2);
    EXPECT_EQ(AllRecords<record::dsArmyteam>().size(), 2)
        << "a team that has just moved under the finger isn't sent home";
}

TEST_F(Raids, ProtectionCanBeActivatedAndExtended) {
    Open("raid.uiwallprotectopen");
    Step(0.5);
    EXPECT_TRUE(Shows("ndFree") && Shows("ndUnprotected"));
    Tap("btnSure");
    ASSERT_TRUE(RunUntil([&] { return WallProtectedUntil() > ServerTime(); }));
    Step(0.5);
    Open("raid.uiwallprotectopen");
    Step(0.5);
    TakeScreenshot("protect");
    EXPECT_TRUE(Shows("ndPaid") && Shows("ndProtected"));
    EXPECT_EQ(Text("lbTimes"), "3");
    const int64_t first = WallProtectedUntil();
    Tap("btnSure");
    ASSERT_TRUE(RunUntil([&] { return WallProtectedUntil() > first; }));
    EXPECT_EQ(WallProtectedUntil() - first, City().GetWallTmpl().protectTime())
        << "the protection that was paid for is added";
    Open("raid.uiwallprotectopen");
    Step(0.5);
    World().FindOrThrow<row::raid>().Set({.wallProtectUseCount = 4});
    SyncWorld();
    Tap("btnCancel");
    Step(0.5);
    Open("raid.uiwallprotectopen");
    Step(0.5);
    EXPECT_EQ(Text("lbCost"), "???");
}

// Raids another player's castle. Checks the spy's report, the fight against the castle's guards and turret,
// the loot, the losses and both battle reports.
TEST_F(Raids, AnotherPlayersCastleIsPlundered) {
    dev::Lord& stranger = server.FindOrCreateLord("lord stranger");
    const auto ask = [&](const TqrNetMsg& request) { EXPECT_EQ(server.SendRequest(stranger, request), ""); };
    constexpr int64_t tooMuchToCarry = 100'000'000;
    stranger.FindOrThrow<record::player>().Set({.name = "北风", .coin = tooMuchToCarry});
    for (auto* known : World().All<record::raidtarget>())
        known->Set({.endTime = 1});  // expires and is replaced
    const int64_t team = stranger.FindOrThrow<record::team>().id();
    ask(request::Raid_SetDefenceTeam{.playerId = 0, .pos = 1, .teamId = team});
    ask(request::Home_CollectAll{});
    ASSERT_TRUE(
        RunUntil([&] { return OneRecord<record::raidtarget>({.targetPlayerName = "北风"}) != nullptr; }));
    const auto target = [] { return OneRecord<record::raidtarget>({.targetPlayerName = "北风"}); };
    const auto amount = [](dev::Lord& lord, const char* tag) {
        int64_t sum = 0;
        for (dev::Row* troop : lord.All(tag)) sum += troop->Int("amount");
        return sum;
    };

    Open("raid.uiinvestigate", target()->targetPlayerSite());
    Tap("btnSpy");
    ASSERT_TRUE(RunUntil([&] { return Shows("lyReport"); }));
    TakeScreenshot("stranger");
    EXPECT_EQ(DefenceLine(RaidReportOf(*target())).back().place, 1);
    EXPECT_GT(target()->invcoin(), 0);
    EXPECT_GT(target()->invEndTime(), ServerTime());

    dev::Lord &helper = server.FindOrCreateLord("lord helper"), &raider = *server.FirstLord();
    server.realm.RunTransaction(raider, [&] {
        auto& alliance = raider.Add<record::guild>({.name = "帮手", .level = 3});
        for (dev::Lord* member : {&raider, &helper}) dev::AddMember(*member, alliance, AllianceRank::Member);
    });
    SyncWorld();
    const int64_t ownCoin = PlayerRecord()->coin(), coin = stranger.FindOrThrow<record::player>().coin(),
                  guards = amount(stranger, "teamsoldier"),
                  raiders = amount(*server.FirstLord(), "teamsoldier");
    Tap("btnAttack");
    Step(0.5);
    Tap("btnDispatch");
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::raidarmy>() != nullptr; }));
    double carried = 0;
    for (const auto& sent : AllRecords<record::team>({.status = TEAM_STATUS_RAID}))
        carried += LootCapacity(sent->dataId());
    {
        ScopedRecordSource scope(helper);
        carried += LootCapacity(helper.FindOrThrow<record::team>().id());
    }
    EXPECT_EQ(server.SendRequest(helper,
                                 request::Raid_AssistDispatch{
                                     .playerId = 0,
                                     .teamId = helper.FindOrThrow<record::team>().id(),
                                     .invitationId = helper.FindOrThrow<record::guildraidinvite>().id()}),
              "");
    EXPECT_TRUE(stranger.FindOne<record::raidarmy>()) << "the owner of the castle sees the army come";
    EXPECT_TRUE(stranger.FindOne<record::raidtarget>({.targetPlayerId = PlayerId()}))
        << "the owner of the castle sees the attacker's";
    ASSERT_TRUE(RunUntil([&] { return !OneRecord<record::raidarmy>(); }, 400));

    EXPECT_TRUE(Teams().HaveTeamIdle());
    EXPECT_EQ(target()->targetPlayerRaidTimes(), 1);
    EXPECT_EQ(target()->targetPlayerWinTimes(), 1);
    const int64_t loot = PlayerRecord()->coin() - ownCoin;
    EXPECT_GT(loot, 0);
    EXPECT_LE(static_cast<double>(loot), carried);
    const int64_t lost = coin - stranger.FindOrThrow<record::player>().coin();
    EXPECT_GT(lost, 0);
    EXPECT_LE(lost, loot) << "the loot comes first from what the market has made meanwhile";
    EXPECT_LT(amount(stranger, "teamsoldier"), guards);
    EXPECT_LE(amount(*server.FirstLord(), "teamsoldier"), raiders);
    EXPECT_EQ(localization.GetHtmlDesc(stranger.FindOrThrow<record::mail>({.name = "防守失败"}).desc()),
              "Lord进攻了" + stranger.FindOrThrow<record::player>().name() + "的城堡");
    const auto report = OneRecord<record::mail>({.name = "掠夺胜利"});
    ASSERT_TRUE(report);
    const BattleReport told(report->dataId());
    EXPECT_TRUE(told.won && !told.defended && told.CanReplay());
    EXPECT_EQ(told.resources.front().amount, static_cast<double>(loot));
    {
        const int64_t mail = helper.FindOrThrow<record::mail>({.name = "掠夺胜利"}).id();
        ScopedRecordSource scope(helper);
        EXPECT_TRUE(BattleReport(mail).resources.empty())
            << "the loot belongs to the raider, not to the helper";
    }
    ASSERT_TRUE(RunUntil([&] { return target()->invEndTime() == 0; }, 10))
        << "the player may send a spy again";

    // The raided player wants revenge, but the wall protects the castle.
    CloseAllSecondaryViews();
    Open("raid.uiwallprotectopen");
    Step(0.5);
    Tap("btnSure");
    ASSERT_TRUE(RunUntil([&] { return WallProtectedUntil() > ServerTime(); }));
    const int64_t road = stranger.FindOrThrow<record::raidtarget>({.targetPlayerId = PlayerId()}).id();
    EXPECT_EQ(server.SendRequest(stranger,
                                 request::Raid_Dispatch{
                                     .playerId = 0, .targetId = road, .team1 = team, .team2 = 0, .team3 = 0}),
              "目标正在保护期间，无法出征！");
}
