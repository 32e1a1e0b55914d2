#include "app/controls/askserver.h"
#include "app/controls/musicutil.h"
#include "app/controls/reports.h"
#include "app/controls/signalcolors.h"
#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/login/loginmanager.h"
#include "app/models/login/savedlogin.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/keyvalue.h"
#include "devserver/server.h"
#include "devserver/rawclient.h"
#include "engine/editbox.h"
#include "engine/layout.h"
#include "message/city.h"
#include "message/player.h"
#include "message/session.h"
#include "native/network.h"
#include "native/tags/lands.h"
#include "native/tags/session.h"
#include "record/army.h"
#include "record/season.h"
#include "record/social.h"
#include "record/world.h"
#include "row/player.h"
#include "rules/clock/servertime.h"
#include "rules/records/initialsync.h"
#include "rules/records/playerdatamgr.h"
#include "script/script.h"
#include "support/game.h"
#include "support/screentexts.h"

namespace {

struct Login : Game {
    dev::Server server;
    LoginManager& login = GetManager<LoginManager>();

    void SetUp() override {
        Game::SetUp();
        script::SetGlobal("SERVER_PORT", server.Port());
        RememberAccount("lord");
        AppStatic->enterScene("MainScene");
        Step(0.1);
    }
    void TearDown() override {
        login.DoDisConnect();
        RunUntil([&] { return !server.FirstLord(); }, 1);
        Game::TearDown();
    }
    bool IsInGame() {
        return RunUntil([&] { return scenestack.rootScene == "city.uicity" && !scenestack.IsChanging(); });
    }
    void LogIn() {
        Tap("btLogin");
        ASSERT_TRUE(IsInGame());
    }
    void Type(const std::string& field, const std::string& text) {
        dynamic_cast<engine::EditBox&>(Find(field)).SetText(text);
    }
    static void Wait(double seconds) {
        for (; seconds > 0; --seconds) Step(1);
    }
};

// Delivers only a part of what the server sends.
struct Line {
    std::function<void(std::string)> end;
    // Returns how many of the held bytes to deliver.
    std::function<size_t(std::string_view held)> passes = {};
    std::string held = {};
    void Carry(const std::string& bytes) {
        if (bytes.empty()) return end({});  // the server has closed the connection
        held += bytes;
        const size_t passed = passes(held);
        if (passed > 0) end(held.substr(0, passed));
        held.erase(0, passed);
    }
};

}  // namespace

TEST_F(Login, ATestAccountEntersTheGame) {
    TakeScreenshot("login");
    TakeScreenshot("login_tablet", {1024, 768});
    LogIn();
    EXPECT_EQ(login.loginSta, Sta_LoginComplete);
    EXPECT_TRUE(OneRecord<record::player>());
    EXPECT_FALSE(Shows("MainScene"));
}

TEST_F(Login, RecordsThatArriveAfterTheLoginArentAnnounced) {
    server.quirks = dev::Quirks("login,single");
    LogIn();  // into the city, where the player was before
    for (double seconds = 0; seconds < 10; seconds += 0.5) {
        Step(0.5);
        EXPECT_FALSE(Shows("soldier.uinewsoldier") || Shows("guide.uiguideopenfunc"));
        EXPECT_FALSE(Shows("FloatMsg")) << Text("FloatMsg");
    }
    EXPECT_TRUE(Guides().IsFuncOpen(GuideMgr::FuncDef_Arena));
}

