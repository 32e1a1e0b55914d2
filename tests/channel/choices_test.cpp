// Popups in which the player chooses how and where to log in.
#include "app/models/login/savedlogin.h"
#include "channel/channel.h"
#include "rules/clock/synctimer.h"
#include "support/screentexts.h"

namespace {

struct Choices : ChannelGame {
    static script::Table Server(int id, int payload = 0, int64_t opens = 0) {
        return script::Table::New({{"lsServerId", id},
                                   {"lsServerSerialId", id},
                                   {"lsServerName", "霜原" + std::to_string(id)},
                                   {"lsServerPayload", payload},
                                   {"lsServerOpenTime", opens}});
    }
};

}  // namespace

TEST_F(Choices, TheLoginMethodIsChosenBeforeTheKitLogsIn) {
    struct Case {
        const char *channel, *button;
        script::Value style;
        bool messenger;
    };
    for (const Case& c : {Case{"yarrowin", "btPlatWX", 2, false},
                          {"brightfallGlobal", "btfacebook", 3, false},
                          {"brightfallGlobalIOS", "btgoogle", "2", false},
                          {"brightfallGlobalIOS", "btqq", "5", true}}) {
        SCOPED_TRACE(c.button);
        Start(c.channel);
        if (c.messenger) kit->values.Set("isWXInstalled", "you");
        ASSERT_TRUE(RunUntil([&] { return Shows(c.button); }));
        Step(0.3);
        TakeScreenshot(std::string("picker_") + c.button);
        TapAt({20, 20});
        EXPECT_TRUE(Shows(c.button));  // the choice can't be skipped
        EXPECT_FALSE(kit->LastOperation(OptTp_Login));
        Tap(c.button);
        ASSERT_TRUE(RunUntil([&] { return Stage() == Sta_LoginComplete; }));
        EXPECT_EQ(kit->LastOperation(OptTp_Login)->parameters["loginStyle"], c.style);
        Step(0.5);
        EXPECT_FALSE(Shows(c.button));
    }
}

TEST_F(Choices, TheAreaIsChosenOnceAndSentWithEveryRequest) {
    SetLoginParams({{"gameSvrGrp", {}}});
    Start("kembrid");
    ASSERT_TRUE(RunUntil([&] { return Shows("btAreaOne"); }));
    Step(0.3);
    TakeScreenshot("area");
    Tap("btAreaOne");
    EXPECT_FALSE(Shows("areaTwoLight"));
    Tap("btAreaTwo");
    TapAt({20, 20});
    EXPECT_TRUE(Shows("areaTwoLight"));
    // "btLogin" exists in the popup and, hidden, in the scene below it.
    Tap("btLogin");
    ASSERT_TRUE(RunUntil([&] { return Stage() == Sta_LoginComplete; }));
    EXPECT_EQ(accounts->Requests("/kbLogin.do").at(0), "serverId=1&session=proof of player1&uid=player1");
    EXPECT_EQ(GetLoginParam("gameSvrGrp"), "1");
    Start("kembrid");
    EXPECT_TRUE(RunUntil([&] { return Stage() == Sta_LoginComplete; }));

    int answer = -1;
    Open("uiplayerareachoose", [&](CallArgs args) { answer = static_cast<int>(args[0].Int()); });
    TakeScreenshot("area_settings");
    EXPECT_TRUE(Shows("areaTwoLight"));
    Tap("lyAreaOne");
    Tap("btnClose");  // closing confirms the choice
    EXPECT_EQ(answer, 0);
}

TEST_F(Choices, ServersAreListedByTheLastLoginsAndByAge) {
    script::Table servers = script::Table::New(), closed = script::Table::New();
    for (int id : {3, 7, 10}) servers.Set(id, Server(id));
    for (int opens : {10, 1000}) closed.Set(opens, Server(opens, -1, opens));
    int64_t chosen = 0;
    auto select = [&](CallArgs args) { return script::Value((chosen = args[0].Int()) == 3); };
    Open("uiloginselectserver", servers, script::Table::List({3, 10, 99}), 500, select);
    TakeScreenshot("servers_last");
    const auto second = [this] { return FindWidgetIn(Find("lyServer_2"), "lbTitle")->ScriptText(); };
    EXPECT_EQ(second(), "霜原10");
    Tap("lyServer_2");
    EXPECT_EQ(chosen, 10);
    EXPECT_TRUE(Shows("lyServerList"));  // stays open, since the callback has refused the server
    Tap("lyServer_1");
    Step(0.3);
    EXPECT_FALSE(Shows("lyServerList"));

    Open("uiloginselectserver", servers, script::Table::New(), 500, select);
    TakeScreenshot("servers_all");
    EXPECT_FALSE(Shows("ndTitle"));
    Tap("btClose");
    Step(0.3);

    Open("uiloginselectserver", closed, script::Table::New(), 500, select);
    EXPECT_EQ(second(), "霜原10");  // this server opened at 10, and the time is 500
    chosen = 0;
    Tap("lyServer_1");
    Tap("lyServer_2");
    EXPECT_EQ(chosen, 0);
}
