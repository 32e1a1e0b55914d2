// The alliance's feed: messages, red packets, loans, building help and notes.
#include "alliance/allianceworld.h"
#include "app/controls/popup.h"
#include "app/models/alliancenews.h"
#include "app/views/alliance/buildinghelp.h"
#include "app/views/alliance/communicate/feeditem.h"
#include "config/city.h"
#include "devserver/features/alliance.h"
#include "devserver/features/feeds.h"
#include "devserver/features/raids.h"
#include "engine/tableview.h"
#include "message/alliance.h"
#include "message/social.h"
#include "native/tags/people.h"
#include "record/alliance.h"
#include "record/goods.h"
#include "record/player.h"
#include "row/army.h"
#include "row/city.h"
#include "rules/city/citymgr.h"
#include "rules/social/alliancemanager.h"
#include "rules/social/loans.h"
#include "rules/tables/logicglobaldef.h"

namespace {
struct AllianceFeed : AllianceWorld {
    void ScrollUp(int times) {
        engine::Node& list = Find("lyList");
        for (int i = 0; i < times; ++i) Drag(list.ToWorld({300, 330}), list.ToWorld({300, 30})), Step(0.6);
    }
    // Adds the same entry to the alliance's feed and to the country's.
    void Post(const char* guildTag, const char* countryTag, dev::Fields fields) {
        fields.push_back({"dataId", 77});
        World().Add(countryTag, fields);
        World().Add(guildTag, fields).Set("guildId", 1);
        SyncWorld();
    }
};
}  // namespace

TEST_F(AllianceFeed, DotsMarkNews) {
    OpenTab(2);
    TakeScreenshot("alliancefeed");
    EXPECT_FALSE(AllianceNews::IsHaveNewCommunicate());
    dynamic_cast<engine::EditBox&>(Find("editTalk")).SetText("大家好[1]");
    server.RefuseNext(MSG_TAG::Guild_TalkCreate, "休息一下");
    Tap("btSend");
    Step(0.5);
    EXPECT_EQ(Text("editTalk"), "大家好[1]");
    Tap("btSend");
    ASSERT_TRUE(RunUntil([&] { return Text("editTalk").empty(); }));
    Step(0.5);
    TakeScreenshot("alliancefeednewest");

    // New lines don't scroll the list away from older ones that the player reads.
    for (int i = 0; i < 20; ++i)
        ASSERT_EQ(RequestAs("白鹿",
                            request::Guild_TalkCreate{.unused = 0, .text = "第" + std::to_string(i) + "天"}),
                  "");
    ScrollUp(2);
    EXPECT_TRUE(Shows("btNewest"));
    TakeScreenshot("alliancefeedoldest");
    Tap("btNewest");
    Step(1);
    EXPECT_FALSE(Shows("btNewest"));

    AppStatic->enterScene("city.uicity");
    engine::Widget* embassy = nullptr;
    ASSERT_TRUE(RunUntil([&] { return (embassy = FindWidgetByText(Scene(), "大使馆")) != nullptr; }));
    const auto calls = [&] { return embassy->Parent()->Find("imgDot")->IsVisible(); };
    EXPECT_FALSE(calls());
    ASSERT_EQ(RequestAs("白鹿", request::Guild_TalkCreate{.unused = 0, .text = "谁来帮我？"}), "");
    EXPECT_TRUE(RunUntil(calls));
    TakeScreenshot("embassycalls");
    Open("city.uihallbuilding", City().BuildingOfFunc(CityMgr::BuildingFunc_Embassy));
    Step(0.4);
    EXPECT_TRUE(Find("btEnter").Find("imgDot")->IsVisible());
    TakeScreenshot("embassydoor");
    Tap("btEnter");
    EXPECT_TRUE(RunUntil([&] { return Shows("alliance.uialliancemain"); }));
}

TEST_F(AllianceFeed, TextTypedWhileSendingIsKept) {
    OpenTab(2);
    auto& box = dynamic_cast<engine::EditBox&>(Find("editTalk"));
    box.Focus();
    engine::TouchDispatcher& keyboard = engine::TheEngine().touches;
    keyboard.textInput("大家好");
    keyboard.DispatchKey("return");
    keyboard.textInput("谁来帮她");
    keyboard.DispatchKey("backspace");  // phone keyboards send backspaces when they change a word
    keyboard.textInput("我？");
    ASSERT_TRUE(RunUntil([] { return !MsgDelegate.IsWaiting(MSG_TAG::Guild_TalkCreate); }));
    EXPECT_EQ(box.GetText(), "谁来帮我？");
}

