// Two players, each with the whole client, play in one realm at the same time. Each sees what the other does.
#include "app/controls/hintbase.h"
#include "devserver/economy.h"
#include "devserver/features/warseason.h"
#include "engine/editbox.h"
#include "message/player.h"
#include "record/alliance.h"
#include "record/city.h"
#include "record/player.h"
#include "record/warmap.h"
#include "rules/tables/logicglobaldef.h"
#include "support/otherdevice.h"
#include "support/screentexts.h"
#include "warmap/warmap.h"

namespace {

constexpr int64_t village = 113;
constexpr int feed = 2;  // number of the alliance's tab with the feed
constexpr const char *call = "谁来一起建联盟？", *answer = "算我一个！", *seen = "看到你的部队了";
constexpr const char *threat = "我的部队已经上路了", *defiance = "城墙等着你";
enum MailTab { Reports = 2, Letters = 4 };

struct TwoClients : WarMap {
    void SetUp() override {
        if (OtherDevice::IsChildProcess()) account = "lord bran";
        OtherDevice::ConnectToParent(server.Port());
        WarMap::SetUp();
    }
    void OpenChat() {
        Open("chat.uichatmain", 1);
        Step(0.5);
    }
    void Say(const std::string& text) {
        dynamic_cast<engine::EditBox&>(Find("editTalk")).SetText(text);
        Tap("btSend");
        ASSERT_TRUE(RunUntil([&] { return Text("editTalk").empty(); }));
    }
    bool WillRead(const std::string& text) {  // the other player may take a while
        return RunUntil([&] { return ShowsText(text); }, 100);
    }
    void OpenMails(MailTab tab) {
        CloseAllSecondaryViews();
        Open("mail.uimail");
        Step(0.5);
        Tap("btTab_" + std::to_string(tab));
    }
    void WriteLetter(const std::string& text) {
        Step(0.5);
        dynamic_cast<engine::EditBox&>(Find("editText")).Type(text);
        Tap("btSend");
        ASSERT_TRUE(RunUntil([&] { return !Shows("mail.uimailwrite"); }));
    }
};

}  // namespace

TEST_F(TwoClients, DISABLED_Bran) {
    OpenChat();
    ASSERT_TRUE(WillRead(call));
    Say(answer);
    ASSERT_TRUE(RunUntil([] { return OneRecord<record::guild>({.tinyName = "DUO"}) != nullptr; }, 100));
    AppStatic->enterScene("alliance.uiallianceinfo", OneRecord<record::guild>({.tinyName = "DUO"}));
    Step(0.3);
    Tap("btJoin");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uialliancemain"); }));
    AppStatic->enterScene("alliance.uialliancemain", feed);
    ASSERT_TRUE(RunUntil([&] { return Shows("btAct"); }, 100)) << "a red packet arrives";
    Step(0.5);
    Tap("btAct");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uiredrecord"); }));

    Enter();
    MarchTo(village);
    OpenChat();
    EXPECT_TRUE(WillRead(seen));
}