// A phone's connection stalls after the record "map", within a message or between two messages. The records
// that come later must not count as news, and the player must be where they were.
TEST_F(Login, RecordsDelayedByAStallArentAnnounced) {
    const std::string map("s\3\0\0\0map", 8);
    auto& door = NetWork::LocalServers().at(server.Port());
    const auto direct = door;
    server.quirks = dev::Quirks("login,single");
    for (const auto& [account, more, stall] :
         {std::tuple{"lord", 10, 3}, {"lord b", 0, 3}, {"lord c", 0, 9}}) {
        SCOPED_TRACE(base::Format("%d s, %d bytes after the message", stall, more));
        Type("inputAccount", account);
        door = [&](std::function<void(std::string)> back) {
            const auto line = std::make_shared<Line>(Line{std::move(back)});
            line->passes = [&, stalls = false](std::string_view held) mutable -> size_t {
                const size_t at = held.find(map);
                if (stalls || at == std::string::npos) return stalls ? 0 : held.size();
                stalls = true;
                std::string_view rest = held;
                TqrNetMsg message;
                while (held.size() - rest.size() <= at && TqrNetMsg::ExtractFirst(rest, message)) {}
                return held.size() - rest.size() + more;
            };
            engine::TheEngine().scheduler.Every(0.1, [line, stall, waited = 0.0](double elapsed) mutable {
                if (line->held.empty() || (waited += elapsed) < stall) return;
                line->end(std::exchange(line->held, {}));
            });
            return direct([line](const std::string& bytes) { line->Carry(bytes); });
        };
        LogIn();  // into the city
        for (double seconds = 0; seconds < 12; seconds += 0.5) {
            Step(0.5);
            EXPECT_FALSE(Shows("soldier.uinewsoldier") || Shows("guide.uiguideopenfunc"));
            EXPECT_FALSE(Shows("FloatMsg")) << Text("FloatMsg");
        }
        login.DoReturnToLoginScene();
        ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    }
}

TEST_F(Login, AReconnectIsFast) {
    LogIn();
    for (const char* quirks : {"", "login"}) {
        SCOPED_TRACE(quirks);
        server.quirks = dev::Quirks(quirks);
        server.DropConnections();
        ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
        const double lost = base::TheClock().MonotonicTime();
        ASSERT_TRUE(
            RunUntil([&] { return !InitialSync::isReceiving && login.loginSta == Sta_LoginComplete; }));
        EXPECT_LT(base::TheClock().MonotonicTime() - lost, *quirks ? 1.5 : 0.5);
        ASSERT_TRUE(IsInGame());
    }
}

TEST_F(Login, MessagesSentDuringADisconnectArrive) {
    LogIn();
    dev::Lord& lord = *server.FirstLord();
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return !server.FirstLord(); }));
    server.realm.RunTransaction(
        lord, [&] { lord.Add<record::talk>({.type = 1, .time = ServerTime() + 5, .content = "早上好"}); });
    ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
    ASSERT_TRUE(IsInGame());
    EXPECT_TRUE(RunUntil([&] { return Shows("lbNewChat") && Text("lbNewChat").ends_with("早上好"); }, 3));
}

TEST_F(Login, AttacksDuringADisconnectAreReported) {
    LogIn();
    dev::Lord& lord = *server.FirstLord();
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return !server.FirstLord(); }));
    server.realm.RunTransaction(lord, [&] {
        for (auto* info : lord.All<row::dsplayerinfo>()) info->Set({.underAttack = 1});
    });
    ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
    EXPECT_TRUE(RunUntil([&] { return ShowsText("有敌人向你发起进攻"); }));
    EXPECT_FALSE(Shows("uireconnect"));
}

TEST_F(Login, LevelsGainedDuringADisconnectAreCelebrated) {
    LogIn();
    dev::Lord& lord = *server.FirstLord();
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return !server.FirstLord(); }));
    server.realm.RunTransaction(lord, [&] {
        for (auto* player : lord.All<record::player>()) player->Set({.level = player->level() + 1});
    });
    ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
    EXPECT_TRUE(RunUntil([&] { return Shows("hero.uiownerlevelupgrade"); }));
    EXPECT_FALSE(Shows("uireconnect"));
}

