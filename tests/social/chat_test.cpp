// Tests the chat and the rankings on the development server.
#include "app/controls/hugelistutil.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/models/chatmgr.h"
#include "app/models/login/loginmanager.h"
#include "app/views/chat/speechcell.h"
#include "devserver/markup.h"
#include "devserver/people.h"
#include "devserver/played.h"
#include "engine/editbox.h"
#include "engine/richtext.h"
#include "message/social.h"
#include "native/tags/people.h"
#include "record/season.h"
#include "record/social.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"
#include "views/changedlayouts.h"

namespace {
struct Chat : OnlineGame {
    void OpenChat(int tab = 1) {
        Open("chat.uichatmain", tab);
        Step(0.5);
    }
    engine::EditBox& Box() { return dynamic_cast<engine::EditBox&>(Find("editTalk")); }
    void Say(const std::string& text) {
        Box().SetText(text);
        Tap("btSend");
    }
    row::dsplayerinfo& Info() {
        return World().FindOrThrow<row::dsplayerinfo>({.infoPlayerId = PlayerIdOf()});
    }
    int64_t PlayerIdOf() { return server.FirstLord()->playerId(); }
    int Sent() { return server.requests[MSG_TAG::Talk_Send]; }
};
}  // namespace

TEST_F(Chat, ASentMessageReturnsAsARecord) {
    OpenChat();
    TakeScreenshot("chat");
    Tap("faceButton");
    Step(0.2);
    TakeScreenshot("chatfaces");
    Tap("Button_3");
    Tap("Button_41");
    EXPECT_EQ(Box().GetText(), "[3][41]");
    Tap("faceButton");
    EXPECT_FALSE(Shows("facePanel"));
    Tap("btSend");
    ASSERT_TRUE(RunUntil([&] { return Box().GetText().empty(); }));
    Step(0.2);
    TakeScreenshot("chatsaid");
    EXPECT_EQ(World().All<record::talk>({.content = "[3][41]"}).size(), 1);

    std::string lines;  // the player's own lines are aligned to the right, including a short last line
    for (int i = 0; i < 30; ++i) lines += "守住城墙";
    Say(lines + "！");
    ASSERT_TRUE(RunUntil([&] { return Box().GetText().empty(); }));
    Step(0.2);
    TakeScreenshot("chatlong");
    auto& list = dynamic_cast<HugeList&>(*Find("nodeTableView").Children().front());
    const auto& said = *list.CellAt(0)->Find<engine::RichText>("labelNote");
    ASSERT_GT(said.Parts().size(), 1u);
    for (const auto& line : said.Parts()) EXPECT_NEAR(line.box.x + line.box.width, said.GetSize().width, 1);
}

// The connection is restored, for example after a phone call has interrupted it.
TEST_F(Chat, AHalfTypedMessageSurvivesAReconnect) {
    const auto& login = GetManager<LoginManager>();
    OpenChat();
    Box().SetText("明天一起出征");
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return login.loginSta != Sta_LoginComplete; }));
    ASSERT_TRUE(RunUntil([&] { return login.loginSta == Sta_LoginComplete && !scenestack.IsChanging(); }));
    for (const char* typed : {"明天一起出征", ""}) {
        CloseAllSecondaryViews();
        Step(1);
        OpenChat();
        EXPECT_EQ(Box().GetText(), typed);
        Box().SetText("");
    }
}

