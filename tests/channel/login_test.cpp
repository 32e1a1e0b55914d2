#include "channel/channel.h"

#include "app/controls/scenestack.h"
#include "app/controls/waitingutil.h"
#include "app/models/login/savedlogin.h"
#include "base/files.h"
#include "engine/http.h"
#include "native/network.h"
#include "native/tags/session.h"
#include "native/valuetree.h"
#include "rules/records/records.h"
#include "rules/tables/settings.h"
#include "script/script.h"

namespace {
struct ChannelLogin : ChannelGame {
    std::string TakeReports() {  // returns the types of the reports about the player's role
        std::string reports;
        for (const auto& operation : std::exchange(kit->operations, {}))
            if (operation.type == OptTp_UserInfo) reports += operation.parameters.Text("type");
        return reports;
    }
};
}  // namespace

TEST_F(ChannelLogin, OneTapEntersTheGame) {
    Start("pelmoIOS");
    ASSERT_TRUE(RunUntil([&] { return Stage() == Sta_PlatBeforeLogin; }));
    Step();
    EXPECT_EQ(Text("lbDesc"), "平台登录中...");
    EXPECT_FALSE(Shows("accountBg"));
    TakeScreenshot("channel_login");
    ASSERT_TRUE(RunUntil([&] { return Stage() == Sta_LoginComplete; }));
    Step(0.1);
    TakeScreenshot("channel_ready");
    TakeScreenshot("channel_ready_tablet", {1024, 768});
    EXPECT_EQ(accounts->Requests("/iospelmoLogin.do"),
              std::vector<std::string>{"serverId=0&token=proof of player1&userid=player1"});
    EXPECT_TRUE(Shows("btLogin"));  // the game waits for the player's tap
    EnterGame();
    EXPECT_EQ(GetLoginParam("account"), "iospelmo_player1");
    EXPECT_EQ(GetLoginParam("ip"), "localhost");
}

TEST_F(ChannelLogin, AnAccountChangedDuringItsCheckIsUsed) {
    Start("pelmoIOS");
    ASSERT_TRUE(
        RunUntil([&] { return Stage() == Sta_PlatLogined && engine::CountPendingHttpRequests() > 0; }));
    const script::Table user = Channel().platformInfo.params;
    for (const script::Entry& value : user.Entries())
        if (value.value.Text() == "player1") kit->values.Set(value.key.Text(), "player2");
    Channel().SavePlatParam(kit->values);
    Channel().SendWebLogin();
    EnterGame();
    EXPECT_EQ(GetLoginParam("account"), "iospelmo_player2");
}

TEST_F(ChannelLogin, AFailureOfTheKitIsShownAndRetried) {
    Start("pelmoIOS");
    kit->failures[OptTp_Login] = "<b>已取消</b>";
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
    Step(0.3);
    EXPECT_EQ(Text("alertDesc"), "<b>已取消</b>");  // the kit's text, unchanged
    EXPECT_EQ(Stage(), Sta_PlatBeforeLogin);
    TakeScreenshot("kit_failure");
    kit->answerSeconds = 1;
    Tap("btAlertSure");
    Step(0.3);
    // The kit repeats the old error while the new login is running.
    kit->Report(2, OptTp_Login, "<b>已取消</b>", OptTp_Login);
    Step(0.3);
    EXPECT_FALSE(Shows("btAlertSure"));
    EnterGame();
}

TEST_F(ChannelLogin, AFailureIsShownWhileTheKitIsBusy) {
    Start("pelmoIOS");
    ASSERT_TRUE(RunUntil([&] { return Stage() == Sta_PlatBeforeLogin; }));
    kit->Report(2);  // kits also report when one of their values has changed
    kit->Report(2, OptTp_CustomerService);
    TqrNetMsg report(PlatService::Status);
    report.Write(2).Write(OptTp_AccountCenter).Write(OptTp_Login).Write("已取消");
    WriteTree(report, kit->values);
    NetWork::getInstance()->Deliver(report);
    EXPECT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
}

