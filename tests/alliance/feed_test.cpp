// What members say, give, lend and build together.
#include "alliance/allianceworld.h"
#include "app/models/alliance/alliancenews.h"
#include "app/views/alliance/buildinghelp.h"
#include "app/views/alliance/communicate/feeditem.h"
#include "rules/social/alliancemanager.h"
#include "rules/social/loans.h"

namespace {
struct AllianceFeed : AllianceWorld {
    void ScrollUp(int times) {
        engine::Node& list = Find("lyList");
        for (int i = 0; i < times; ++i) Drag(list.ToWorld({300, 330}), list.ToWorld({300, 30})), Step(0.6);
    }
    // Leaves nothing but lines in the feed, and what is named here.
    void OnlyShow(const std::string& kept) {
        for (const char* tag :
             {"guildred", "guildraidinvite", "guildraiddefinvite", "guildborrow", "guildbuildinghelp"})
            for (dev::Row* row : World().All(tag))
                if (tag != kept) World().Delete(*row);
        SyncWorld();
    }
};
}  // namespace

TEST_F(AllianceFeed, TellsWhatIsNew) {
    OpenTab(2);
    Shot("alliancefeed");
    EXPECT_FALSE(AllianceNews::IsHaveNewCommunicate());
    dynamic_cast<engine::EditBox&>(Find("editTalk")).SetText("大家好[1]");
    server.RefuseNext(MSG_TAG::Guild_TalkCreate, "休息一下");
    Tap("btSend");
    Step(0.5);
    EXPECT_EQ(Text("editTalk"), "大家好[1]");
    Tap("btSend");
    ASSERT_TRUE(Until([&] { return Text("editTalk").empty(); }));
    Step(0.5);
    Shot("alliancefeednewest");

    // Older lines come as the player scrolls up, until there are none.
    EXPECT_EQ(Asked(MSG_TAG::Guild_TalkRequest), 0);
    ASSERT_TRUE(Until(
        [&] {
            return ScrollUp(1),
                   OneRecord("guildtalk", {{"dataId", 1}}) || GetRecord("guildtalk", 1) != nullptr;
        },
        20));
    ScrollUp(6);
    EXPECT_EQ(Asked(MSG_TAG::Guild_TalkRequest), 2);
    EXPECT_TRUE(Shows("btNewest"));
    Shot("alliancefeedoldest");
    Tap("btNewest");
    Step(1);
    EXPECT_FALSE(Shows("btNewest"));
}

TEST_F(AllianceFeed, RedPacketsAreSentAndGrabbed) {
    World().Add("item", {{"tmplId", 100}, {"stack", 1}});
    OnlyShow("");
    OpenTab(2);
    Shot("alliancelines");
    Tap("btRed");
    Step(0.4);
    Shot("alliancered");
    In("alliance.uired", "btSend").Click();
    ASSERT_TRUE(Until([&] { return AllRecords("guildred").size() == 1 && !Shows("alliance.uired"); }));
    Step(0.5);
    const double gold = NeedPlayer()->Number("gold");
    Tap("btAct");
    ASSERT_TRUE(Until([&] { return Shows("alliance.uiredrecord"); }));
    Step(0.4);
    Shot("allianceredrecord");
    EXPECT_GT(NeedPlayer()->Number("gold"), gold);
    EXPECT_TRUE(Shows("lyOwn"));
    Tap("btClose");
    Step(0.4);
    Tap("btAct");  // now it leads to the record alone
    Step(0.4);
    EXPECT_TRUE(Shows("alliance.uiredrecord"));
    EXPECT_EQ(Asked(MSG_TAG::Country_RedRob), 1);
}

TEST_F(AllianceFeed, HelpEndsWhenItIsDone) {
    Open("alliance.uihelp");
    Step(0.4);
    Shot("alliancehelp");
    ASSERT_TRUE(Shows("alliance.uihelpnode"));
    Tap("btAct");
    EXPECT_TRUE(Until([&] { return Shows("lbNone"); }));
    Tap("btHelpAll");
    EXPECT_TRUE(Until([&] { return Floated("没有可以协助的请求"); }));
    const RecordPtr request = OneRecord("countryBuildingHelp");
    EXPECT_TRUE(HasHelped(Helpers(*request)));
}

TEST_F(AllianceFeed, TeamsGoToHelpMembers) {
    OnlyShow("guildraidinvite");
    OpenTab(2);
    dev::Row& raid = World().Add("raid", {{"raidPlayerId", PlayerId()}, {"assistDispatchTimes", 99}});
    SyncWorld();
    Tap("btAct");
    EXPECT_TRUE(Floated("已经超过助攻次数上限"));
    raid.Set("assistDispatchTimes", 0);
    for (dev::Row* team : World().All("team")) team->Set("status", 3);
    SyncWorld();
    Tap("btAct");
    EXPECT_TRUE(Floated("没有空闲的队伍"));
    World().Must("team").Set("status", 0);
    SyncWorld();
    Tap("btAct");
    Step(0.4);
    Tap("panelBG");
    EXPECT_TRUE(Until([&] { return !OneRecord("guildraidinvite"); }));
    EXPECT_EQ(OneRecord("raid")->Int("assistDispatchTimes"), 1);
}

TEST_F(AllianceFeed, LoansAreAskedForAndGranted) {
    Open("alliance.uip2p");
    Step(0.4);
    Shot("allianceloan");
    Tap("btnMax");
    const LoanRange range = LoanLimit(2);
    Tap("btApply");
    ASSERT_TRUE(Until([&] { return Shows("btCancel"); }));
    EXPECT_EQ(OneRecord("countryBorrow", {{"borrowPlayerId", PlayerId()}})->Int("borrowAmt"), range.most);
    Shot("allianceloanwaits");
    Tap("btCancel");
    ASSERT_TRUE(Until([&] { return Shows("btApply"); }));

    OnlyShow("guildborrow");
    OpenTab(2);
    const double stone = NeedPlayer()->Number("stone");
    Tap("btAct");  // the newest entry is a member's loan
    ASSERT_TRUE(Until([&] { return Shows("alliance.uip2pinvest"); }));
    Step(0.4);
    Shot("allianceinvest");
    EXPECT_EQ(NeedPlayer()->Number("stone"), stone - 2500);
    FeedItems items;
    AddLoan(items, OneRecord("guildborrow"));
    ASSERT_EQ(items.size(), 1u);
    EXPECT_EQ(items[0]->notice, "新领主借给了白鹿2500石料");
}

TEST_F(AllianceFeed, NotesAreLeftAndDeleted) {
    Open("alliance.uiguestbook", 1);
    Step(0.4);
    Shot("allianceguestbook");
    dynamic_cast<engine::EditBox&>(Find("editNote")).SetText("<b>你好</b>");
    Tap("btSend");
    ASSERT_TRUE(Until([&] { return AllRecords("guildnote", {{"guildId", 1}}).size() == 4; }));
    EXPECT_TRUE(Text("editNote").empty());
    AppStatic
        ->createViewAs<HintBase>("alliance.hintguestbook", OneRecord("guildnote", {{"note", "<b>你好</b>"}}))
        ->ShowHint({400, 300});
    Step(0.4);
    Tap("btDelete");
    EXPECT_TRUE(Until([&] { return AllRecords("guildnote", {{"guildId", 1}}).size() == 3; }));
}