TEST_F(AllianceFeed, CityNewsOfOtherSeasonsIsHidden) {
    dev::Lord& lord = *server.FirstLord();
    const int64_t season = *lord.RoomOf(dev::Room::Season);
    for (const int64_t where : {season, season + 1})
        dev::Announce(*dev::AllianceOf(lord), 0, "{city}归我们联盟了！入住就能分享产出",
                      {{"city", where == season ? "这里" : "别处"}}, where);
    SyncWorld();
    OpenTab(2);
    EXPECT_TRUE(ShowsText("这里归我们联盟了"));
    EXPECT_FALSE(ShowsText("别处归我们联盟了"));
}

TEST_F(AllianceFeed, RedPacketsAreSentAndGrabbed) {
    World().Add<record::item>({.tmplId = 100, .stack = 1});
    SyncWorld();
    OpenTab(2);
    TakeScreenshot("alliancelines");
    Tap("btRed");
    Step(0.4);
    TakeScreenshot("alliancered");
    In("alliance.uired", "btSend").Click();
    ASSERT_TRUE(
        RunUntil([&] { return AllRecords<record::guildred>().size() == 1 && !Shows("alliance.uired"); }));
    Step(0.5);
    const double gold = PlayerRecord()->gold();
    Tap("btAct");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uiredrecord"); }));
    Step(0.4);
    TakeScreenshot("allianceredrecord");
    EXPECT_GT(PlayerRecord()->gold(), gold);
    EXPECT_TRUE(Shows("lyOwn"));
    Tap("btClose");
    Step(0.4);
    Tap("btAct");  // the packet is taken already, so this tap only opens its record
    Step(0.4);
    EXPECT_TRUE(Shows("alliance.uiredrecord"));
    EXPECT_EQ(RequestCount(MSG_TAG::Country_RedRob), 1);

    // The country's feed has the same packet. It stays marked as taken there after the player has left the
    // alliance.
    LeaveOwn();
    ASSERT_TRUE(RunUntil([] { return AllRecords<record::guildred>().empty(); }));
    engine::TheEngine().RunScene(engine::New<engine::Scene>("country"));
    Open("war.country.uicountrycommunication");
    Step(0.5);
    TakeScreenshot("countryredtaken");
    Tap("btAct");
    Step(0.4);
    EXPECT_TRUE(Shows("alliance.uiredrecord"));
    EXPECT_EQ(RequestCount(MSG_TAG::Country_RedRob), 1);
}

TEST_F(AllianceFeed, PagesOpenEvenIfRecordsAreMissing) {
    const int64_t now = server.FirstLord()->Now();
    Post("guildred", "countryRed", {{"time", now}, {"sendPlayerName", "白鹿"}});
    server.quirks = dev::Quirks("asked");
    OpenTab(2);
    Tap("btAct");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uiredrecord"); }, 3));
    CloseAllSecondaryViews();
    World().DeleteAll<record::guildred>();
    Post("guildborrow", "countryBorrow",
         {{"borrowTime", now + 1},
          {"borrowPlayerId", Id("白鹿")},
          {"borrowPlayerName", "白鹿"},
          {"borrowType", 4},
          {"borrowAmt", 2500}});
    OpenTab(2);
    Tap("btAct");
    EXPECT_TRUE(RunUntil([&] { return Shows("alliance.uip2p"); }, 3));
}

TEST_F(AllianceFeed, HelpedRequestsDisappear) {
    const int64_t now = server.FirstLord()->Now();
    Other("Matilda").FindOrThrow<record::homebuilding>({.tmplId = 102}).Set({.upgradeTime = now + 7200});
    Post("guildbuildinghelp", "countryBuildingHelp",
         {{"helpTime", now - 2000},
          {"endTime", now + 7200},
          {"helpTotleAmount", 5},
          {"helpPlayerId", Id("Matilda")},
          {"helpPlayerName", "Matilda"},
          {"helpBuilding", 102},
          {"helpBuildLv", 9}});
    Open("alliance.uihelp");
    Step(0.4);
    TakeScreenshot("alliancehelp");
    ASSERT_TRUE(Shows("alliance.uihelpnode"));
    Tap("btAct");
    EXPECT_TRUE(RunUntil([&] { return Shows("lbNone"); }));
    EXPECT_TRUE(Shows("btHelpAll"));
    const auto request = OneRecord<record::countryBuildingHelp>();
    EXPECT_TRUE(HasHelped(HelpersOf(*request)));
}