TEST_F(TwoClients, SeeWhatEachOtherDoes) {
    SetServerTime(TodayAt(12));  // there is a truce at night
    dev::Lord& other = AddCountryman("bran");
    ASSERT_EQ(dev::Server::SendRequest(other, request::Base_Name{.name = "布兰", .isRename = false}), "");
    OtherDevice bran("TwoClients.DISABLED_Bran", server);

    OpenChat();
    Say(call);
    ASSERT_TRUE(WillRead(answer));
    ASSERT_TRUE(ShowsText("布兰"));
    AppStatic->enterScene("alliance.uialliancelist", 3);
    Step(0.3);
    for (auto [field, text] : {std::pair("names_1", "双人同盟"), {"names_2", "DUO"}})
        dynamic_cast<engine::EditBox&>(*FindWidgetIn(Find(field), "editText")).Type(text);
    Tap("btCreate");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uialliancemain"); }));
    AppStatic->enterScene("alliance.uialliancemain", feed);
    ASSERT_TRUE(WillRead("布兰加入了联盟"));
    dev::Give(*server.FirstLord(), {{DROP_TYPE::Item, LogicGlobalDef.Int("Country_RedItemTmplId"), 1}});
    SyncWorld();
    Tap("btRed");
    Step(0.4);
    FindWidgetIn(Find("alliance.uired"), "btSend")->Click();
    ASSERT_TRUE(RunUntil(
        [&] { return OneRecord<record::countryRedTaken>({.takePlayerName = "布兰"}) != nullptr; }, 100));

    AppStatic
        ->createViewAs<HintBase>("alliance.hintmember",
                                 OneRecord<record::guildmember>({.memPlayerId = other.playerId()}))
        ->ShowHint({400, 320});
    Step(0.5);
    Tap("btProfile");
    ASSERT_TRUE(RunUntil([&] { return Shows("player.uiotherplayerprofile"); }));
    EXPECT_TRUE(ShowsText("布兰") && ShowsText("双人同盟"));
    Step(0.5);
    EXPECT_FALSE(Shows("btProfile")) << "the menu doesn't cover the card";
    TakeScreenshot("twoclients_card");
    Open("ranking.uirankingmain");
    EXPECT_TRUE(WillRead("布兰"));
    TakeScreenshot("twoclients_ranking");

    Enter();
    auto marching = [&] {
        return OneRecord<record::wararmy>({.armyPlayerId = other.playerId(), .movePath = "113"});
    };
    ASSERT_TRUE(RunUntil([&] { return marching() != nullptr; }, 100));
    Map().SelectArmy(marching()->dataId(), 0);
    EXPECT_TRUE(RunUntil([&] { return Shows("lbToCityName"); }));
    TakeScreenshot("twoclients_march");
    OpenChat();
    Say(seen);
    EXPECT_TRUE(bran.WaitUntilPassed());
}

TEST_F(TwoClients, DISABLED_BranIsRaided) {
    OpenMails(Letters);
    ASSERT_TRUE(WillRead(threat));
    Tap("btReply");
    WriteLetter(defiance);
    OpenMails(Reports);
    ASSERT_TRUE(RunUntil([&] { return ShowsText("防守失败"); }, 500));
    EXPECT_TRUE(ShowsText("损失资源："));
    TakeScreenshot("twoclients_raided");
}

TEST_F(TwoClients, WriteToEachOtherAndRaid) {
    dev::Lord& other = AddCountryman("bran");
    ASSERT_EQ(dev::Server::SendRequest(other, request::Base_Name{.name = "布兰", .isRename = false}), "");
    dev::LeaveWar(other);  // moves the other player to the enemy's side
    dev::EnterSeason(other, *World().RoomOf(dev::Room::Season));
    dev::JoinWar(other, 2);
    World().FindOrThrow<record::player>().Add(
        {.loginNum = 1});  // the server finds raid targets when this record changes
    SetServerTime(TodayAt(12));  // after the truce
    const auto castle = [] { return OneRecord<record::raidtarget>({.targetPlayerName = "布兰"}); };
    ASSERT_TRUE(RunUntil([&] { return castle() != nullptr; }));
    OtherDevice bran("TwoClients.DISABLED_BranIsRaided", server);

    Open("mail.uimailwrite", 1, "布兰");
    WriteLetter(threat);
    OpenMails(Letters);
    ASSERT_TRUE(WillRead(defiance));
    TakeScreenshot("twoclients_letters");

    CloseAllSecondaryViews();
    Step(0.5);
    const int64_t coin = PlayerRecord()->coin();
    Open("raid.uiinvestigate", castle()->targetPlayerSite());
    Step(0.5);
    Tap("btnAttack");
    Step(0.5);
    Tap("btnDispatch");
    ASSERT_TRUE(RunUntil([&] { return OneRecord<record::raidarmy>() != nullptr; }));
    ASSERT_TRUE(RunUntil([&] { return !OneRecord<record::raidarmy>(); }, 400));
    EXPECT_GT(PlayerRecord()->coin(), coin);
    OpenMails(Reports);
    EXPECT_TRUE(WillRead("掠夺胜利"));
    EXPECT_TRUE(ShowsText("获得资源：") && ShowsText("布兰"));
    TakeScreenshot("twoclients_raid");
    EXPECT_TRUE(bran.WaitUntilPassed());
}