TEST_F(ChannelLogin, AFailureIsShownAfterAnotherRequest) {
    Start("yarrowin");
    ASSERT_TRUE(RunUntil([&] { return Shows("btPlatQQ"); }));
    Step(0.3);
    kit->failures[OptTp_Login] = "已取消";
    kit->answerSeconds = 1;
    Tap("btPlatQQ");
    kit->answerSeconds = 0.1;
    engine::TheEngine().touches.DispatchKey("back");
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }, 3));
    EXPECT_EQ(Text("alertDesc"), "已取消");
}

TEST_F(ChannelLogin, AFailureIsShownAfterAnotherReportOfTheKit) {
    Start("pelmoIOS");
    for (const auto& [operation, stage] : {std::pair{OptTp_Init, 1}, {OptTp_Login, 2}}) {
        ASSERT_TRUE(RunUntil([&] { return kit->LastOperation(operation) != nullptr; }));
        kit->failures[operation] = "已取消";
        kit->Report(stage);
        ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }, 3));
        Step(0.3);
        Tap("btAlertSure");
    }
    EnterGame();
}

TEST_F(ChannelLogin, AFailureIsShownAfterAnAutomaticLogin) {
    Start("pelmoIOS");
    EnterGame();
    kit->operations.clear();
    kit->answerSeconds = 1000;
    kit->Report(2);
    ASSERT_TRUE(RunUntil([&] { return kit->LastOperation(OptTp_Login) != nullptr; }));
    kit->Report(3);  // the kit logs the player in by itself and never answers the login request
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    Channel().DoPlatformOpt(OptTp_AccountCenter);
    kit->Report(2, OptTp_AccountCenter, "登录已失效");
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }, 3));
    for (const int busyWith : {OptTp_Login, OptTp_AccountCenter}) {
        Step(0.3);
        Tap("btAlertSure");
        kit->Report(3, 0, "", busyWith);  // the previous user must be logged out first
        kit->Report(2, OptTp_Logout);
        kit->Report(2, OptTp_Login, "已取消");
        ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }, 3));
    }
}

TEST_F(ChannelLogin, AKitThatRestartsDuringAChoiceAsksAgain) {
    SetLoginParams({{"gameSvrGrp", {}}});
    Start("yarrowin");
    ASSERT_TRUE(RunUntil([&] { return Shows("btAreaOne"); }));
    Step(1);
    kit->Report(1);
    Tap("btLogin");
    Step(1);
    ASSERT_TRUE(Shows("btPlatQQ"));
    kit->answerSeconds = 1000;  // the kit restarts before it answers this login
    dynamic_cast<engine::Widget&>(Find("btPlatQQ")).Click();
    kit->answerSeconds = 0.05;
    kit->Report(1);
    Step(1);
    EXPECT_TRUE(Shows("btPlatQQ"));
}

TEST_F(ChannelLogin, TheLoginMethodIsAskedAgainAfterASceneChange) {
    Start("yarrowin");
    const auto isAsked = [&] { return RunUntil([&] { return Shows("btPlatQQ"); }, 10); };
    ASSERT_TRUE(isAsked());
    Step(0.3);
    Tap("btPlatQQ");
    EnterGame();
    kit->answerSeconds = 3;
    kit->Report(1);
    kit->Report(2);
    ASSERT_TRUE(isAsked());
    AppStatic->enterScene("hero.uiherolist");
    Step(1);
    EXPECT_TRUE(isAsked());
}

TEST_F(ChannelLogin, AnAccountMayHaveNoPassword) {
    TqrNetMsg answer(1);
    for (const char* text : {"", "free", "pelmo", "player1", "", "localhost"}) answer.Write(text);
    accounts->SetNextReply("/iospelmoLogin.do", Page(200, answer.Write(server.Port()).Write(1).ToBytes()));
    Start("pelmoIOS");
    EXPECT_TRUE(RunUntil([&] { return Stage() == Sta_LoginComplete; }));
}