TEST_F(AllianceFeed, APlayerBetweenSeasonsCanHelpAllies) {
    LeaveWar();
    dev::Lord& ally = Other("Matilda");
    auto& building = ally.FindOrThrow<record::homebuilding>({.tmplId = 102});
    server.realm.RunTransaction(ally, [&] {
        building.Set({.upgradeTime = ally.Now() + 7200});
        dev::RequestBuildingHelp(ally, building);
    });
    SyncWorld();
    Open("alliance.uihelp");
    Step(0.4);
    ASSERT_TRUE(Shows("alliance.uihelpnode"));
    Tap("btAct");
    EXPECT_TRUE(RunUntil([&] { return Shows("lbNone"); }));
    Tap("btClose");
    Step(0.4);
    OpenTab(2);
    TakeScreenshot("alliancehelped");
    EXPECT_EQ(Text("lbAmount").substr(0, 1), "1");
    EXPECT_FALSE(Shows("ndPost")) << "a player with a title but without a post shows no post";
    Tap("btAct");
    EXPECT_TRUE(ShowsText("已经协助过该玩家了"));
}

TEST_F(AllianceFeed, TeamsCanBeSentToHelpMembers) {
    dev::Lord& ally = server.realm.FindOrThrow(Id("Oakheart"));
    const int64_t now = server.FirstLord()->Now(),
                  army = ally.Add<row::dsArmy>({.armyPlayerId = ally.playerId()}).id();
    ally.Add<record::raidarmy>({.endTime = now + LogicGlobalDef.Int("Raid_DispatchTime"),
                                .raidPlayerId = ally.playerId(),
                                .dsArmyId = army});
    World().Add<record::guildraidinvite>({.guildId = 1,
                                          .time = now,
                                          .raidPlayerId = Id("Oakheart"),
                                          .raidPlayerName = "Oakheart",
                                          .targetPlayerName = "无名氏"});
    SyncWorld();
    OpenTab(2);
    row::raid& raid = dev::RaidStateOf(*server.FirstLord());
    raid.Set({.assistDispatchTimes = 99});
    SyncWorld();
    Tap("btAct");
    EXPECT_TRUE(ShowsText("已经超过助攻次数上限"));
    raid.Set({.assistDispatchTimes = 0});
    for (auto* team : World().All<record::team>()) team->Set({.status = 3});
    SyncWorld();
    Tap("btAct");
    EXPECT_TRUE(ShowsText("没有空闲的队伍"));
    World().FindOrThrow<record::team>().Set({.status = 0});
    SyncWorld();
    Tap("btAct");
    Step(0.4);
    Tap("panelBG");
    EXPECT_TRUE(RunUntil([&] { return OneRecord<record::raid>()->assistDispatchTimes() == 1; }));
    EXPECT_EQ(ally.FindOrThrow<row::dsArmyteam>({.armyId = army}).armyPlayerId(), PlayerId());
    EXPECT_TRUE(RunUntil(
        [&] {
            return !OneRecord<record::team>({.status = TEAM_STATUS_RAID}) &&
                   !ally.FindOne<record::raidarmy>();
        },
        400))
        << "the teams return home";
}

TEST_F(AllianceFeed, LoansAreRequestedAndGranted) {
    OpenTab(2);
    Tap("btLoan");
    Step(0.4);
    TakeScreenshot("allianceloan");
    Tap("btnMax");
    const LoanRange range = LoanLimit(2);
    Tap("btApply");
    ASSERT_TRUE(RunUntil([&] { return Shows("btCancel"); }));
    EXPECT_EQ(OneRecord<record::countryBorrow>({.borrowPlayerId = PlayerId()})->borrowAmt(), range.most);
    TakeScreenshot("allianceloanwaits");
    Tap("btCancel");
    ASSERT_TRUE(RunUntil([&] { return Shows("btApply"); }));

    for (int i = 0; i < 8; ++i)
        RequestAs("白鹿", request::Guild_TalkCreate{.unused = 0, .text = "谁有石料？"});
    Post("guildborrow", "countryBorrow",
         {{"borrowTime", server.FirstLord()->Now() + 1},
          {"borrowPlayerId", Id("白鹿")},
          {"borrowPlayerName", "白鹿"},
          {"borrowType", 4},
          {"borrowAmt", 2500}});
    OpenTab(2);
    const auto& list = dynamic_cast<engine::TableView&>(*Find("lyList").Children().front());
    const float before = list.MinimumOffset().y;
    const double stone = PlayerRecord()->stone();
    Tap("btAct");  // lends to the member
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uip2pinvest"); }));
    Step(0.4);
    TakeScreenshot("allianceinvest");
    EXPECT_EQ(PlayerRecord()->stone(), stone - 2500);
    EXPECT_GT(list.MinimumOffset().y, before) << "a request that was granted shrinks to one line";
    FeedItems items;
    AddLoan(items, OneRecord<record::guildborrow>());
    ASSERT_EQ(items.size(), 1u);
    EXPECT_EQ(items[0]->notice, "Lord借给了白鹿2500石料");

    LeaveWar();  // between two seasons, only the own alliance can be asked for a loan
    CloseAllSecondaryViews();
    Step(0.4);
    Open("alliance.uip2ploan");
    Tap("btApply");
    ASSERT_TRUE(RunUntil([&] { return Shows("btCancel"); }));
    Tap("btCancel");
    EXPECT_TRUE(RunUntil(
        [&] { return Shows("btApply") && !OneRecord<record::guildborrow>({.borrowPlayerId = PlayerId()}); }));
}

