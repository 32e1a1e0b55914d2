// Tests the arena's screens on the development server.
#include <regex>

#include "app/controls/messagedelegate.h"
#include "app/controls/scenestack.h"
#include "app/models/arenafight.h"
#include "devserver/economy.h"
#include "lord.h"
#include "message/warmap.h"
#include "native/tags/war.h"
#include "record/army.h"
#include "row/modes.h"
#include "row/player.h"
#include "rules/war/arenamgr.h"
#include "support/answers.h"
#include "support/screentexts.h"

namespace {
struct ArenaRun : GrownLord {
    void SetUp() override {
        GrownLord::SetUp();
        dev::FindOrAdd<row::lsarenaplayer>(World(), {.arenaTmplId = 1}).Set({.score = 1180});
        Own().Set({.winTimes = 7});
        SyncWorld();
    }
    row::lsarenaplayer& Own() { return World().FindOrThrow<row::lsarenaplayer>(); }
    void Begin() {
        Open("arena.arenascene");
        Step(0.2);
        TakeScreenshot("arenaready");
        Tap("btEnter");
        ASSERT_TRUE(RunUntil([&] { return Shows("btFight"); }));
        Step(1.5);
    }
    void TearDown() override {
        ArenaFight().isAuto = false;
        ArenaFight().battleEnd();
        GrownLord::TearDown();
    }
};
}  // namespace

TEST_F(ArenaRun, AFightCanRunWithoutBeingShown) {
    Begin();
    EXPECT_EQ(World().FindOrThrow<record::player>().challengeNum(), 4);
    Tap("fightBuff_2");
    TakeScreenshot("arenarun");
    const double crystal = PlayerRecord()->crystal();
    ArenaFight().isAuto = true;
    Tap("btFight");
    Step(0.5);
    ASSERT_TRUE(Shows("combat.uimultiprepare"));
    TakeScreenshot("arenaprepare");

    server.RefuseNext(MSG_TAG::Arena_FightStart, "请选择部队");
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil(
        [&] { return RequestCount(MSG_TAG::Arena_FightStart) == 1 && !Shows("combat.uiautocombat"); }));
    Step(0.5);

    Tap("btFight");
    Step(0.5);
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Step(0.1), Shows("btnOver"); }, 60));
    Step(1.5);
    TakeScreenshot("arenaunseen");
    EXPECT_EQ(PlayerRecord()->crystal(), crystal - 500);
    server.quirks = dev::Quirks("later:2");
    Tap("btnOver");
    ASSERT_TRUE(RunUntil([&] { return Shows("arena.uiarenaroundresult"); }));
    ASSERT_TRUE(RunUntil([&] { return Own().fightCount() == 2; }));
    Step(1.5);
    TakeScreenshot("arenafight");
    EXPECT_EQ(Own().score(), 1190);
    EXPECT_EQ(Text("lbScore"), "190/200");
    Tap("btNext");
    ASSERT_TRUE(RunUntil([&] { return Shows("btFight"); }));
    EXPECT_EQ(Text("lbRoundSmall").find("2") != std::string::npos, true);
}

TEST_F(ArenaRun, ADoubleTapBeginsARunAndDoesntGiveItUp) {
    Open("arena.arenascene");
    Step(1);
    engine::Vec2 finger = Find("btEnter").ToWorld({110, 5});
    for (int tap = 0; tap < 2; ++tap) {
        engine::TheEngine().touches.Began(1, finger);
        engine::TheEngine().touches.Ended(1, finger);
        Step(0.3);
        finger.y -= 20;  // after the first tap the "give up" button is there
    }
    EXPECT_TRUE(Shows("btFight"));
    EXPECT_EQ(RequestCount(MSG_TAG::Arena_FightEnd), 0);
}

TEST_F(ArenaRun, AFightCanBeWatched) {
    Begin();
    Tap("btFight");
    Step(0.5);
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Shows("combat.combatscene"); }));
    EXPECT_EQ(Combats().field->m_tAtkArmy->m_tTeamList[0]->info->heroInfo->skills.back().speType, 1);
    *Combats().wasBeaten = true;
    constexpr int64_t team = 1, attacked = 106;
    server.Broadcast(push::War_NoticeToPlayer_CityInBattle{.teamId = team, .cityId = attacked});
    World().FindOrThrow<record::team>({.dataId = team}).Set({.tiredTime = 1});
    SyncWorld();
    Step(1);
    EXPECT_FALSE(ShowsText("是否及时加入城战")) << "no call to a siege during a fight";
    FinishFight();
    CloseResults("arena.uiarenaroundresult");
    Step(1.5);
    TakeScreenshot("arenashown");
    Tap("btNext");
    EXPECT_TRUE(RunUntil([&] { return Shows("btFight"); }));
    EXPECT_FALSE(Combats().field);
    EXPECT_TRUE(std::exchange(*Combats().wasBeaten, false)) << "a defeat on the lands stays noted";
    EXPECT_TRUE(RunUntil([] { return ShowsText("是否及时加入城战"); }));
}