TEST_F(ChannelLogin, RefusalsOfTheAccountServerShareOneDialog) {
    const std::string path = "/iospelmoLogin.do";
    accounts->SetNextReply(path, Page(503, ""));
    Start("pelmoIOS");
    ASSERT_TRUE(RunUntil([&] { return Shows("btSure"); }));
    Step(0.3);
    EXPECT_EQ(Text("alertDesc"), "登录失败 错误:503");
    accounts->SetNextReply(path, AccountServer::RefusalPage(1, "服务器维护中"));
    Channel().SendWebLogin();
    ASSERT_TRUE(RunUntil([&] { return Text("alertDesc") == "服务器维护中"; }));
    TakeScreenshot("web_refusal");
    accounts->SetNextReply(path, AccountServer::RefusalPage(0, "账号已封停"));
    Tap("btSure");
    Step(0.3);
    ASSERT_TRUE(RunUntil([&] { return Shows("btSure"); }));
    Step(0.3);
    EXPECT_EQ(Text("alertDesc"), "账号已封停");
    Tap("btCancel");  // the kit shows its own exit dialog
    Step(0.5);
    EXPECT_TRUE(kit->LastOperation(OptTp_Exit));
    EXPECT_EQ(Text("alertDesc"), "账号已封停");
    accounts->SetNextReply(path, Page(200, "no message"));
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return Shows("btSure") && Text("alertDesc") == "登录失败 错误:200"; }));
    Step(0.3);
    Tap("btCancel");  // here this button means "another account"
    ASSERT_TRUE(RunUntil([&] { return Stage() == Sta_LoginComplete; }));
    EXPECT_TRUE(kit->LastOperation(OptTp_Logout));

    for (const bool canLogOut : {false, true}) {  // the kit can't log out, or never answers the request
        kit->values.Set("platSupport", static_cast<int>(canLogOut));
        accounts->SetNextReply(path, Page(503, ""));
        kit->Report(2);
        ASSERT_TRUE(RunUntil([&] { return Shows("btSure"); }));
        Step(0.3);
        if (canLogOut) kit->answerSeconds = 1000;
        Tap("btCancel");
        kit->answerSeconds = 0.1;
        EXPECT_TRUE(RunUntil([&] { return Stage() == Sta_LoginComplete; }));
    }

    accounts->SetNextReply(path, Page(503, ""));
    kit->Report(2);
    ASSERT_TRUE(RunUntil([&] { return Shows("btSure"); }));
    kit->Report(1);  // the kit restarts
    ASSERT_TRUE(RunUntil([&] { return Stage() == Sta_LoginComplete; }));
    EXPECT_FALSE(Shows("btSure"));
}

TEST_F(ChannelLogin, AnExpiredPasswordIsReplacedByTheChannel) {
    Start("pelmoIOS");
    ASSERT_TRUE(RunUntil([&] { return Stage() == Sta_PlatLogined; }));
    server.RefuseNextLogin(519);  // 519: the password has expired
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
    Step(0.3);
    EXPECT_EQ(Text("alertDesc"), "密码过期");
    Tap("btAlertSure");
    EnterGame();
    EXPECT_EQ(accounts->Requests("/iospelmoLogin.do").size(), 2);
}

TEST_F(ChannelLogin, APlayerKickedDuringLoadingCanLogInAgain) {
    Start("pelmoIOS");
    ASSERT_TRUE(RunUntil([&] { return Stage() == Sta_LoginComplete && Shows("btLogin"); }));
    Tap("btLogin");
    constexpr int somebodyElseCame = 523;
    server.Broadcast(push::MsgTpChannelLogin{.result = somebodyElseCame, .detail = 0});
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
    Step(0.3);
    Tap("btAlertSure");
    EnterGame();
}

