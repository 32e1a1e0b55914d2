// Finding, founding, joining and running an alliance through its screens.
#include "alliance/allianceworld.h"
#include "app/controls/feedback.h"
#include "app/controls/scenestack.h"
#include "app/models/alliancenews.h"
#include "app/views/city/cityviews.h"
#include "message/alliance.h"
#include "native/tags/people.h"
#include "record/alliance.h"
#include "record/mail.h"
#include "record/player.h"
#include "rules/city/citymgr.h"
#include "rules/social/alliancemanager.h"
#include "rules/social/mailbox.h"
#include "rules/tables/logicglobaldef.h"
#include "script/script.h"

namespace {
struct AllianceScenes : AllianceWorld {};
}  // namespace

TEST_F(AllianceScenes, OpenFromTheEmbassy) {
    CityViews().OpenFuncView(CityMgr::BuildingFunc_Embassy);
    EXPECT_TRUE(Shows("alliance.uimainmember"));
    Tap("btClose");
    LeaveOwn();
    CityViews().OpenFuncView(CityMgr::BuildingFunc_Embassy);
    EXPECT_TRUE(Shows("alliance.uilistbrowse"));
}

TEST_F(AllianceScenes, APlayerFoundsAnAlliance) {
    LeaveOwn();
    AppStatic->enterScene("alliance.uialliancelist", 3);
    Step(0.3);
    Type("names_1", "星星");
    Type("names_2", "a-b");
    const double gold = PlayerRecord()->gold();
    EXPECT_TRUE(Shows("lbFree"));  // the realm's first alliances are free
    TakeScreenshot("alliancecreate");
    Tap("btCreate");
    EXPECT_EQ(TextIn("names_2", "lbError"), GetDesc("请勿包含特殊符号"));
    EXPECT_EQ(RequestCount(MSG_TAG::Guild_Create), 0);

    Type("names_1", "Ironhammer");  // this name is taken
    Type("names_2", "NEW");
    Tap("btCreate");
    ASSERT_TRUE(RunUntil([&] { return TextIn("names_1", "lbError") == GetDesc("名称已被使用"); }));
    Tap("btTab_1");
    Tap("btTab_3");
    EXPECT_EQ(TextIn("names_2", "editText"), "NEW");  // switching tabs keeps the text

    Type("names_1", "星星");
    server.RefuseNext(MSG_TAG::Guild_Create, "休息一下");
    Tap("btCreate");
    ASSERT_TRUE(RunUntil([&] { return ShowsText("休息一下"); }));
    Tap("btCreate");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uialliancemain"); }));
    EXPECT_EQ(OwnAlliance()->tinyName(), "NEW");
    EXPECT_EQ(PlayerRecord()->gold(), gold);
    EXPECT_EQ(Alliances().GetTitle(OwnMembership()), "盟主");
}

TEST_F(AllianceScenes, ANewPriceIsShownBeforeThePlayerPays) {
    LeaveOwn();
    AppStatic->enterScene("alliance.uialliancelist", 3);
    Step(0.3);
    Type("names_1", "星星");
    Type("names_2", "NEW");
    ASSERT_TRUE(Shows("lbFree"));
    const double gold = PlayerRecord()->gold();
    World().DeleteAll<record::guildfreecreate>();
    for (int i = 0; i < LogicGlobalDef.Int("Guild_FreeCreateAmount"); ++i)
        World().Add<record::guild>({});  // alliances of other players
    SyncWorld();
    Tap("btCreate");
    ASSERT_TRUE(RunUntil([&] { return Shows("ndCost"); }));
    const engine::Vec2 place = Find("btCreate").ToWorld({20, 20});
    engine::TheEngine().touches.Began(1, place);  // the second tap of a double tap
    engine::TheEngine().touches.Ended(1, place);
    Step(0.5);
    EXPECT_EQ(RequestCount(MSG_TAG::Guild_Create), 0);
    Tap("btCreate");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uialliancemain"); }));
    EXPECT_EQ(PlayerRecord()->gold(), gold - AllianceManager::CREATE_PRICE);
}

