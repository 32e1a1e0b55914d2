#include "channel/channel.h"

#include "app/controls/component/scenestack.h"
#include "app/models/login/savedlogin.h"

namespace {
struct ChannelLogin : ChannelGame {};
}  // namespace

TEST_F(ChannelLogin, TheKitsUserEntersTheGameWithOnePress) {
    Start("pelmoIOS");
    ASSERT_TRUE(Until([&] { return Stage() == Sta_PlatBeforeLogin; }));
    Step();
    EXPECT_EQ(Text("lbDesc"), "平台登录中...");
    EXPECT_FALSE(Shows("accountBg"));
    Shot("channel_login");
    ASSERT_TRUE(Until([&] { return Stage() == Sta_LoginComplete; }));
    Step(0.1);
    Shot("channel_ready");
    Shot("channel_ready_tablet", {1024, 768});
    EXPECT_EQ(accounts->Requests("/iospelmoLogin.do"),
              std::vector<std::string>{"serverId=0&token=proof of player1&userid=player1"});
    EXPECT_TRUE(Shows("btLogin"));  // only the player enters the game
    EnterGame();
    EXPECT_EQ(GetLoginParam("account"), "iospelmo_player1");
    EXPECT_EQ(GetLoginParam("ip"), "localhost");
}