TEST_F(Chat, PartsOfAMessageCanBePlacedSeparately) {
    ChangedLayouts layouts;
    layouts.Put("ui/alln/alln_guestbook_node.csb", R"(<Node w="684" h="79" anchor="0 0" x="0" y="0">
  <Node name="#nodePos" x="0" y="0">
    <Panel name="#imageBubble_1" pic="art/speech.png" slice="14" x="300" y="40" w="60" h="60"/>
    <Panel name="#imageBubble_2" pic="art/speech.png" slice="14" x="300" y="40" w="60" h="60"/>
    <Image name="#imageArrow_1" pic="art/speecharrow.png" x="80" y="40"/>
    <Image name="#imageArrow_2" pic="art/speecharrow.png" x="600" y="40" scaleX="-1"/>
    <Node name="#nodeFlag" x="40" y="40" scale="0.5"/>
    <Node name="#ndSameWar" x="40" y="10">
      <Text name="#lbSameWar" size="16" x="0" y="0">A</Text> <Text name="#lbNotSameWar" size="16" x="0" y="0">B</Text>
    </Node>
    <Node name="#nodeName" x="100" y="60">
      <Text name="#labelTinyName" size="18" anchor="0 0.5" x="0" y="0">[{1}]</Text>
      <Text name="#labelName" size="18" x="0" y="0"/>
    </Node>
    <Rich name="#labelNote" size="36" scale="0.5" color="ink" anchor="0 1" x="100" y="40"/>
  </Node>
  <Text name="#labelTime" size="17" x="342" y="60">{1} {2}</Text>
</Node>)");
    World().Add<record::talk>({.type = 1,
                               .time = ServerTime() - 60,
                               .talkPlayerId = 77,
                               .talkPlayerName = "Ann",
                               .content = "守住城墙",
                               .talkParam = "1",
                               .countryId = 1});
    SyncWorld();
    OpenChat();
    ASSERT_TRUE(RunUntil([&] { return ShowsText("Ann"); }));
    Step(0.3);
    TakeScreenshot("chat_artists");
    auto& list = dynamic_cast<HugeList&>(*Find("nodeTableView").Children().front());
    const auto box = [&](const char* name) { return list.CellAt(0)->Find(name)->WorldBox(); };
    const engine::Rect country = box("labelTinyName"), name = box("labelName"), bubble = box("imageBubble_1"),
                       words = box("labelNote");
    EXPECT_GE(country.x - bubble.x, 24) << "the badge of the office stands before the country";
    EXPECT_GE(name.x, country.Right());
    for (const engine::Rect& part : {country, name, words})
        EXPECT_EQ(part.Intersection(bubble).height, part.height) << "a part must lie inside the bubble";
    EXPECT_GE(box("labelTime").y, bubble.Top());
}

TEST_F(Chat, OnlyMessagesOfServerLordsAreTranslated) {
    dev::AddServerLords(server.realm);
    const auto lords = server.realm.Lords();
    const auto played =
        std::ranges::find_if(lords, [](dev::Lord* lord) { return lord->FindOne<row::played>(); });
    const std::string line = "城墙终于修到五级了！",
                      praise = dev::Markup("恭喜{name}升到{level}级！", {{"name", "Ann"}, {"level", "5"}});
    for (const std::string& text : {line, praise})
        ASSERT_TRUE(dev::SendRequest(**played, request::Talk_Send{.type = 1, .icon = "", .text = text}));
    OpenChat();
    EXPECT_TRUE(ShowsText(line) && ShowsText("恭喜Ann升到5级！"));
    Tap("btClose");
    Step(0.5);
    SetMultiLanguage("__en");
    OpenChat();
    TakeScreenshot("chatenglish");
    EXPECT_TRUE(ShowsText("My walls are at level five at last!") && ShowsText("Well done, Ann: level 5!"));
    EXPECT_FALSE(ShowsText(line));
    Say(line);
    ASSERT_TRUE(RunUntil([&] { return Box().GetText().empty(); }));
    Step(0.2);
    EXPECT_TRUE(ShowsText(line)) << "typed text isn't translated";
    Say("五级<rep val=\"1=2\"/>");
    ASSERT_TRUE(RunUntil([&] { return Box().GetText().empty(); }));
    Step(0.2);
    EXPECT_TRUE(ShowsText("五级＜rep val=\"1=2\"/>")) << "markup that a player types isn't applied";
    SetMultiLanguage("");
}

TEST_F(Chat, PermissionToWriteIsCheckedBeforeSending) {
    OpenChat();
    server.RefuseNext(MSG_TAG::Talk_Send, "您已被禁言");
    Say("你好");
    ASSERT_TRUE(RunUntil([&] { return Sent() == 1 && !MsgDelegate.IsWaiting(MSG_TAG::Talk_Send); }));
    EXPECT_EQ(Box().GetText(), "你好");  // the text is kept for another try
    script::Table rules = GetManager<ChatMgr>().GetChatCofig();
    const int64_t lowest = rules.Int("limitLevel");
    rules.Set("limitLevel", World().FindOrThrow<record::player>().level() + 1);
    Tap("btChatType_2");  // this channel has no minimum level
    Step(0.2);
    Tap("btChatType_1");
    rules.Set("limitLevel", lowest);
    Say("你好");
    EXPECT_EQ(Box().GetText(), "");
    Tap("btChatType_2");
    Step(0.2);
    Say("你好");
    ASSERT_TRUE(RunUntil([&] { return Sent() == 2; }));
    Say("");
    Info().Set({.name = ""});
    SyncWorld();
    Say("你好");
    Say("Code:nothing");
    EXPECT_EQ(Box().GetText(), "Code:nothing");
    Step(0.3);
    EXPECT_EQ(Sent(), 2);
}