TEST_F(AllianceScenes, AnAllianceThatTheServerDoesntSendIsRequested) {
    LeaveOwn();
    AppStatic->enterScene("alliance.uialliancelist", 3);
    Step(0.3);
    Type("names_1", "星星");
    Type("names_2", "NEW");
    server.quirks = dev::Quirks("asked");
    Tap("btCreate");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uimembernode"); }, 4));
    EXPECT_EQ(OwnAlliance()->tinyName(), "NEW");
}

TEST_F(AllianceScenes, ScriptsCanSendRequests) {
    const script::Table told = script::Table::New();
    script::Evaluate(R"(function(told, alliance)
        local it = AppStatic:getManager("alliance.alliancemanager")
        it:haveAllianceToJoin(function(found) told.found = found end)
        it:ReqAllianceApplyData(alliance, function(applications) told.applications = #applications end)
        it:haveFreeCreate(function(isFree, token)
            told.token = token
            it:ReqAllianceMemberData(alliance, function(members) told.name = members[1].name end)
        end)
    end)",
                     "test")
        .AsFunction()(told, OwnAlliance()->dataId());
    EXPECT_TRUE(RunUntil([&] { return told.Has("name") && told.Has("applications"); }));
    EXPECT_TRUE(told.IsTrue("found"));
    EXPECT_TRUE(told.Has("token"));
    EXPECT_EQ(told.Text("name"), Alliances().GetMemberDataByDevote(OwnAlliance()->dataId())[0]->name());
}

TEST_F(AllianceScenes, ScriptsCanCreateRowsAndFlags) {
    const script::Table told = script::Table::New();
    script::Evaluate(R"(function(told, member)
        told.row = AppStatic:createView("alliance/uiinfonode", member, 4)
        told.flag = AppStatic:createView("alliance.uiflag")
        told.flag:onUpdate({width = 60, height = 70}, 1, 1, 1)
    end)",
                     "test")
        .AsFunction()(told, OwnMembership());
    EXPECT_EQ(FindWidgetIn(*told["row"].As<engine::Node>(), "lbPlace")->ScriptText(), "4");
    EXPECT_EQ(told["flag"].As<engine::Node>()->Children().front()->Position().x, 30);
}

TEST_F(AllianceScenes, TabsSeparateOwnAndOtherCountries) {
    LeaveOwn();
    AppStatic->enterScene("alliance.uialliancelist");
    Step(0.5);
    TakeScreenshot("alliancelist");
    EXPECT_TRUE(RunUntil([&] { return Shows("alliance.uilistnode"); }));
    EXPECT_TRUE(Shows("btTab_3"));
    Tap("btTab_2");
    dynamic_cast<engine::EditBox&>(Find("editSearch")).Type("elm");
    Step(0.2);
    TakeScreenshot("alliancesearch");
    EXPECT_EQ(Text("lbName"), "[ELM] Greenwood");
    dynamic_cast<engine::EditBox&>(Find("editSearch")).Type("xx");
    Step(0.2);
    EXPECT_TRUE(Shows("lbNone") && !Shows("alliance.uilistnode"));

    AppStatic->enterScene("alliance.uialliancelist", 1, 1);
    Step(0.2);
    EXPECT_EQ(Text("lbName"), "[FAR] Far Traders");
}

TEST_F(AllianceScenes, ADoubleTapOpensAnAllianceWithoutJoining) {
    LeaveOwn();
    AppStatic->enterScene("alliance.uialliancelist");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uilistnode"); }));
    Step(1);
    const engine::Vec2 place{260, 172};  // a row of this list; the next screen has a button there
    for (int tap = 0; tap < 2; ++tap) {
        engine::TheEngine().touches.Began(1, place);
        engine::TheEngine().touches.Ended(1, place);
        Step(0.3);
    }
    EXPECT_TRUE(Shows("alliance.uiallianceinfo"));
    EXPECT_EQ(RequestCount(MSG_TAG::Guild_Join), 0);
}