TEST_F(ChannelLogin, ThePlayerCanChangeTheAccount) {
    Start("mirova");
    EnterGame();
    kit->operations.clear();
    auto isBack = [&] {
        return kit->LastOperation(OptTp_Login) && Stage() == Sta_LoginComplete && Shows("btLogin");
    };

    GetManager<LoginManager>().DoReturnToLoginScene(true);  // the settings call this, too
    ASSERT_TRUE(RunUntil(isBack));
    ASSERT_TRUE(kit->LastOperation(OptTp_Logout));
    EXPECT_EQ(TakeReports(), "53");  // 5: left the game, 3: entered the game
    EnterGame();

    // The player changes the account in the kit's own screens.
    for (const bool comesBackAtOnce : {false, true}) {
        kit->operations.clear();
        kit->Report(2);
        if (comesBackAtOnce) kit->Report(3);
        ASSERT_TRUE(RunUntil(isBack));
        EXPECT_FALSE(kit->LastOperation(OptTp_Logout));
        EnterGame();
    }

    kit->values.Set("platSupport", 0);  // a kit that can't log out
    kit->Report(3);
    kit->operations.clear();
    GetManager<LoginManager>().DoReturnToLoginScene(true);
    ASSERT_TRUE(RunUntil(isBack));
    EXPECT_FALSE(kit->LastOperation(OptTp_Logout));
    EnterGame();
}

// Errors and questions of the kit belong to the scene that the player has left. They don't block the next
// login.
TEST_F(ChannelLogin, ReturningToTheLoginWorksInAnyStateOfTheKit) {
    Start("yarrowin");
    const auto logIn = [&] {
        ASSERT_TRUE(RunUntil([&] {
            for (const char* button : {"btAlertSure", "btPlatQQ"})
                if (Shows(button)) Tap(button), Step(0.5);
            return Stage() == Sta_LoginComplete && Shows("btLogin");
        }));
        EnterGame();
    };
    logIn();
    kit->failures[OptTp_Logout] = "账号服务器没有回应";
    GetManager<LoginManager>().DoReturnToLoginScene(true);
    ASSERT_TRUE(RunUntil([&] { return Shows("FloatMsg"); }));
    EXPECT_EQ(Text("FloatMsg"), "账号服务器没有回应");
    logIn();
    for (const bool fails : {false, true}) {
        if (fails) kit->failures[OptTp_Init] = "渠道没有回应";
        kit->Report(1);  // the kit restarts
        const auto isAsked = [&] {
            return RunUntil([&] { return Shows(fails ? "btAlertSure" : "btPlatQQ"); });
        };
        ASSERT_TRUE(isAsked());
        if (!fails) kit->Report(1), Step(1);  // the kit restarts once more
        AppStatic->enterScene("hero.uiherolist");
        Step(1);
        ASSERT_TRUE(isAsked());
        GetManager<LoginManager>().DoReturnToLoginScene();
        ASSERT_TRUE(RunUntil([&] { return Shows("MainScene"); }));
        logIn();
    }
}

TEST_F(ChannelLogin, RequestsWaitUntilTheKitsWindowCloses) {
    Start("mirova");
    EnterGame();
    // With status 2, the player has logged out in the kit's window. With status 3, the player logs out in the
    // game's settings while that window is open.
    for (const int status : {2, 3}) {
        kit->Report(status, 0, "", OptTp_AccountCenter);
        if (status == 3) GetManager<LoginManager>().DoReturnToLoginScene(true);
        ASSERT_TRUE(RunUntil([&] { return Shows("MainScene"); }));
        Step(1);
        kit->Report(status, OptTp_AccountCenter);
        EnterGame();
    }
    // The kit can't log out by itself, so the player does it in the kit's window.
    kit->values.Set("platSupport", 0);
    kit->Report(3);
    GetManager<LoginManager>().DoReturnToLoginScene(true);
    ASSERT_TRUE(RunUntil([] { return Channel().IsLoggingOut(); }));
    kit->Report(2, 0, "", OptTp_AccountCenter);
    kit->Report(2, OptTp_AccountCenter);
    EnterGame();
}

TEST_F(ChannelLogin, ANewRoleIsReportedOnce) {
    Start("tarquel");
    EnterGame();
    EXPECT_EQ(TakeReports(), "23");  // 2: role created, 3: entered the game
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
    ASSERT_TRUE(IsInGame());
    EXPECT_EQ(TakeReports(), "3");
}