TEST_F(Login, LevelsGainedWhileTheLandsNameShowsAreCelebrated) {
    dev::Lord& lord = server.FindOrCreateLord("lord");
    lord.FindOrThrow<record::map>().Set({.inCity = 0});
    server.quirks = dev::Quirks("login");
    ForgetPlayer();
    Tap("btLogin");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.uimapname"); }));
    server.realm.RunTransaction(lord, [&] {
        lord.FindOrThrow<record::player>().Add({.level = 1});
        lord.FindOrThrow<record::hero>().Add({.level = 1});
    });
    ASSERT_TRUE(RunUntil([&] { return Shows("hero.uiownerlevelupgrade"); }, 10));
    Step(1);
    Tap("lyRoot");
    EXPECT_TRUE(RunUntil([&] { return Shows("hero.uiheroupgradelevel"); }, 10));
}

TEST_F(Login, ACelebrationContinuesAfterAReconnect) {
    LogIn();
    dev::Lord& lord = *server.FirstLord();
    server.realm.RunTransaction(lord, [&] {
        lord.FindOrThrow<record::player>().Add({.level = 1});
        lord.FindOrThrow<record::hero>().Add({.level = 1});
    });
    ASSERT_TRUE(RunUntil([&] { return Shows("hero.uiownerlevelupgrade"); }));
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
    EXPECT_TRUE(RunUntil([&] { return Shows("hero.uiheroupgradelevel"); }));
    EXPECT_FALSE(Shows("uireconnect"));
}

// Errors close the connection, but missing sounds and pictures don't.
TEST_F(Login, AMissingSoundIsReportedAndKeepsTheConnection) {
    LogIn();
    InstallErrorHook();
    const int told = server.requests[MSG_TAG::BugReport];
    for (int i = 0; i < 3; ++i) {
        PlayEffect("audio/sound/combat/soldier/whisper.mp3");
        Step(2);
    }
    EXPECT_EQ(login.loginSta, Sta_LoginComplete);
    EXPECT_FALSE(Shows("uireconnect"));
    EXPECT_TRUE(RunUntil([&] { return server.requests[MSG_TAG::BugReport] > told; }));
    EXPECT_EQ(server.requests[MSG_TAG::BugReport], told + 1);
    EXPECT_EQ(TakeErrors(),
              std::vector<std::string>{"can't find effect file audio/sound/combat/soldier/whisper.mp3"});
}

// An error that occurs at each login must not lock the player out.
TEST_F(Login, ARepeatedErrorEndsTheConnectionOnlyOnce) {
    LogIn();
    Step(0.5);  // the "loggedIn" notification is sent
    InstallErrorHook();
    int logins = 0;
    const auto screen = engine::New<engine::Node>();
    ListenPlayerDataChange(*screen, {"loggedIn"}, [&] {
        ++logins;
        printError("can't find hero %d of team 0x%x", logins, 0xab10 + logins);
    });
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return logins == 1; }));
    ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
    const int told = server.requests[MSG_TAG::BugReport];
    ASSERT_TRUE(RunUntil([&] { return logins == 2; }));
    Step(3);
    EXPECT_TRUE(IsInGame());
    EXPECT_EQ(logins, 2);
    EXPECT_FALSE(Shows("btAlertSure"));
    EXPECT_EQ(server.requests[MSG_TAG::BugReport], told + 1);
    printErrorWithoutThrow("another error");
    EXPECT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }))
        << "the third lost connection within a minute must show an alert";
}

TEST_F(Login, OneOfSeveralServersIsChosen) {
    EXPECT_FALSE(Shows("btServer"));  // there is only one server
    auto row = [](int id, const char* name, int64_t port) {
        return script::Table::New({{"lsServerId", id},
                                   {"lsServerSerialId", id},
                                   {"lsServerName", name},
                                   {"lsServerPayload", 0},
                                   {"ip", "localhost"},
                                   {"port", port}});
    };
    script::SetGlobal("SERVERS", script::Table::List({row(1, "霜原", server.Port()), row(2, "冰湖", 1)}));
    script::SetGlobal("SERVER_PORT", 1);  // no server listens there
    auto openLogin = [] {
        scenestack.rootScene.clear();
        AppStatic->enterScene("MainScene");
        Step(0.1);
    };
    openLogin();
    Tap("btServer");
    Step(0.5);
    TakeScreenshot("servers");
    Tap("lyServer_2");  // the newest server is listed first
    Step(0.5);
    LogIn();
    SetLoginParams({{serverFromKey, {}}});  // older versions didn't store where the address came from
    login.DoReturnToLoginScene();
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    LogIn();
    openLogin();
    Tap("btServer");
    Step(0.5);
    EXPECT_TRUE(Shows("ndTitle"));  // the servers of the last logins have their own page
    script::SetGlobal("SERVERS", script::Table::New());
}