TEST_F(ArenaRun, AWeekMayEndWhileTeamsAreChosen) {
    Begin();
    ArenaFight().isAuto = true;
    Tap("btFight");
    Step(0.5);
    SetServerTime(Arena().NextPayday() + 1);
    Tap("btnCombat");
    ASSERT_TRUE(RunUntil([&] { return Step(0.1), Shows("btnOver"); }, 60));
    Tap("btnOver");  // reports an error if the server's run of the fight differs
    ASSERT_TRUE(RunUntil([&] { return Own().fightCount() == 2; }));
    const int64_t buff = Own().arenaBuffId();
    Step(1.5);
    Tap("btNext");
    ASSERT_TRUE(RunUntil([&] { return Shows("btGiveup"); }));
    Tap("btGiveup");
    ASSERT_TRUE(RunUntil([&] { return Own().fightCount() == 0; }));
    EXPECT_NE(Own().arenaBuffId(), buff) << "the next run has the bonus of the new week";
}

TEST_F(ArenaRun, AnUnseenFightSurvivesTheSeasonsEnd) {
    for (const char* scene : {"campaignmap.mapscene", "arena.arenascene"}) {
        AppStatic->enterScene(scene);
        ASSERT_TRUE(RunUntil([&] { return Shows(scene) && !scenestack.IsChanging(); }));
    }
    Tap("btEnter");
    ASSERT_TRUE(RunUntil([&] { return Shows("btFight"); }));
    ArenaFight().isAuto = true;
    Tap("btFight");
    Step(0.5);
    Tap("btnCombat");
    Step(2);
    World().FindOrThrow<row::dsplayerinfo>({.infoPlayerId = PlayerId()}).Set({.warResult = 2});
    SyncWorld();
    EXPECT_TRUE(RunUntil([&] { return Step(0.1), Shows("btnOver"); }, 60));
    Tap("btnOver");
    EXPECT_TRUE(RunUntil([&] { return Own().fightCount() == 2; }, 3));
    EXPECT_TRUE(RunUntil([&] { return Shows("war.uiwarseasonover"); }));
}

TEST_F(ArenaRun, ANewOpponentReplacesTheFigure) {
    Begin();
    const auto figure = [&] { return Find("lyTeam_2").Children().back(); };
    const engine::NodePtr first = figure();
    World().FindOrThrow<record::player>().Set({.gold = 77});
    SyncWorld();
    EXPECT_EQ(figure(), first);
    for (auto* piece : World().All<record::arenaOpponentSnap>())
        piece->Set(
            {.value = std::regex_replace(piece->value(), std::regex(R"(\["level"\]=8)"), "[\"level\"]=9")});
    SyncWorld();
    EXPECT_NE(figure(), first);
    engine::Node& scene = Find("arena.arenascene");
    scene.Find("ndCost")->SetVisible(true);
    Answer(scene.Self(), "it:refreshGoldAndCrystal()");
    EXPECT_FALSE(Shows("ndCost"));
}

TEST_F(ArenaRun, ALostRunShowsItsScore) {
    Begin();
    Own().Set({.fightCount = 4, .fightResult = 1});
    SyncWorld();
    EXPECT_TRUE(Shows("ndCostFree") && Shows("lbBtGiveup_2") && !Shows("lbBtGiveup_1"));
    server.RefuseNext(MSG_TAG::Arena_FightEnd, "挑战已经结束");
    Tap("btGiveup");
    ASSERT_TRUE(Replied(MSG_TAG::Arena_FightEnd));
    EXPECT_FALSE(Shows("arena.uiarenaresult"));
    Tap("btGiveup");
    ASSERT_TRUE(RunUntil([&] { return Shows("arena.uiarenaresult"); }));
    Step(0.5);
    TakeScreenshot("arenalost");
    EXPECT_EQ(Text("lbReward_1"), "25");  // three wins give 10 + 10 + 15 points, and the defeat costs 10
    Tap("btNext");
    Step(0.5);
    EXPECT_TRUE(Shows("btEnter"));
}

TEST_F(ArenaRun, TheFifthWinIsCelebrated) {
    Own().Set({.fightCount = 5});
    SyncWorld();
    const auto before = Snapshot(*OneRecord<record::lsarenaplayer>());
    Own().Set({.fightCount = 0, .score = 1230});
    SyncWorld();
    EXPECT_EQ(before->score(), 1180);
    Open("arena.arenascene", true, before);
    Step(0.7);
    EXPECT_TRUE(Shows("arena.uiarenaresult"));
    ASSERT_TRUE(Shows("arena.uiarenaupstar"));
    Step(1.5);
    TakeScreenshot("arenarise");
    TapAt({100, 100});
    Step(0.1);
    EXPECT_FALSE(Shows("arena.uiarenaupstar"));
}

TEST_F(ArenaRun, PlayersMeetAndAreRanked) {
    dev::Lord& rival = AddCountryman("rival");
    rival.FindOrThrow<record::player>().Set({.name = "Rival"});
    auto& theirs = dev::FindOrAdd<row::lsarenaplayer>(rival, {.arenaTmplId = 1});
    theirs.Set({.score = 1300, .winTimes = 7});
    Begin();
    EXPECT_NE(Text("lbOpponentName").find("Rival"), std::string::npos);
    TakeScreenshot("arenarival");
    Open("arena.uiarenarank");
    Step(0.5);
    EXPECT_EQ(Text("selfRank"), "2");
    Tap("btTab_2");
    Step(0.2);
    TakeScreenshot("arenaranks");
    Tap("btTab_3");
    Step(0.2);
    TakeScreenshot("arenagroups");
    EXPECT_TRUE(Shows("selRankbg"));  // the list is scrolled to the player's own group
}