TEST_F(AllianceFeed, NotesAreLeftAndDeleted) {
    RequestAs("Brock", request::Guild_NoteWrite{
                           .playerId = 0, .guildId = 1, .text = "边境那座矿，我们各占一半如何？"});
    Open("alliance.uiguestbook", 1);
    Step(0.4);
    TakeScreenshot("allianceguestbook");
    dynamic_cast<engine::EditBox&>(Find("editNote")).SetText("<b>你好</b>");
    Tap("btSend");
    ASSERT_TRUE(RunUntil([&] { return AllRecords<record::guildnote>({.guildId = 1}).size() == 2; }));
    EXPECT_TRUE(Text("editNote").empty());
    AppStatic
        ->createViewAs<HintBase>("alliance.hintguestbook",
                                 OneRecord<record::guildnote>({.note = "<b>你好</b>"}))
        ->ShowHint({400, 300});
    Step(0.4);
    Tap("btDelete");
    EXPECT_TRUE(RunUntil([&] { return AllRecords<record::guildnote>({.guildId = 1}).size() == 1; }));
    AppStatic->createViewAs<HintBase>("alliance.hintguestbook", OneRecord<record::guildnote>({.guildId = 1}))
        ->ShowHint({400, 300});
    Step(0.4);
    Tap("btProfile");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("查看玩家信息还没做"); }));
}

TEST_F(AllianceFeed, TheGuestbookShowsItsNewestNote) {
    // Writes more notes than the view can show at once.
    for (int i = 0; i < 12; ++i)
        RequestAs("Brock", request::Guild_NoteWrite{.playerId = 0, .guildId = 1, .text = "你好"});
    Open("alliance.uiguestbook", 1);
    const auto showsEnd = [&] {
        return dynamic_cast<engine::ScrollView&>(*Find("lyList").Children().front()).Offset().y == 0;
    };
    EXPECT_TRUE(RunUntil(showsEnd, 3));
    dynamic_cast<engine::EditBox&>(Find("editNote")).SetText("再见");
    Tap("btSend");
    ASSERT_TRUE(RunUntil([&] { return Text("editNote").empty(); }));
    EXPECT_TRUE(RunUntil(showsEnd, 3));
}

TEST_F(AllianceFeed, ALoanGoesToTheRequestThatWasSeen) {
    const auto ask = [&](const std::string& name, int64_t after) {
        World().Add<record::guildborrow>({.guildId = 1,
                                          .borrowTime = server.FirstLord()->Now() + after,
                                          .borrowPlayerId = Id(name),
                                          .borrowPlayerName = name,
                                          .borrowType = 4,
                                          .borrowAmt = 2500});
        SyncWorld();
    };
    ask("白鹿", 1);
    OpenTab(2);
    Step(1);
    const engine::NodePtr first = Find("btAct").Self();
    ask("Hans", 2);
    Step(1);
    const engine::Vec2 place = first->ToWorld({20, 20});
    const auto tap = [&] {
        engine::TheEngine().touches.Began(1, place);
        engine::TheEngine().touches.Ended(1, place);
        Step(0.3);
    };
    ask("Edwin", 3);
    tap();
    EXPECT_EQ(RequestCount(MSG_TAG::Country_BorrowLend), 0)
        << "a tap lends nothing to a request that has just moved under the finger";
    tap();
    EXPECT_EQ(RequestCount(MSG_TAG::Country_BorrowLend), 1);
}