TEST_F(Chat, TodayAndYesterdayAreShownAsWords) {
    OpenChat(3);
    TakeScreenshot("chatcountry");
    int64_t now = ServerTime(), day = 86400;
    auto [today, hour] = FormatTalkTime(now);
    EXPECT_EQ(today, "今天");
    EXPECT_EQ(hour.size(), 5);
    EXPECT_EQ(FormatTalkTime(now - day).first, "昨天");
    EXPECT_EQ(FormatTalkTime(now - 2 * day).first.size(), 10);
    EXPECT_GT(SpeechCell::CalculateCellSize(std::string(200, 'w'), true).height,
              SpeechCell::CalculateCellSize("w", true).height);
    EXPECT_EQ(
        SpeechCell::CalculateCellSize("w", true).height - SpeechCell::CalculateCellSize("w", false).height,
        23);
}

TEST_F(Chat, AnnouncementsAreListed) {
    const char* const texts[] = {"服务器维护已经结束，祝各位领主武运昌隆。", "恭喜铁血丹心获得了传说英雄！"};
    for (const char* text : texts)
        World().Add<record::notice>({.startTime = ServerTime() + 900, .content = text});
    SyncWorld();
    OpenChat(4);
    TakeScreenshot("chatnotices");
    for (const char* text : texts) EXPECT_TRUE(ShowsText(text)) << text;
}

TEST_F(Chat, RankingsShowTheBestAndThePlayer) {
    dev::AddServerLords(server.realm);
    // The player ranks above two others of the same level.
    World().FindOrThrow<record::player>().Set({.exp = 900});
    SyncWorld();
    auto open = [&] {
        Open("ranking.uirankingmain");
        ASSERT_TRUE(RunUntil([&] { return Shows("ranking.uirankingmainpersonalnode"); }));
        Step(0.4);
    };
    open();
    TakeScreenshot("ranking");
    EXPECT_TRUE(FindWidgetByText(Scene(), "我的排名：16"));
    EXPECT_FALSE(Shows("btTab_2"));
    Tap("btClose");
    Step(0.5);

    constexpr int64_t thirdWarLevel = 3;  // power is ranked from this war level on
    World().FindOrThrow<record::wartime>().Set({.warTmplId = thirdWarLevel});
    Info().Set({.teamFightPowerHistroy = 9000000});
    SyncWorld();
    open();
    Tap("btTab_2");
    ASSERT_TRUE(RunUntil([&] { return FindWidgetByText(Scene(), "我的排名：1") != nullptr; }));
    TakeScreenshot("rankingpower");
    EXPECT_TRUE(ShowsText("历史最高战力：9000000"));
}

TEST_F(Chat, NewMessagesDontScrollAwayFromOlderOnes) {
    auto hear = [&](int64_t time) { World().Add<record::talk>({.type = 1, .time = time, .content = "[5]"}); };
    const int64_t first = ServerTime() - 60;
    for (int i = 0; i < 20; ++i) hear(first + i);
    SyncWorld();
    OpenChat();
    auto& list = dynamic_cast<HugeList&>(*Find("nodeTableView").Children().front());
    EXPECT_FALSE(Shows("scrollToBottom"));
    Drag({560, 450}, {560, 200});
    ASSERT_TRUE(RunUntil([&] { return Shows("scrollToBottom") && !list.CellAt(0); }));
    Step(2);  // scrolling comes to rest
    int read = 0;
    while (!list.CellAt(read)) ++read;
    const float place = list.CellAt(read)->ToWorld({}).y;
    hear(first + 20);
    SyncWorld();
    EXPECT_NEAR(list.CellAt(read + 1)->ToWorld({}).y, place, 0.1);
    Tap("scrollToBottom");
    EXPECT_TRUE(RunUntil([&] { return list.CellAt(0) && !Shows("scrollToBottom"); }));
}
