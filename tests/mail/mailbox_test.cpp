// Tests the mailbox, with mails from the development server.
#include <regex>

#include "app/controls/messagedelegate.h"
#include "app/views/mail/mailtime.h"
#include "devserver/features/mail.h"
#include "engine/audio.h"
#include "engine/editbox.h"
#include "native/tags/people.h"
#include "record/alliance.h"
#include "record/mail.h"
#include "record/player.h"
#include "rules/social/battlereport.h"
#include "rules/social/battlesummary.h"
#include "rules/social/mailbox.h"
#include "support/examples.h"
#include "support/onlinegame.h"
#include "support/screentexts.h"

namespace {
struct Mailbox : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        ShowExamples(*server.FirstLord(), exampleMails);
        SyncWorld();
    }
    void OpenBox() {
        Open("mail.uimail");
        AwaitPage();
    }
    // Waits until the mailbox has received older mails. Touches are off meanwhile.
    void AwaitPage() {
        Step(0.4);
        ASSERT_TRUE(RunUntil([] { return !MsgDelegate.IsWaiting(MSG_TAG::Mail_Request); }));
        Step(0.1);
    }
    record::mail& Mail(int64_t type, int64_t time) {
        return World().Add<record::mail>({.type = type, .time = time});
    }
    int RequestCount(int tag) { return server.requests[tag]; }
};
}  // namespace

TEST_F(Mailbox, AMailCanBeDeletedOnceItsRewardsAreTaken) {
    // Leaves only one mail's button to tap.
    World().Delete(World().FindOrThrow<record::mail>({.dataId = 12}));
    World().Delete(World().FindOrThrow<record::dsmail>());
    World().Add<record::mailexitemparam>(
        {.mailId = 11,
         .val =
             "{lostDrops={{type=1,param=3,amount=200}}, fieldId=1, atkTeam={{playerId=1}}, defTeam={{playerId=2}}, "
             "defDead={{{soldierTmplId=1101,deadAmount=3}}}}"});
    World().FindOrThrow<record::mail>({.dataId = 11}).Set({.icon = 3});
    SyncWorld();
    OpenBox();
    TakeScreenshot("mailbox");
    EXPECT_TRUE(Shows("lyDrops_2") && !Shows("lyDrops_1"));
    EXPECT_TRUE(ShowsText("守方损失") && !ShowsText("攻方损失"));
    ASSERT_TRUE(RunUntil([&] { return RequestCount(MSG_TAG::Mail_Read) == 1; }));
    double coin = PlayerRecord()->coin();
    int64_t first = MailsOfTab(1).front()->dataId();
    Tap("btTake");
    ASSERT_TRUE(RunUntil([&] { return GetRecord<record::mail>(first)->status() == 1; }));
    EXPECT_EQ(PlayerRecord()->coin(), coin + 5000);
    Step(2);
    TakeScreenshot("mailtaken");
    Tap("btDelete");
    EXPECT_TRUE(RunUntil([&] { return MailsOfTab(1).empty(); }));
}

TEST_F(Mailbox, TheMailboxOpensAtTheTabWithNewMail) {
    World().FindOrThrow<record::playermail>({.type = 3}).Set({.lastMailId = 11});
    SyncWorld();
    OpenBox();
    TakeScreenshot("mailletters");
    EXPECT_TRUE(Shows("btDeleteAll"));
    Tap("btDeleteAll");
    Step(0.4);
    dev::Send(*server.FirstLord(), {.kind = MailKind::Letter, .name = "安娜", .text = "你好"});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return !Shows("btSure"); }))
        << "the question about deleting closes when an unread letter comes";
    Step(0.4);
    Tap("btDeleteAll");
    Step(0.4);
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return MailsOfTab(4).empty(); }));
    EXPECT_FALSE(MailsOfTab(1).empty());
    EXPECT_FALSE(HasNewMail(MailKind::Letter));
}

TEST_F(Mailbox, AMailIsNewForOneMinute) {
    EXPECT_EQ(MailAge(ServerTime() - 60), "刚刚");
    EXPECT_EQ(MailAge(ServerTime() - 61), "1分前");
}