TEST_F(Login, ASavedServerIsFoundAtItsNewAddress) {
    LogIn();
    dev::Server next;
    script::SetGlobal("SERVER_PORT", next.Port());
    login.DoReturnToLoginScene();
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    LogIn();
    EXPECT_TRUE(next.FirstLord());
    login.DoDisConnect();
    RunUntil([&] { return !next.FirstLord(); }, 1);
}

// The player has the same id on both servers.
TEST_F(Login, AnotherServerStartsWithoutOldRecords) {
    LogIn();
    const int64_t former = PlayerId();
    ASSERT_TRUE(Guides().IsFuncOpen(GuideMgr::FuncDef_HomeWork));
    dev::Server next;
    next.realm.timeOffset += 60;
    script::SetGlobal("SERVER_PORT", next.Port());
    RememberAccount("anna");
    login.DoReturnToLoginScene();
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    Tap("btLogin");
    ASSERT_TRUE(RunUntil([&] { return next.FirstLord() && login.loginSta == Sta_LoginComplete; }));
    EXPECT_EQ(PlayerId(), former);
    EXPECT_FALSE(Guides().IsFuncOpen(GuideMgr::FuncDef_HomeWork));
    login.DoDisConnect();
    RunUntil([&] { return !next.FirstLord(); }, 1);
}

TEST_F(Login, WaitingNewsIsShownOnlyToItsPlayer) {
    LogIn();
    std::string told;
    for (const char* account : {"lord", "lordly"}) {
        Open("player.uiplayerinfo");  // the view in which players change the account
        ShowWhenScreenIsFree(ScreenPriority::News, [&] { told = account; });
        Step(0.5);
        ASSERT_EQ(told, "");
        RememberAccount(account);
        login.DoReturnToLoginScene();
        ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
        LogIn();
        Step(1);
        EXPECT_EQ(std::exchange(told, ""), account == std::string("lord") ? "lord" : "");
    }
}

// If the login with another account fails, the player returns to the first account.
TEST_F(Login, WaitingNewsSurvivesTheFailedLoginOfAnotherAccount) {
    LogIn();
    const int64_t lord = PlayerId();
    const auto isTold = std::make_shared<bool>();
    Open("player.uiplayerinfo");
    ShowWhenScreenIsFree(ScreenPriority::News, [isTold] { *isTold = true; });
    RememberAccount("lordly");
    login.DoReturnToLoginScene();
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    auto& door = NetWork::LocalServers().at(server.Port());
    const auto direct = door;
    door = [&](std::function<void(std::string)> back) {
        const auto line = std::make_shared<Line>(Line{std::move(back)});
        line->passes = [&](std::string_view held) {  // delivers nothing once the other player's id is known
            std::string_view rest = held;
            TqrNetMsg message;
            return PlayerId() == lord && TqrNetMsg::ExtractFirst(rest, message) ? held.size() - rest.size()
                                                                                : 0;
        };
        return direct([line](const std::string& bytes) { line->Carry(bytes); });
    };
    Tap("btLogin");
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }, 60));
    EXPECT_NE(PlayerId(), lord);
    Step(0.3);
    Tap("btAlertSure");
    door = direct;
    RememberAccount("lord");
    scenestack.rootScene.clear();
    AppStatic->enterScene("MainScene");
    Step(0.1);
    LogIn();
    EXPECT_TRUE(RunUntil([&] { return *isTold; }, 3));
}