TEST_F(ChannelLogin, ALostConnectionRepeatsTheChannelsLogin) {
    Start("pelmoIOS");
    EnterGame();
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
    ASSERT_TRUE(IsInGame());
    server.SetListening(false);
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
    Step(0.3);
    Tap("btAlertSure");
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    Tap("btLogin");
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));  // the server is still down
    Step(0.3);
    Tap("btAlertSure");
    server.SetListening(true);
    EnterGame();
}

// This happens when a device changes networks: the connection is lost, and the kit restarts.
TEST_F(ChannelLogin, ALostConnectionAndAKitRestartLeadBackToTheGame) {
    Start("pelmoIOS");
    EnterGame();
    // Seconds between the start of the reconnect and the restart of the kit.
    for (const double seconds : {0.0, 0.05, 0.3, 1.0}) {
        server.DropConnections();
        ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
        Step(seconds);
        // The restarted kit never sends the matching "pay_stop_waiting".
        TestKit::SendText(PlatService::Event, "pay_start_waiting");
        kit->Report(1);
        EXPECT_TRUE(IsInGame()) << seconds;
        EXPECT_FALSE(IsWaiting());
        Step(60);  // after a third lost connection within a minute the game would ask the player
    }
    const int64_t former = PlayerId();
    IPlatformInterface::getInstance().SetKit(kit = std::make_shared<TestKit>("pelmoIOS", "player2"));
    kit->failures[OptTp_Login] = "没有网络";
    kit->Report(1);
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
    AppStatic->enterScene(scenestack.rootScene == "city.uicity" ? "worldmap.mapscene" : "city.uicity");
    Step(4);
    Tap("btAlertSure");  // the dialog appears on the next scene, too
    EXPECT_TRUE(RunUntil([&] { return PlayerId() != former && IsInGame(); }));
}

TEST_F(ChannelLogin, ALogoutBetweenTwoLostConnectionsAllowsALogin) {
    Start("pelmoIOS");
    EnterGame();
    AppStatic->enterScene(scenestack.rootScene == "city.uicity" ? "worldmap.mapscene" : "city.uicity");
    server.DropConnections();  // during the scene transition
    Step(0.1);
    kit->Report(2);
    ASSERT_TRUE(RunUntil([&] { return Shows("MainScene"); }));
    server.DropConnections();
    EnterGame();
}

TEST_F(ChannelLogin, TheAccountServerIsAskedAgainAfterASceneChange) {
    Start("pelmoIOS");
    EnterGame();
    const int64_t former = PlayerId();
    IPlatformInterface::getInstance().SetKit(kit = std::make_shared<TestKit>("pelmoIOS", "player2"));
    const std::string path = "/iospelmoLogin.do";
    auto isAsked = [&, asked = accounts->Requests(path).size()]() mutable {
        accounts->SetNextReply(path, Page(503, ""));
        ++asked;
        return RunUntil([&] { return accounts->Requests(path).size() == asked && Shows("btSure"); });
    };
    kit->Report(1);
    ASSERT_TRUE(isAsked());
    AppStatic->enterScene("hero.uiherolist");
    ASSERT_TRUE(isAsked());
    server.DropConnections();
    EXPECT_TRUE(RunUntil([&] { return PlayerId() != former && IsInGame(); }));
}

TEST_F(ChannelLogin, ALoginWorksAfterAnErrorOfTheKit) {
    Start("brightfallGlobal");
    const auto chooseMethod = [&] {
        ASSERT_TRUE(RunUntil([&] { return Shows("btdenglu"); }));
        // Clicks the button directly, since a story may cover it.
        dynamic_cast<engine::Widget&>(Find("btdenglu")).Click();
        Step(0.5);
    };
    chooseMethod();
    EnterGame();
    const int64_t former = PlayerId();
    Channel().DoPlatformOpt(OptTp_AccountCenter);
    IPlatformInterface::getInstance().SetKit(kit = std::make_shared<TestKit>("brightfallGlobal", "player2"));
    kit->values.Set("bfuserid", "");
    kit->Report(2, OptTp_AccountCenter, "登录已失效");
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
    Step(0.3);
    Tap("btAlertSure");
    chooseMethod();
    EXPECT_TRUE(RunUntil([&] { return PlayerId() != former; }));
}