TEST_F(AllianceScenes, TheListReturnsAfterAReconnect) {
    LeaveOwn();
    server.quirks = dev::Quirks("asked");
    AppStatic->enterScene("alliance.uialliancelist");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uilistnode"); }));
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity"); }));
    AppStatic->enterScene("alliance.uialliancelist");
    EXPECT_TRUE(RunUntil([&] { return Shows("alliance.uilistnode"); }));
}

TEST_F(AllianceScenes, JoiningFollowsTheAlliancesRules) {
    LeaveOwn();
    World().FindOrThrow<record::guild>({.dataId = 2}).Set({.memberAmt = Alliances().GetMaxMember(2)});
    SyncWorld();
    for (auto [id, reason] :
         {std::pair(2, "联盟人数已满"), {4, "禁止申请"}, {5, "等级不足"}, {6, "不是相同国家联盟"}}) {
        Visit(id);
        Tap("btJoin");
        EXPECT_TRUE(ShowsText(reason)) << reason;
        EXPECT_EQ(RequestCount(MSG_TAG::Guild_Join), 0);
    }
    Visit(1);  // this alliance reviews applications
    TakeScreenshot("allianceinfo");
    World().FindOrThrow<record::guild>({.dataId = 1}).Set({.presName = "Egbert"});
    server.DelayReply(MSG_TAG::Guild_Request, 0.2);
    Visit(1);
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return Text("lbLeader").find("Egbert") != std::string::npos; }))
        << "the page shows the new leader from the server's reply";
    Tap("btJoin");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("申请成功"); }));
    EXPECT_TRUE(Shows("alliance.uiallianceinfo"));
    EXPECT_EQ(dynamic_cast<engine::Button&>(Find("btJoin")).GetTitle(), "申请加入");
    ASSERT_EQ(RequestAs("Edwin", request::Guild_ApplyOpt{.playerId = PlayerId(), .decision = 1}), "");
    ASSERT_TRUE(RunUntil([] { return !!OwnMembership(); }));
    Step(1);
    EXPECT_TRUE(Shows("alliance.uiallianceinfo")) << "being accepted doesn't close the page";
    LeaveOwn();
    Visit(3);
    Tap("btJoin");
    ASSERT_TRUE(RunUntil([&] { return Shows("alliance.uialliancemain"); }));
    EXPECT_EQ(OwnMembership()->guildId(), 3);
    Visit(1);
    Tap("btJoin");
    EXPECT_TRUE(ShowsText("你已经有联盟了"));
}

// The officers have changed the joining rule while the player reads the alliance's page. The server sends the
// change only on request.
TEST_F(AllianceScenes, JoiningBecomesAnApplicationIfTheRuleHasChanged) {
    LeaveOwn();
    server.quirks = dev::Quirks("asked");
    Visit(3);
    World().FindOrThrow<record::guild>({.dataId = 3}).Set({.joinStyle = JoinStyle::Reviewed});
    Tap("btJoin");
    EXPECT_TRUE(RunUntil([] { return ShowsText("申请成功"); }, 3));
    EXPECT_TRUE(Shows("alliance.uiallianceinfo"));
}

TEST_F(AllianceScenes, MembersArePromotedAndExpelled) {
    OpenTab(1);
    TakeScreenshot("alliancemembers");
    struct {
        int64_t rank, other;
        std::string buttons;
    } cases[] = {{0, 3, "HDK"}, {0, 2, "PDK"}, {0, 1, "PK"}, {3, 3, ""}, {3, 2, "PDK"},
                 {3, 1, "PK"},  {2, 2, ""},    {2, 1, "K"},  {1, 1, ""}, {3, 0, ""}};
    record::guildmember &own = Member(PlayerId()), &other = Member(Id("白鹿"));
    other.Set({.joinTime = 1});
    for (const auto& [rank, others, buttons] : cases) {
        own.Set({.authority = rank});
        other.Set({.authority = others});
        SyncWorld();
        ShowMember(Id("白鹿"));
        std::string shown;
        for (auto [name, sign] :
             {std::pair("btHandOver", 'H'), {"btPromote", 'P'}, {"btDemote", 'D'}, {"btKick", 'K'}})
            if (Shows(name)) shown += sign;
        EXPECT_EQ(shown, buttons) << "rank " << rank << " sees other buttons for rank " << others;
    }
    own.Set({.authority = 3});
    other.Set({.authority = 1});
    SyncWorld();
    ShowMember(Id("白鹿"));
    TakeScreenshot("alliancehint");
    Tap("btPromote");
    EXPECT_TRUE(RunUntil([&] {
        return OneRecord<record::guildmember>({.memPlayerId = Id("白鹿")})->authority() == 2 &&
               ShowsText("成功将白鹿提升为官员");
    }));
    ShowMember(Id("白鹿"));
    Tap("btKick");
    Step(0.4);
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return !OneRecord<record::guildmember>({.memPlayerId = Id("白鹿")}); }));
}