TEST_F(Mailbox, TheOlderMailboxMarksNoMailAsReadOnItsFirstTab) {
    AppStatic->createView("mail.uimailmain", Scene().Self());
    Step(0.4);
    ASSERT_TRUE(RunUntil([] { return MsgDelegate.GetWaitingDesc().empty(); }));
    TakeScreenshot("mailearlier");
    EXPECT_EQ(RequestCount(MSG_TAG::Mail_Read), 0);
    Tap("btTab_3");
    EXPECT_TRUE(RunUntil([&] { return RequestCount(MSG_TAG::Mail_Read) == 1; }));
}

TEST_F(Mailbox, AMailCanBeAnswered) {
    World().FindOrThrow<record::playermail>({.type = 3}).Set({.lastMailId = 11});
    SyncWorld();
    OpenBox();
    auto type = [&](const char* field, const char* text) {
        dynamic_cast<engine::EditBox&>(Find(field)).SetText(text);
    };
    Tap("btReply");
    Step(0.4);
    TakeScreenshot("mailwrite");
    EXPECT_EQ(Text("editReceiver"), PlayerRecord()->name());
    Tap("btSend");
    EXPECT_EQ(RequestCount(MSG_TAG::Mail_Write), 0);  // the text is empty
    type("editText", "好的");
    type("editReceiver", "无名");
    using engine::TheAudio;
    const std::string bad = "audio/sound/base/float_err.mp3", good = "audio/sound/base/float_suc.mp3";
    for (const std::string& sound : {bad, good}) TheAudio().UnloadEffect(sound);
    Tap("btSend");
    ASSERT_TRUE(RunUntil([&] {
        return RequestCount(MSG_TAG::Mail_Write) == 1 && !MsgDelegate.IsWaiting(MSG_TAG::Mail_Write);
    }));
    Step(0.5);
    EXPECT_EQ(Text("FloatMsg"), "玩家不存在");
    EXPECT_TRUE(TheAudio().IsLoaded(bad) && !TheAudio().IsLoaded(good)) << "a refusal has a sound of its own";
    ASSERT_TRUE(Shows("btSend"));
    type("editReceiver", PlayerRecord()->name().c_str());
    Tap("btSend");
    ASSERT_TRUE(RunUntil([&] { return !Shows("btSend"); }));
    EXPECT_EQ(MailsOfTab(4).front()->Text("desc"), "好的");
    server.RefuseNext(MSG_TAG::Mail_Delete, "稍后再试");
    Tap("btDelete");
    ASSERT_TRUE(RunUntil([&] { return TheAudio().IsLoaded(good); }))
        << "the deletion sounds like a success, since its reply can't tell a refusal";
}

// A mail from a player can't look like an official one, and none of its text is lost.
TEST_F(Mailbox, AMailIsShownAsItWasTyped) {
    World().DeleteAll<record::mail>();
    World().FindOrThrow<record::player>().Set({.name = "<b>Al"});
    SyncWorld();
    const std::string typed =
        "Go if a<b and c>d. <font color=\"#ff0000\" size=\"40\">SYSTEM</font> &amp; <Dawn> [1]";
    dev::Server::SendRequest(*server.FirstLord(),
                             TqrNetMsg(MSG_TAG::Mail_Write).Write(0).Write(1).Write("<b>Al").Write(typed));
    Mail(MailKind::Letter | LetterKind::Invitation << 8, 1)
        .Set({.desc = "&lt;font color='#ff0000'&gt;来吧&lt;/font&gt;"});
    OpenBox();
    Tap("btTab_4");
    AwaitPage();
    TakeScreenshot("mailtyped");
    EXPECT_TRUE(ShowsText("<b>Al的来信"));
    EXPECT_TRUE(
        ShowsText("Go if a<b and c>d. <font color=\"#ff0000\" size=\"40\">SYSTEM</font> &amp; <Dawn> "));
    EXPECT_TRUE(ShowsText("来吧") && !ShowsText("<font color='"))
        << "the markup of the system's own letters is applied";
    Scene().RemoveAllChildren();  // the search for markup at the test's end would find this mail
}