TEST_F(ChannelLogin, ClosingAnOldErrorSendsNothingToTheKit) {
    Start("pelmoIOS");
    EnterGame();
    Channel().DoPlatformOpt(OptTp_AccountCenter);
    kit->Report(2, OptTp_AccountCenter, "登录已失效");
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
    GetManager<LoginManager>().DoReturnToLoginScene(true);
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));  // the player is logged in again
    Step(0.3);
    const size_t asked = kit->operations.size();
    Tap("btAlertSure");
    EXPECT_EQ(kit->operations.size(), asked);
    EnterGame();
}

TEST_F(ChannelLogin, ElevenBackKeysInTwoRunsChooseTheTestServer) {
    Start("pelmoIOS");
    auto press = [&] {
        for (int i = 0; i < 11; ++i) engine::TheEngine().touches.DispatchKey("back");
    };
    press();
    EXPECT_TRUE(kit->LastOperation(OptTp_Exit));
    EXPECT_EQ(GetLoginParam("exitPlatform"), "true");
    press();  // has no effect, because each run of the program counts only once
    EXPECT_EQ(GetLoginParam("ip"), "");

    Channel().ResetForTests();
    press();
    EXPECT_EQ(GetLoginParam("ip"), SettingText("TEST_SERVER_IP"));
    Start("pelmoIOS");
    EXPECT_TRUE(Shows("inputAccount"));
    EXPECT_FALSE(Channel().IsUsePlatform());
}

TEST_F(ChannelLogin, ABuildUnderReviewRunsItsScriptOnce) {
    std::string folder = base::TheFiles().WritablePath();
    base::Files::WritePath(folder + "examine.lua", R"({["mirova_1.0"] = function()
        PLATFORM_FACEBOOK.reviews = (PLATFORM_FACEBOOK.reviews or 0) + 1
        PLATFORM_FACEBOOK.reach = tostring(io) .. tostring(os.execute) .. tostring(require)
    end, ["mirova_2.0"] = function() error("of another version") end})");
    base::Files::WritePath(folder + "platannounce.lua",
                           R"({["mirova_1.0"] = function() BaseUtil.Announce("今晚维护") end})");
    base::TheFiles().AddSearchPath(folder, true);
    Start("mirova");
    ASSERT_TRUE(RunUntil([&] { return Shows("base.view.uiannounce"); }));
    Step(0.5);
    TakeScreenshot("announcement");
    ASSERT_TRUE(RunUntil([&] { return Stage() == Sta_LoginComplete; }));
    base::Files::RemovePath(folder + "platannounce.lua");
    base::Files::RemovePath(folder + "examine.lua");
    EXPECT_TRUE(Channel().isExamine);
    script::Table seen = Setting("PLATFORM_FACEBOOK").AsTable();
    EXPECT_EQ(seen.Int("reviews"), 1);
    EXPECT_EQ(seen.Text("reach"), "nilnilnil");
}

TEST_F(ChannelLogin, BrokenScriptsOfAChannelDontBlockTheLogin) {
    const std::string folder = base::TheFiles().WritablePath();
    // Invalid: the key lacks its quotes.
    base::Files::WritePath(folder + "examine.lua", "{[mirova] = function() end}");
    base::Files::WritePath(folder + "platannounce.lua",
                           R"({["mirova_1.0"] = function() nothing.at.all() end})");
    base::TheFiles().AddSearchPath(folder, true);
    Setting("PLATFORM_GAMEDATA")["mirova"].AsTable().Set(
        "op", script::Evaluate("function(get) return get('moneyNum') * 10 end", "op"));
    Start("mirova");
    EXPECT_TRUE(RunUntil([&] { return Stage() == Sta_LoginComplete; }));
    base::Files::RemovePath(folder + "platannounce.lua");
    base::Files::RemovePath(folder + "examine.lua");
    EXPECT_FALSE(Channel().isExamine);
    EXPECT_EQ(TakeErrors().size(), 2u);
}