// The layout has no button for the servers, and all its nodes are siblings.
TEST_F(Login, CustomLoginLayoutsLeadIntoTheGame) {
    const std::string folder = base::TheFiles().WritablePath(), layout = folder + "ui/uimainscene.xml";
    base::Files::WritePath(layout, R"(<Node w="1136" h="640">
        <Panel name="#accountBg" color="#00000080" w="400" h="80" bottom="190"/>
        <Field name="#inputAccount" color="#ffffff20" w="300" h="50" bottom="205"/>
        <Button name="#btLogin" pic="art/button.png" w="200" h="60" bottom="100"/>
        <Button name="#btAccountCenter" pic="art/button.png" right="20" top="20"/>
        <Text name="#lbSwitch" text="-" top="20"/> <Text name="#lbDesc" bottom="20"/>
        <Image name="#imgLoading" pic="art/bar.png" w="620" h="40" bottom="55"/>
        <Bar name="#processBar" pic="art/bar.png" w="600" h="20" bottom="65" percent="0"/> <Node name="#ndBlink" x="268" y="75"/>
        <Panel name="#cheatBox" w="300" h="200"> <Button name="#btOk" pic="art/button.png"/> </Panel>
        <Field name="#inputIp" w="200" h="40"/> <Field name="#inputPort" w="200" h="40"/> <Animation name="blink" frames="1"/>
    </Node>)");
    base::TheFiles().AddSearchPath(folder, true);
    engine::ForgetLayouts();
    const auto row = [](int id, int64_t port) {
        return script::Table::New({{"lsServerId", id},
                                   {"lsServerSerialId", id},
                                   {"lsServerName", "霜原"},
                                   {"ip", "localhost"},
                                   {"port", port}});
    };
    script::SetGlobal("SERVERS", script::Table::List({row(1, server.Port()), row(2, 1)}));
    SetLoginParams({{"lastServers", {}}});
    scenestack.rootScene.clear();
    AppStatic->enterScene("MainScene");
    Step(0.1);
    TakeScreenshot("login_artist");
    Tap("btLogin");
    ASSERT_TRUE(RunUntil([&] { return Shows("lyServerList"); }));
    Step(0.5);
    Tap("btClose");
    Step(0.5);
    EXPECT_TRUE(Shows("btLogin"));
    Tap("btLogin");
    Step(0.5);
    Tap("lyServer_2");
    TakeScreenshot("login_artist_loading");
    EXPECT_FALSE(Shows("inputAccount"));
    EXPECT_TRUE(IsInGame());
    script::SetGlobal("SERVERS", script::Table::New());
    base::Files::RemovePath(layout);
    base::TheFiles().ForgetFoundPaths();
    engine::ForgetLayouts();
}

TEST_F(Login, ALostConnectionIsRestoredSilentlyOnce) {
    LogIn();
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
    TakeScreenshot("reconnect");
    ASSERT_TRUE(IsInGame());
    server.SetListening(false);
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
    EXPECT_EQ(Text("btAlertSureTitle"), "重 连");
    AskServer(request::Rank_Request{.tag = "rankLevel"});  // the request for a long list is still pending
    server.SetListening(true);
    const std::string file = base::TheFiles().WritablePath() + "savedLogin.xml";
    base::WriteKeyValues(file, {{"account", {"lady", false}}});  // another client has logged in meanwhile
    Tap("btAlertSure");
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    EXPECT_EQ(Text("inputAccount"), "lord");
    LogIn();
}

// The login can open while the player is still connected. This happens if a reconnect and the return to the
// login both wait for the same transition between scenes.
TEST_F(Login, TheLoginWorksForAPlayerWhoIsStillConnected) {
    LogIn();
    AppStatic->enterScene("MainScene");
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin") && !scenestack.IsChanging(); }));
    LogIn();
}

