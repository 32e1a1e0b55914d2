// Tests the view that shows the battle inside a city as two lines of teams, and watching its fights.
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "engine/audio.h"
#include "native/tags/war.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "support/screentexts.h"
#include "rules/city/citymgr.h"
#include "warbattle.h"

namespace {
struct BattleLinesTest : WarBattle {
    UIWarBattleTeam* Figure(const row::warbattleteam& team) {
        for (const engine::NodePtr& node : Find("teamRoot").Children())
            if (auto* figure = dynamic_cast<UIWarBattleTeam*>(node.get());
                figure && figure->BattleTeamRecord()->dataId() == team.id())
                return figure;
        return nullptr;
    }
};
}  // namespace

TEST_F(BattleLinesTest, TeamsMoveUpWhenTheFirstFalls) {
    Battle(6000);
    row::warbattleteam &attacker = Team(false, 1, "阿泰"), &first = Team(true), &second = Team(true),
                       &third = Team(true);
    Advance();
    Enter("war.uiwarbattle");
    ASSERT_TRUE(RunUntil([&] { return Shows("lyBg"); }));
    TakeScreenshot("lines");
    Tap("lyBg");
    Step(0.5);
    TakeScreenshot("teamhint");
    EXPECT_TRUE(Shows("vSoldier_2"));
    TapAt({568, 560});
    const float front = Figure(first)->Position().x, behind = Figure(second)->Position().x;
    Kill(first);
    Advance();
    Step(0.5);
    EXPECT_EQ(Figure(second)->Position().x, behind);  // waits until the fallen team has left
    Step(4);
    EXPECT_EQ(Figure(second)->Position().x, front);
    EXPECT_EQ(Figure(third)->Position().x, behind);

    Kill(second), Kill(third);
    Advance();
    Step(4);
    City().Set({.durable = 5750});
    attacker.Set({.battlePos = 0});
    World().FindOrThrow<row::warcitybattle>().Set({.atkQueue1 = 0});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return Shows("lbdurtext"); }));
    EXPECT_EQ(Text("lbdurtext"), "-250");
    ASSERT_TRUE(RunUntil([&] { return Text("lbDurable") == "5750/6000"; }));

    for (const int durable : {5750, 0}) {  // chariots are only used against the wall
        City().Set({.durable = durable});
        row::warbattleteam& late = Team(true);
        late.Set({.warChariot = 2});
        Advance();
        ASSERT_TRUE(RunUntil([&] { return Figure(late) != nullptr; }));
        EXPECT_EQ(FindVisibleNode(*Figure(late), "ndCar") != nullptr, durable > 0);
    }
}

TEST_F(BattleLinesTest, FightsAreWatchedOneAfterAnother) {
    Battle(6000);
    constexpr int64_t withCatapult = 11013;
    auto &attacker = Team(false, 1, "阿泰"), &first = Team(true, 0, "甲"),
         &second = dev::AddGuards(World(), City(), withCatapult, true, enemy);
    first.Set({.tiredTime = Session().Now() + 35 * 300});
    Advance();
    Enter("war.uiwarbattle");
    server.RefuseNext(MSG_TAG::War_CityBattleWatchCombat, "战斗已经结束");
    Tap("watchBtn");
    ASSERT_TRUE(RunUntil([&] { return !MsgDelegate.IsWaiting(MSG_TAG::War_CityBattleWatchCombat); }));
    EXPECT_FALSE(FindSceneView("war.uiwarbattlewatch"));
    Step(0.5);

    Run(attacker, first);
    Tap("watchBtn");
    ASSERT_TRUE(RunUntil([&] { return FindSceneView("war.uiwarbattlewatch") != nullptr; }));
    TakeScreenshot("watchload");
    ASSERT_TRUE(RunUntil([&] { return Shows("lbRound") && !Shows("ndMid"); }, 20));
    Step(2);
    TakeScreenshot("watch");  // shows the defender's tiredness
    EXPECT_EQ(Text("lbPlayerName_2"), "甲");
    for (int i = 0; i < 200 && !Shows("imgCha"); ++i) Step(0.5);
    TakeScreenshot("watchover");
    Kill(first);
    SetMultiLanguage("__en");
    Advance();
    Fight(attacker, second);
    ASSERT_TRUE(RunUntil([&] { return Shows("lbRound") && !Shows("ndMid"); }, 20));
    EXPECT_EQ(Text("lbPlayerName_2"), "City elite");
    SetMultiLanguage("");
    EXPECT_TRUE(
        RunUntil([] { return engine::TheAudio().IsLoaded("audio/sound/combat/soldier/throw.mp3"); }, 40));
    TakeScreenshot("catapult");
    Tap("btClose");
    EXPECT_TRUE(RunUntil([&] { return FindSceneView("war.uiwarbattle") != nullptr; }));
}