TEST_F(AllianceScenes, ADoubleTapOnPromoteKeepsTheLeader) {
    const int64_t officer = Id("白鹿");
    Member(PlayerId()).Set({.authority = AllianceRank::Leader});
    Member(officer).Set({.authority = AllianceRank::Officer});
    SyncWorld();
    OpenTab(1);
    server.quirks = dev::Quirks("asked,later:2");  // the client doesn't see the first promotion yet
    for (int tap = 0; tap < 2; ++tap) {
        ShowMember(officer);
        if (Shows("btPromote")) Tap(Find("btPromote"));
    }
    EXPECT_TRUE(RunUntil([] { return ShowsText("成功将白鹿提升为副盟主"); }, 6));
    EXPECT_EQ(Member(officer).authority(), AllianceRank::ViceLeader);
    EXPECT_EQ(Member(PlayerId()).authority(), AllianceRank::Leader);
}

TEST_F(AllianceScenes, TwoQuickTapsOnAMemberChangeNoRank) {
    Member(Id("Edwin")).Set({.authority = 1});
    Member(PlayerId()).Set({.authority = 0});
    SyncWorld();
    OpenTab(1);
    const engine::NodePtr name = Find("alliance.uimembernode").Find("lbName");
    const engine::Vec2 place = name->ToWorld({name->GetSize().width + 100, 0});
    for (int tap = 1; tap <= 2; ++tap) {
        engine::TheEngine().touches.Began(1, place);
        engine::TheEngine().touches.Ended(1, place);
        Step(0.15);
    }
    EXPECT_TRUE(Shows("btPromote"));
    EXPECT_EQ(RequestCount(MSG_TAG::Guild_Member), 0);
}

TEST_F(AllianceScenes, AMemberWhoHasLeftCantBeExpelled) {
    const int64_t officer = Id("白鹿");
    ShowMember(officer);
    const engine::Vec2 place = Find("btKick").ToWorld({20, 20});
    ASSERT_EQ(
        dev::Server::SendRequest(Other("白鹿"), request::Guild_Member{.playerId = officer, .operation = 1}),
        "");
    ASSERT_TRUE(RunUntil([&] { return !OneRecord<record::guildmember>({.memPlayerId = officer}); }));
    engine::TheEngine().touches.Began(1, place);
    engine::TheEngine().touches.Ended(1, place);
    Step(0.4);
    EXPECT_FALSE(Shows("btSure"));
}

TEST_F(AllianceScenes, WeeklyDevotionEarnsAChest) {
    Member(PlayerId()).Set({.chest = 2 << 16 | 4});
    SyncWorld();
    OpenTab(1);
    Tap("btChest");
    Step(0.4);
    TakeScreenshot("alliancereward");
    const double gold = PlayerRecord()->gold();
    Tap("btTake");
    EXPECT_TRUE(RunUntil([&] { return !Shows("alliance.uialliancereward"); }));
    EXPECT_GT(PlayerRecord()->gold(), gold);
    EXPECT_FALSE(AllianceNews::IsHaveDevoteReward());
}