// The third lost connection within a minute isn't restored silently. It must lead back to the login, at any
// point of loading.
TEST_F(Login, AConnectionLostDuringLoadingEndsAtTheLogin) {
    LogIn();
    for (const double seconds : {0.1, 0.5, 0.9, 1.3}) {
        for (int loss = 0; loss < 3; ++loss) {
            ASSERT_TRUE(RunUntil([&] { return login.loginSta == Sta_LoginComplete; }));
            if (loss == 2) Step(seconds);
            server.DropConnections();
            ASSERT_TRUE(RunUntil([&] {
                return login.connectStatus == ConnectStatus::Sta_Disconnect || Shows("uireconnect");
            }));
        }
        ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); })) << seconds;
        Tap("btAlertSure");
        ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); })) << seconds;
        Step(3);
        EXPECT_TRUE(Shows("btLogin")) << "after " << seconds << " s the game is in " << scenestack.rootScene;
        LogIn();
    }
}

TEST_F(Login, AnEmptyAccountCantLogIn) {
    Type("inputAccount", "");
    Tap("btLogin");
    Step(0.1);
    EXPECT_EQ(Text("FloatMsg"), "账号不存在");
    EXPECT_EQ(GetLoginParam("account"), "lord") << "an empty account isn't saved for the next start";
    Type("inputAccount", "lord b");
    LogIn();
}

// However the connection fails, the player must reach the city, or get a message and succeed with the next
// try.
TEST_F(Login, ABadConnectionLocksNobodyOut) {
    auto& door = NetWork::LocalServers().at(server.Port());
    const auto direct = door;
    const auto isInCity = [] { return scenestack.rootScene == "city.uicity" && !scenestack.IsChanging(); };
    for (const char* quirks : {"", "login,single"})
        for (const bool isCut : {true, false})
            for (const int messages : {0, 1, 2, 3, 4, 40}) {
                SCOPED_TRACE(
                    base::Format("%s: %s after %d messages", quirks, isCut ? "cut" : "silent", messages));
                server.quirks = dev::Quirks(quirks);
                int lines = 0;
                door = [&, isCut, messages](std::function<void(std::string)> back) {
                    if (lines++ > 0) return direct(std::move(back));
                    const auto line = std::make_shared<Line>(Line{std::move(back)});
                    line->passes = [left = messages](std::string_view held) mutable {
                        std::string_view rest = held;
                        TqrNetMsg message;
                        while (left > 0 && TqrNetMsg::ExtractFirst(rest, message)) --left;
                        return held.size() - rest.size();
                    };
                    return direct([this, line, isCut](const std::string& bytes) {
                        line->Carry(bytes);
                        if (isCut && !line->held.empty()) server.DropConnections();
                    });
                };
                Tap("btLogin");
                const double longest = isCut ? 5 : 40;  // a silent server takes longer to detect
                ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure") || isInCity(); }, longest));
                if (Shows("btAlertSure")) {
                    EXPECT_EQ(Text("alertDesc"), "服务器断开连接，请检查您的网络设置，并尝试重新链接");
                    Step(0.5);
                    Tap("btAlertSure");
                    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
                    LogIn();
                }
                Step(1);
                login.DoReturnToLoginScene();
                ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
            }
}

// While the game loads, the player can't leave. So a server that doesn't reply counts as lost.
TEST_F(Login, ASilentServerEndsTheLogin) {
    const auto isTold = [&](int seconds) {
        Wait(seconds);
        ASSERT_FALSE(Shows("btAlertSure") || Shows("btLogin"));
        Wait(5);
        ASSERT_TRUE(Shows("btAlertSure"));
        TakeScreenshot("silent");
        Tap("btAlertSure");
        ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    };
    server.DelayReply(MSG_TAG::MsgTpChannelLogin, 1000);
    Tap("btLogin");
    isTold(28);
    server.DelayReply(MSG_TAG::MsgTpChannelLogin, 0);
    LogIn();
    server.DelayReply(MSG_TAG::MsgTpChannelLogin, 1000);
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
    isTold(28);
    server.DelayReply(MSG_TAG::MsgTpChannelLogin, 0);
    LogIn();
}