// The draft of a mail survives a lost connection, although its scene is closed.
TEST_F(Mailbox, ADraftSurvivesALostConnection) {
    Open("mail.uimailwrite", 1, "无名");
    Step(0.4);
    dynamic_cast<engine::EditBox&>(Find("editText")).SetText("明天一起出征");
    server.DelayReply(MSG_TAG::Mail_Write, 100);
    for (const bool isSent : {false, true}) {
        if (isSent) Tap("btSend");
        ASSERT_TRUE(RunUntil([&] { return MsgDelegate.IsWaiting(MSG_TAG::Mail_Write) == isSent; }));
        server.DropConnections();
        ASSERT_TRUE(RunUntil([&] { return !Shows("btSend"); }));
        ASSERT_TRUE(RunUntil([&] { return Shows("btSend"); }));
        EXPECT_EQ(ShowsText("信件可能没有送达"), isSent);
        Step(0.5);
        TakeScreenshot("mailagain");
        EXPECT_EQ(Text("editText"), "明天一起出征");
        EXPECT_EQ(Text("editReceiver"), "无名");
    }
    Tap("btClose");
    Step(1);
    EXPECT_FALSE(Shows("btSend")) << "a draft that the player has discarded stays closed";
}

TEST_F(Mailbox, AnAllianceMemberCanBeChosenAsRecipient) {
    int64_t player = server.FirstLord()->playerId();
    struct Member {
        int64_t player, guild, authority;
        const char* name;
    };
    for (auto* member : World().All<record::guildmember>()) World().Delete(*member);
    for (const Member& m :
         {Member{player, 5, 1, "我"}, {1, 5, 1, "新人"}, {2, 6, 1, "外人"}, {3, 5, 3, "副手"}})
        World().Add<record::guildmember>({.memPlayerId = m.player,
                                          .guildId = m.guild,
                                          .name = m.name,
                                          .level = 9,
                                          .authority = m.authority});
    SyncWorld();
    Open("mail.uimailwrite", 1, "");
    Step(0.4);
    Tap("btContacts");
    Step(0.5);
    TakeScreenshot("mailcontacts");
    EXPECT_EQ(Text("lbName"), "副手");  // listed above newer members
    Tap("mail.uimailcontractnode");
    Step(0.5);
    EXPECT_EQ(Text("editReceiver"), "副手");
    EXPECT_FALSE(Shows("contactsBg"));
}

TEST_F(Mailbox, BattleReportsTakeThePlayersSide) {
    OpenBox();
    Tap("btTab_2");
    AwaitPage();
    TakeScreenshot("mailbattles");
    struct Case {
        const char* record;
        bool won, defended;
        size_t teams;
    };
    std::string own = "playerId=" + std::to_string(PlayerId()), dead = "{{soldierTmplId=1101,deadAmount=3}}";
    for (const Case& c : std::initializer_list<Case>{
             {"{result=1,isDefence=0}", true, false, 0},
             {"{result=3,isDefence=0}", false, false, 0},  // a draw
             {"{result=1,isDefence=1}", false, true, 0},
             {"{result=3,isDefence=1}", true, true, 0},
             {"{result=1,isDefence=0,atkTeam={{playerId=1},{OWN},{OWN}},atkDead={DEAD,DEAD,DEAD}}", true,
              false, 2},
             {"{result=2,isDefence=1,atkTeam={{playerId=1}},atkDead={DEAD},defTeam={{OWN}},defDead={DEAD}}",
              true, true, 1}}) {
        std::string text = std::regex_replace(std::regex_replace(c.record, std::regex("OWN"), own),
                                              std::regex("DEAD"), dead);
        int64_t id = Mail(2, 1).id();
        World().Add<record::mailexitemparam>({.mailId = id, .val = text});
        SyncWorld();
        ASSERT_TRUE(RunUntil([&] { return OneRecord<record::mailexitemparam>({.mailId = id}) != nullptr; }));
        BattleReport report(id);
        EXPECT_EQ(report.won, c.won) << text;
        EXPECT_EQ(report.defended, c.defended) << text;
        ASSERT_EQ(report.losses.size(), c.teams) << text;
        for (const DropList& losses : report.losses)
            EXPECT_EQ(losses, (DropList{{DROP_TYPE::SoldierCost, 1101, -3}}));
        EXPECT_FALSE(report.CanReplay());
    }
}