TEST_F(AllianceScenes, OnlyHigherRanksChangeNamesAndTexts) {
    Member(PlayerId()).Set({.authority = 1, .weekDevote = 0});
    SyncWorld();
    OpenTab(4);
    Tap("slots_1");
    EXPECT_TRUE(ShowsText("权限不足"));
    Member(PlayerId()).Set({.authority = 3});
    SyncWorld();
    OpenTab(4);
    TakeScreenshot("alliancemanage");
    Tap("slots_1");
    Step(0.4);
    TakeScreenshot("alliancename");
    Type("names_1", "晨光骑士团");
    Type("names_2", "HMR");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return TextIn("names_2", "lbError") == GetDesc("简称已被使用"); }));
    Type("names_2", "DAY");
    server.RefuseNext(MSG_TAG::Guild_Change, "休息一下");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return TextIn("names_1", "lbError") == "休息一下"; }));
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return !Shows("alliance.uinameedit"); }));
    EXPECT_EQ(OwnAlliance()->name() + OwnAlliance()->tinyName(), "晨光骑士团DAY");
    const double gold = PlayerRecord()->gold();
    Tap("slots_1");
    Step(0.4);
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return !Shows("alliance.uinameedit"); }));
    EXPECT_EQ(PlayerRecord()->gold(), gold) << "saving unchanged names costs nothing";

    Tap("slots_2");
    Step(0.4);
    dynamic_cast<engine::EditBox&>(Find("editText")).SetText(std::string(97, 'a'));
    Tap("btSure");
    EXPECT_TRUE(ShowsText(GetDesc("请勿超过{1}个字符", 96)));
    dynamic_cast<engine::EditBox&>(Find("editText")).SetText("早睡\n早起");
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return OwnAlliance()->inDesc() == "早睡\n早起"; }));
}

TEST_F(AllianceScenes, RefusalsAreInThePlayersLanguage) {
    constexpr int notice = 3;
    const std::string refusal = dev::Server::SendRequest(
        *server.FirstLord(),
        TqrNetMsg(MSG_TAG::Guild_Change).Write(1).Write(notice).Write(std::string(97, 'a')));
    SetMultiLanguage("__en");
    FloatMsg(refusal, false);
    EXPECT_TRUE(ShowsText("At most 96 characters"));
    Open("alliance.uinameedit");
    Step(0.4);
    Type("names_1", "GMguild");
    Type("names_2", "HMR");
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return TextIn("names_2", "lbError") == "This short name is taken"; }));
    EXPECT_EQ(TextIn("names_1", "lbError"), "Not allowed: GM");
    SetMultiLanguage("");
}

TEST_F(AllianceScenes, ChangingTheShortNameKeepsANewLongName) {
    Open("alliance.uinameedit");
    Step(0.4);
    World().FindOrThrow<record::guild>({.dataId = OwnAlliance()->dataId()}).Set({.name = "晨光骑士团"});
    SyncWorld();
    Type("names_2", "DAY");
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return !Shows("alliance.uinameedit"); }));
    EXPECT_EQ(OwnAlliance()->name() + OwnAlliance()->tinyName(), "晨光骑士团DAY");
}

TEST_F(AllianceScenes, ApplicantsAreAccepted) {
    const int64_t members = OwnAlliance()->memberAmt();
    for (const char* name : {"Dunstan", "Bellamy", "Hans"})
        EXPECT_EQ(RequestAs(name, request::Guild_Join{.playerId = 0, .guildId = 1}), "");
    EXPECT_TRUE(AllianceNews::IsHaveApply());
    OpenTab(4);
    Tap("slots_5");
    Step(0.4);
    TakeScreenshot("allianceverify");
    const size_t waiting = AllianceManager::Applications(1).size();
    Tap("btAccept");
    EXPECT_TRUE(RunUntil([&] { return AllianceManager::Applications(1).size() == waiting - 1; }));
    EXPECT_EQ(OwnAlliance()->memberAmt(), members + 1);
    Tap("btClose");
    Step(0.4);
    server.RefuseNext(MSG_TAG::Guild_ApplyShow, "休息一下");
    Tap("slots_5");
    EXPECT_TRUE(RunUntil([&] { return Shows("btAccept"); }))
        << "known applicants are shown even if the server refuses the request";
    Step(0.4);
    Tap("btIgnoreAll");
    EXPECT_TRUE(RunUntil([&] { return AllianceManager::Applications(1).empty() && Shows("lbNone"); }));
    Tap("btClose");
    EXPECT_EQ(RequestCount(MSG_TAG::Guild_Change), 0);  // the joining rule is unchanged
    Step(0.4);
    Tap("slots_5");
    Step(0.4);
    Tap("btStyle_2");
    Tap("btStyle_2");  // wraps around to the first choice
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return OwnAlliance()->joinStyle() == JoinStyle::Open; }));
}