TEST_F(Login, ReplyTimesAreUnlimitedButDeadConnectionsAreDetected) {
    server.DelayReply(MSG_TAG::MsgTpChannelLogin, 20);
    Tap("btLogin");
    Wait(18);
    EXPECT_FALSE(Shows("btAlertSure") || Shows("btLogin"));
    Wait(12);
    ASSERT_TRUE(IsInGame());

    int answers = 0;
    std::optional<NoReply> outcome;
    const auto ask = [&] {
        AskServer(request::Home_CollectAll{}, [&] { ++answers; }, [&](NoReply why) { outcome = why; });
    };
    server.DelayReply(MSG_TAG::Home_CollectAll, 30);
    const int reports = server.requests[MSG_TAG::BugReport];
    ask();
    Wait(25);
    TakeScreenshot("waiting");
    EXPECT_EQ(server.requests[MSG_TAG::BugReport] - reports, 3)
        << "slow replies are reported after 3, 13 and 23 seconds";
    EXPECT_EQ(answers, 0);
    Wait(7);
    EXPECT_EQ(answers, 1);

    server.DelayReply(MSG_TAG::Home_CollectAll, 0);
    server.RefuseNext(MSG_TAG::Home_CollectAll, "服务器正忙");
    ask();
    ASSERT_TRUE(RunUntil([&] { return Shows("FloatMsg"); }));
    EXPECT_EQ(dynamic_cast<engine::Text&>(Find("FloatMsg")).TextColor(), failureColor);
    EXPECT_EQ(std::exchange(outcome, {}), NoReply::Refused);

    server.SilenceConnections();
    ask();
    Wait(NetWork::deadSeconds - 2);
    EXPECT_FALSE(outcome || Shows("uireconnect"));
    Wait(4);
    EXPECT_EQ(outcome, NoReply::Disconnected);
    ASSERT_TRUE(IsInGame());
    EXPECT_EQ(answers, 1);
}