TEST_F(Mailbox, ASummaryListsItsFights) {
    OpenBox();
    Tap("btTab_2");
    AwaitPage();
    TakeScreenshot("mailsummary");
    EXPECT_EQ(MailsOfTab(2).front()->tag(), "tempmail");
    EXPECT_TRUE(Shows("mail.uimailnodetempmail"));
    Tap("btDetail");
    ASSERT_TRUE(RunUntil([&] { return Shows("mail.uimaildetail"); }));
    Step(0.4);
    TakeScreenshot("maildetail");
    Fight won(2), lost(1);
    EXPECT_EQ(won.result, BattleResult::Won);
    EXPECT_EQ(lost.result, BattleResult::Lost);
    EXPECT_EQ(won.kills, (DropList{{DROP_TYPE::SoldierCost, 1201, 100}}));
    EXPECT_EQ(lost.losses, (DropList{{DROP_TYPE::SoldierCost, 1101, 60}}));
    EXPECT_EQ(lost.enemy.Sub("heroInfo").Int("level"), 9);

    int asked = RequestCount(MSG_TAG::Mail_Detail);
    int64_t later = World().FindOrThrow<record::tempmail>().refreshTime() + 100;
    World().Add<record::maildetail>({.exTag = "border", .time = later});  // a fight without details
    World().FindOrThrow<record::tempmail>().Set({.refreshTime = later});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] {
        return RequestCount(MSG_TAG::Mail_Detail) == asked + 1 &&
               !MsgDelegate.IsWaiting(MSG_TAG::Mail_Detail);
    }));
    Step(0.2);
    Tap("btCompare");
    Step(0.5);
    EXPECT_TRUE(Shows("combat.uicombatcontrast"));
    TakeScreenshot("mailcompare");
}

TEST_F(Mailbox, ABattleCanBeReplayed) {
    World().Delete(World().FindOrThrow<record::tempmail>());
    World().Delete(World().FindOrThrow<record::mail>({.dataId = 15}));
    auto& unfought = Mail(2, 2000000000);  // listed above the other mail
    SyncWorld();
    OpenBox();
    Tap("btTab_2");
    AwaitPage();
    Tap("btReplay");
    EXPECT_TRUE(ShowsText("无回放"));
    World().Add<record::mailexitemparam>(
        {.mailId = unfought.id(), .val = "{fieldId=1, source=1, seed=77, atkTeam={}}"});
    SyncWorld();
    Step(3);  // waits until the message has disappeared
    ASSERT_FALSE(ShowsText("无回放"));
    Tap("btReplay");
    EXPECT_TRUE(ShowsText("无回放")) << "a battle without fighters has no replay";
    World().Delete(unfought);
    SyncWorld();
    Step(0.3);
    Tap("btReplay");
    EXPECT_TRUE(RunUntil([&] { return Shows("combat.combatscene"); }));
    Step(1);
    TakeScreenshot("mailreplay");
}

TEST_F(Mailbox, ListsUntouchedMailsFirstAndNewestAbove) {
    for (RecordList mails = MailsOfTab(3); const RecordPtr& mail : mails)
        World().Delete(World().FindOrThrow<record::mail>({.dataId = mail->dataId()}));
    int64_t old = Mail(3, 100).id(), young = Mail(3, 300).id();
    auto& taken = Mail(3, 900);
    taken.Set({.status = 1});
    int64_t shown = Mail(3 | 1 << 16, 200).id();
    SyncWorld();
    RecordList mails = MailsOfTab(3);
    std::vector<int64_t> ids;
    for (const RecordPtr& mail : mails) ids.push_back(mail->dataId());
    EXPECT_EQ(ids, (std::vector{young, shown, old, taken.id()}));
    EXPECT_EQ(OldestMail(mails), old);
    EXPECT_EQ(OldestMail({}), 0);
    EXPECT_EQ(AttachmentStateOf(*GetRecord<record::mail>(shown)), AttachmentState::OnlyShown);
    EXPECT_EQ(AttachmentStateOf(*GetRecord<record::mail>(old)), AttachmentState::None);
}