TEST_F(AllianceScenes, AnotherOfficersSettingsAreKept) {
    OpenTab(4);
    Tap("slots_5");
    Step(0.4);
    World().FindOrThrow<record::guild>({.dataId = 1}).Set({.joinStyle = JoinStyle::Closed});
    SyncWorld();
    Tap("btMinLevel_2");
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return OwnAlliance()->joinMinLv() > 0; }));
    EXPECT_EQ(OwnAlliance()->joinStyle(), JoinStyle::Closed);
}

TEST_F(AllianceScenes, PlayersAreInvited) {
    OpenTab(4);
    Tap("slots_6");
    ASSERT_TRUE(
        RunUntil([&] { return Shows("btInvite") && AllRecords<record::guildmemrecommond>().size() == 5; }));
    Step(0.4);
    TakeScreenshot("allianceinvite");
    auto& name = dynamic_cast<engine::EditBox&>(Find("editName"));
    auto invite = [&](const char* who) {
        name.SetText(who);
        TapAt(name.ToWorld({640, 28}));  // the button beside the field
    };
    invite("没有人");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("玩家不存在"); }));
    invite("Serah");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("对方已经有联盟了"); }));
    invite("Isolde");
    EXPECT_TRUE(RunUntil([&] { return ShowsText("邀请已发"); }));
    const auto& letter = *Other("Isolde").All<record::mail>().back();
    EXPECT_EQ(RequestAs("Isolde", request::Guild_Join{.playerId = 0, .guildId = 1, .mailId = letter.id()}),
              "");
    EXPECT_EQ(Member(Id("Isolde")).guildId(), 1);
    const auto& letters =
        Other("Isolde").FindOrThrow<record::playermail>({.type = int64_t{MailKind::Letter}});
    EXPECT_EQ(letters.lastMailId(), letters.curMailId()) << "an empty mailbox has no dot";
}

TEST_F(AllianceScenes, AMemberLeaves) {
    OpenTab(4);
    Tap("slots_10");
    Step(0.4);
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return !OwnMembership(); }));
    LeaveOwn();
}

TEST_F(AllianceScenes, AnExpelledMemberIsNotified) {
    const std::string name = OwnAlliance()->name(), leader = OwnAlliance()->presName();
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("worldmap.mapscene") && !scenestack.IsChanging(); }));
    OpenTab(1);
    ASSERT_EQ(RequestAs(leader, request::Guild_Member{.playerId = PlayerId(), .operation = 1}), "");
    EXPECT_TRUE(RunUntil([&] { return !Shows("alliance.uialliancemain") && ShowsText("您被请出了联盟"); }));
    Open("mail.uimail");
    Step(0.5);
    Tap("btTab_4");
    Step(0.5);
    TakeScreenshot("allianceexpelled");
    EXPECT_TRUE(ShowsText("您被请出了联盟" + name));
}

TEST_F(AllianceScenes, AFlagIsChosen) {
    Open("alliance.uiflagedit", script::Table::List({1, 1, 1}),
         Callback([this](CallArgs answer) { chosen = answer[0].AsTable().Numbers(); }));
    Step(0.4);
    for (int i = 1; i <= 3; ++i) {
        engine::Node& row = Find("lyChoice_" + std::to_string(i));
        TapAt(row.ToWorld({430 + 172 * static_cast<float>(i > 2 ? 2 : 1), 87}));
        Step(1);
    }
    TakeScreenshot("allianceflag");
    Tap("btSure");
    EXPECT_EQ(chosen, (std::vector<double>{2, 2, 3}));
}