TEST_F(Login, AFullServerDiskIsExplainedInTheGame) {
    const std::string folder = base::TheFiles().WritablePath() + "fulldisk/";
    base::Files::WritePath(folder + "empty", "");
    server.worldFile = std::make_unique<dev::WorldFile>(server.realm, folder + "realm");
    LogIn();
    server.worldFile->LimitSize(1);
    dev::Lord& another = server.FindOrCreateLord("another");
    server.realm.RunTransaction(another,
                                [&] { another.Add<record::talk>({.content = std::string(100'000, 'x')}); });
    bool collected = false;
    AskServer(request::Home_CollectAll{}, [&] { collected = true; });
    ASSERT_TRUE(RunUntil([&] { return Shows("FloatMsg"); }));
    EXPECT_EQ(Text("FloatMsg"), "服务器无法保存进度，请检查磁盘空间");
    Step(3);
    EXPECT_FALSE(collected);
    server.worldFile->LimitSize(1'000'000);
    EXPECT_TRUE(RunUntil([&] {
        Step(0.5);
        return collected;
    }));
    for (const std::string& error : TakeErrors())
        EXPECT_NE(error.find("disk is full"), std::string::npos) << error;
    server.worldFile = nullptr;
    base::Files::RemovePath(folder);
}

TEST_F(Login, AFullServerDiskIsExplainedAtTheLogin) {
    const std::string folder = base::TheFiles().WritablePath() + "fulldisk/";
    base::Files::WritePath(folder + "empty", "");
    server.worldFile = std::make_unique<dev::WorldFile>(server.realm, folder + "realm");
    server.worldFile->Save();
    server.worldFile->LimitSize(1);
    Tap("btLogin");
    ASSERT_TRUE(RunUntil([&] { return Shows("FloatMsg"); }));
    EXPECT_EQ(Text("FloatMsg"), "服务器无法保存进度，请检查磁盘空间");
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
    TakeScreenshot("fulldisk");
    EXPECT_EQ(Text("alertDesc"), "数据服务器断开");
    Tap("btAlertSure");
    server.worldFile->LimitSize(1'000'000);
    Wait(6);
    LogIn();
    for (const std::string& error : TakeErrors())
        EXPECT_NE(error.find("disk is full"), std::string::npos) << error;
    server.worldFile = nullptr;
    base::Files::RemovePath(folder);
}

TEST_F(Login, RecordsOfOtherPlayersDontDelayTheLogin) {
    LogIn();
    dev::Lord& lord = *server.FirstLord();
    auto& first = lord.FindOrThrow<row::dsplayerinfo>();
    const int64_t own = first.infoPlayerId();
    lord.Add<row::dsplayerinfo>({.infoPlayerId = own, .name = "lord"});
    // Gives the record to another player, whose war doesn't matter here.
    first.Set({.infoPlayerId = own + 1, .countryId = 3});
    for (auto* war : lord.All<record::warplayer>()) lord.Delete(*war);
    login.DoReturnToLoginScene();
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    LogIn();
}

TEST_F(Login, AKickedPlayerReturnsToTheLogin) {
    const std::pair<TqrNetMsg, const char*> refusals[] = {
        {push::MsgTpChannelLogin{.result = 515, .detail = 0}, "账号封停"},
        {push::MsgTpChannelLogin{.result = 600}, "loginfailed:600"}};  // from a newer server
    for (const auto& [refusal, text] : refusals) {
        LogIn();
        server.Broadcast(refusal);
        ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
        EXPECT_EQ(Text("alertDesc"), text);
        Tap("btAlertSure");
        EXPECT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    }
}

TEST_F(Login, AnAccountUsedElsewhereDoesntReconnect) {
    LogIn();
    RawClient other(server);
    server.password = "word";
    other.LogIn("lord");
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
    EXPECT_EQ(Text("alertDesc"), "您的账号已在其他设备上登录");
    Wait(5);
    EXPECT_EQ(server.requests[MSG_TAG::MsgTpChannelLogin], 2);
    Tap("btAlertSure");
    EXPECT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
}

TEST_F(Login, ARefusedLoginSaysWhyAndCanBeRetried) {
    server.password = "another";
    Tap("btLogin");
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
    EXPECT_EQ(Text("alertDesc"), "密码错误");
    Tap("btAlertSure");
    EXPECT_EQ(Find("btLogin").Tint(), engine::Color{});  // no longer looks pressed
    server.password.clear();
    server.RefuseNext(MSG_TAG::MsgTpChannelLogin, "服务器正忙");
    Tap("btLogin");
    ASSERT_TRUE(RunUntil([&] { return Shows("btAlertSure"); }));
    Tap("btAlertSure");
    LogIn();
}

TEST_F(Login, TheServerBoxTakesNumbersOnly) {
    Type("inputAccount", "LAN");
    Tap("btLogin");
    for (const char* bad : {"0123", "+5", "70000", "0", "1.5"}) {
        Type("inputPort", bad);
        Tap("btOk");
        EXPECT_TRUE(Shows("cheatBox")) << bad;
    }
    Type("inputPort", "1541");
    Tap("btOk");
    EXPECT_FALSE(Shows("cheatBox"));
}

// A connection that is lost during the transition between two scenes must be restored, at any point of the
// transition.
TEST_F(Login, AConnectionLostBetweenTwoScenesIsRestored) {
    LogIn();
    const char* scenes[] = {"worldmap.mapscene", "city.uicity"};
    for (int i = 0; i < 14; ++i) {
        AppStatic->enterScene(scenes[i % 2]);
        Step(0.1 * i);
        server.DropConnections();
        // Lets a minute pass, because the third loss within a minute isn't restored.
        dynamic_cast<base::ManualClock&>(base::TheClock()).Advance(70);
        ASSERT_TRUE(RunUntil([&] {
            return server.FirstLord() && !scenestack.rootScene.empty() && !scenestack.IsChanging();
        })) << "no reconnect; the connection was lost after "
            << 0.1 * i << " s on the way to " << scenes[i % 2] << ": " << scenestack.rootScene;
    }
}
