// Tests the bubble beside the chat button, and developer commands that are typed into the chat.
#include "app/controls/popup.h"
#include "app/controls/reports.h"
#include "app/models/campaignmap/warlayers.h"
#include "app/models/mapnews.h"
#include "app/views/chat/chatcommand.h"
#include "app/views/city/currencybar.h"
#include "engine/editbox.h"
#include "record/country.h"
#include "record/social.h"
#include "rules/clock/servertime.h"
#include "rules/world/mapmanager.h"
#include "support/onlinegame.h"

namespace {
struct ChatBubbleTest : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        Hooks().testServer = true;
        Open("city.uicitymainui");
        clock = ServerTime();
    }
    void TearDown() override {
        AppStatic->ClearConstView();
        Hooks().testServer = false;
        OnlineGame::TearDown();
    }
    void Hear(const std::string& text, int64_t type = 1) {
        World().Add<record::talk>(
            {.type = type, .time = ++clock + 5, .talkPlayerName = "小麦田", .content = text});
        SyncWorld();
    }
    int64_t clock = 0;
};
}  // namespace

TEST_F(ChatBubbleTest, MessagesShowOneAfterAnother) {
    EXPECT_FALSE(Shows("newChatBg"));
    Hear("早上好[1]", 2);
    Hear("有人吗？这里有一个很长很长的句子，它在气泡里需要两行才能写完");
    Step(0.5);
    TakeScreenshot("bubble");
    EXPECT_EQ(Text("lbNewChat"), "小麦田：早上好");
    Step(1.5);
    TakeScreenshot("bubblelong");
    EXPECT_NE(Text("lbNewChat").find("有人吗"), std::string::npos);
    Step(3);
    EXPECT_TRUE(Shows("newChatBg"));  // the last line stays
    Tap("btnChatBG");
    Step(0.4);
    EXPECT_TRUE(Shows("chat.uichatmain"));
    EXPECT_FALSE(Shows("newChatBg"));
}

TEST_F(ChatBubbleTest, TheNextPlayerSeesNoOldMessage) {
    Hear("只给自己人看");
    Step(3);
    ASSERT_TRUE(Shows("newChatBg"));
    DispatchPlayerDataChangeImmediately("playerReset");
    Step(0.1);
    EXPECT_FALSE(Shows("newChatBg"));
}

TEST_F(ChatBubbleTest, AMarkedCityIsAnnouncedToTheCountry) {
    auto& country = World().FindOrThrow<record::warcountry>({.countryId = 1});
    country.Set({.signCityId = 202,
                 .signCityTime = ServerTime() - 601,
                 .signCityCountryId = 2,
                 .signPlayerServantTmplId = 2,
                 .signPlayerName = "老将军"});
    SyncWorld();
    Step(0.3);
    EXPECT_FALSE(Shows("newChatBg"));
    country.Set({.signCityTime = ServerTime() - 590});
    SyncWorld();
    Step(0.5);
    TakeScreenshot("bubblecall");
    EXPECT_NE(Text("lbNewChat").find("不侵略就死亡"), std::string::npos);
    Open("chat.uichatmain", 3);
    Step(0.4);
    TakeScreenshot("chatcall");
    EXPECT_TRUE(Shows("ndTop") && Shows("atkDesc") && !Shows("defDesc"));
}

TEST_F(ChatBubbleTest, ACallDisappearsAfterItsTime) {
    auto& country = World().FindOrThrow<record::warcountry>({.countryId = 1});
    country.Set({.signCityId = 202, .signCityTime = ServerTime() - 599});
    SyncWorld();
    Step(0.5);
    EXPECT_TRUE(Shows("newChatBg"));
    Step(2);
    EXPECT_FALSE(Shows("newChatBg"));
}

TEST_F(ChatBubbleTest, TheCallLeadsToTheCityAndShowsWhatToDo) {
    auto& country = World().FindOrThrow<record::warcountry>({.countryId = 1});
    country.Set({.signCityId = 202, .signCityTime = ServerTime() - 580, .signCityCountryId = 2});
    SyncWorld();
    Step(0.5);
    ASSERT_TRUE(Shows("newChatBg"));
    Tap("btnChatBG");
    ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene"); }, 30));
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
    Step(0.5);
    TakeScreenshot("callfollowed");
    Hear("我来了");
    ASSERT_TRUE(RunUntil([&] { return Shows("newChatBg"); }));
    Step(20);
    EXPECT_TRUE(Shows("newChatBg")) << "other messages stay when the call's time is over";

    TheChatCommand()("Code:ProbeTab14", Scene());
    EXPECT_FALSE(Shows("nodeUi"));
    TheChatCommand()("Code:ProbeTabx", Scene());
    EXPECT_FALSE(Shows("nodeUi"));
    TheChatCommand()("Code:ProbeTab15", Scene());
    EXPECT_TRUE(Shows("nodeUi"));
    ShownWarLayers().reset();
}

TEST_F(ChatBubbleTest, ChatCommandsMoveThePlayer) {
    Open("chat.uichatmain");
    Step(0.4);
    auto place = *Maps().GetPlayerPos();
    struct Case {
        const char* text;
        float x, y;
    };
    for (const Case& c :
         {Case{"Code:SlideWest", -100, 0}, {"Code:GoNorth", 0, 100}, {"Code:SlideFreely-50,20", -50, 20}}) {
        dynamic_cast<engine::EditBox&>(Find("editTalk")).SetText(c.text);
        Tap("btSend");
        auto blink = MapNews().PopBlinkPosition();
        ASSERT_TRUE(blink && blink->point) << c.text;
        EXPECT_EQ(*blink->point, place + engine::Vec2(c.x, c.y)) << c.text;
    }
    for (const char* text : {"Code:SlideWest ", "Code:SlideFreely5", "Code:SlideFreely1,2x"}) {
        dynamic_cast<engine::EditBox&>(Find("editTalk")).SetText(text);
        Tap("btSend");
        EXPECT_FALSE(MapNews().PopBlinkPosition()) << text;
    }
}

TEST_F(ChatBubbleTest, RecordedScreensCanBeReplayed) {
    Open("chat.uichatmain");
    Step(0.4);
    dynamic_cast<engine::EditBox&>(Find("editTalk")).SetText("Code:TryPanelShow");
    Tap("btSend");
    CloseAllSecondaryViews();
    Step(0.5);
    testFuncAry[1]();
    Open("war.warluckybag.uiwarluckybag");
    Step(0.4);
    Tap("btClose");
    Step(0.5);
    ASSERT_FALSE(Shows("war.warluckybag.uiwarluckybag"));
    testFuncAry[2]();
    EXPECT_TRUE(RunUntil([&] { return Shows("war.warluckybag.uiwarluckybag"); }));
    EXPECT_TRUE(RunUntil([&] { return !Shows("war.warluckybag.uiwarluckybag"); }));
    testFuncAry[1]();  // an empty recording
    testFuncAry.clear();
}
