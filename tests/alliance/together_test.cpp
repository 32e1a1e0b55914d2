// Two players of one realm, who log in by turns: what one does shows on the other's screen.
#include "alliance/allianceworld.h"
#include "app/models/campaignmap/warentry.h"
#include "devserver/features/feeds.h"
#include "devserver/features/warseason.h"
#include "message/alliance.h"
#include "message/player.h"
#include "native/tags/war.h"
#include "record/alliance.h"
#include "record/city.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/war/campaignmapmgr.h"

namespace {
struct Together : AllianceWorld {
    void SetUp() override {
        OnlineGame::SetUp();
        ChooseName("艾琳");
        LogInAs("lord friend");
        ChooseName("布兰");
        LogInAs("lord");
        AddCountryman("friend").FindOrThrow<record::player>().Set({.name = "布兰"});
    }
    void ChooseName(const std::string& name) {
        ASSERT_EQ(dev::Server::SendRequest(*server.FirstLord(),
                                           request::Base_Name{.name = name, .isRename = false}),
                  "");
        SyncWorld();
    }
    // Logs in as another player. The previous one stays in the realm.
    void LogInAs(const std::string& name) {
        OnlineGame::TearDown();
        account = name;
        OnlineGame::SetUp();
    }
    void OpenPlayerMails() {
        Open("mail.uimail");
        Step(0.5);
        Tap("btTab_4");
        Step(0.5);
    }
    void Fill(const char* field, const std::string& text) {
        dynamic_cast<engine::EditBox&>(Find(field)).SetText(text);
    }
};
}  // namespace

TEST_F(Together, ANewPlayerCanChooseTheCountryOfFriends) {
    AppStatic->enterScene("alliance.uialliancelist", 3);
    Step(0.3);
    Type("names_1", "双人同盟");
    Type("names_2", "DUO");
    Tap("btCreate");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uialliancemain"); }));
    dev::Lord& founder = *server.FirstLord();
    const int64_t country = War().CountryId();

    LogInAs("lord friend");
    dev::LeaveWar(*server.FirstLord());
    founder.FindOrThrow<record::camCountryInfo>({.countryId = country}).Add({.amount = 5});
    ASSERT_EQ(
        dev::Server::SendRequest(founder, request::Guild_MemInvite{.playerId = PlayerId(), .name = "布兰"}),
        "");
    SyncWorld();
    OpenPlayerMails();
    EXPECT_TRUE(ShowsText("它为国家" + War().GetHomePlaceName(country) + "而战"));
    TakeScreenshot("invited");
    Tap("btJoin");
    EXPECT_TRUE(RunUntil([] { return ShowsText("请先选择这个联盟的国家"); }));
    CloseAllSecondaryViews();
    CheckHaveCountry(Scene(), [] {});
    ASSERT_TRUE(RunUntil([&] {
        return Shows("war.uiwarselectcountry") && server.requests[MSG_TAG::War_SelectCountryInfo] > 0;
    }));
    Step(0.5);
    TakeScreenshot("invited_country");
    const std::string theirs = "country_" + std::to_string(country);
    EXPECT_FALSE(Find(theirs).Find("imgSelect")->IsVisible())
        << "an invitation doesn't preselect the sender's country, or letters could fill it";
    Tap(theirs);
    Tap("btSelect");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.uiwarnextseason"); }));
    EXPECT_EQ(War().CountryId(), country);
    CloseAllSecondaryViews();
    Step(0.5);
    OpenPlayerMails();
    Tap("btJoin");
    EXPECT_TRUE(RunUntil([] { return ShowsText("您已加入联盟"); }));
    EXPECT_TRUE(OneRecord<record::guildmember>({.memPlayerId = PlayerId()}));
}

TEST_F(Together, TwoPlayersShareAnAlliance) {
    Open("mail.uimailwrite", 1, "");
    Step(0.4);
    Fill("editReceiver", "布兰");
    Fill("editText", "一起建个联盟吧？");
    Tap("btSend");
    ASSERT_TRUE(RunUntil([&] { return !Shows("btSend"); }));
    Open("chat.uichatmain", 1);
    Step(0.5);
    Fill("editTalk", "大家好");
    Tap("btSend");
    ASSERT_TRUE(RunUntil([&] { return Text("editTalk").empty(); }));
    AppStatic->enterScene("alliance.uialliancelist", 3);
    Step(0.3);
    Type("names_1", "双人同盟");
    Type("names_2", "DUO");
    Tap("btCreate");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uialliancemain"); }));

    LogInAs("lord friend");
    OpenPlayerMails();
    EXPECT_TRUE(ShowsText("艾琳的来信") && ShowsText("一起建个联盟吧？"));
    Open("mail.uimailwrite", 1, "艾琳");
    Step(0.4);
    Fill("editText", "好，我加入！");
    Tap("btSend");
    ASSERT_TRUE(RunUntil([&] { return !Shows("btSend"); }));
    Open("chat.uichatmain", 1);
    Step(0.5);
    EXPECT_TRUE(ShowsText("大家好"));
    Visit(OneRecord<record::guild>({.tinyName = "DUO"})->dataId());
    Tap("btJoin");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uialliancemain"); }));

    dev::Lord& friendly = *server.FirstLord();
    auto& building = friendly.FindOrThrow<record::homebuilding>();
    server.realm.RunTransaction(friendly, [&] {
        building.Set({.upgradeTime = friendly.Now() + 7200});
        dev::RequestBuildingHelp(friendly, building);
    });

    LogInAs("lord");
    OpenPlayerMails();
    EXPECT_TRUE(ShowsText("布兰的来信") && ShowsText("好，我加入！"));
    OpenTab(1);
    EXPECT_TRUE(ShowsText("布兰"));
    OpenTab(2);
    EXPECT_TRUE(ShowsText("布兰加入了联盟"));
    Open("alliance.uihelp");
    Step(0.4);
    Tap("btAct");
    EXPECT_TRUE(RunUntil([&] { return Shows("lbNone"); }));
}
