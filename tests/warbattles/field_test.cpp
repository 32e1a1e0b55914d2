// Tests the view that shows the battle inside a city on a field.
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warnotices.h"
#include "app/views/war/warbattle/uiwarbattleteam.h"
#include "engine/loadingbar.h"
#include "message/warmap.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "rules/city/citymgr.h"
#include "rules/war/campaignmapmgr.h"
#include "warbattle.h"

namespace {
struct BattleField : WarBattle {
    bool Fights() { return Shows("lbRound"); }
    void PlayFight() {
        for (int i = 0; i < 200 && Fights(); ++i) Step(0.5);
    }
};
}  // namespace

TEST_F(BattleField, AFightIsShownToItsEndBeforeTheResult) {
    Battle(6000);
    row::warbattleteam &first = Team(false, 1, "阿泰"), &guard = Team(true);
    Team(false), Team(true);
    World().Add<record::battledevote>({.battleId = World().FindOrThrow<row::warcitybattle>().id(),
                                       .warPlayerId = PlayerId(),
                                       .devote = 40});
    Advance();
    Enter("war.warbattle.uiwarbattle");
    Step(2.5);
    for (const char* bar : {"barArmyAtk", "barArmyDef"})
        EXPECT_EQ(dynamic_cast<engine::LoadingBar&>(Find(bar)).GetPercent(), 100)
            << "both bars are full, since the sides have as many teams";
    TakeScreenshot("field");
    EXPECT_EQ(Text("lbArmyAmtDef"), "剩余部队 2");
    int levels = 0;
    const std::function<void(const engine::Node&)> read = [&](const engine::Node& node) {
        levels += node.IsNamed("carLv") && node.ToWorldTransform().a > 0;
        for (const engine::NodePtr& child : node.Children()) read(*child);
    };
    read(Scene());
    EXPECT_EQ(levels, 4) << "the levels can be read on both sides";
    Fight(first, guard);
    ASSERT_TRUE(RunUntil([&] { return Step(0.5), Fights(); }, 20));
    Step(3);
    TakeScreenshot("fieldfight");

    Won(first);
    Step(0.5);
    EXPECT_FALSE(Shows("lbOpt"));  // would give away the fight's result
    End(own);
    EXPECT_TRUE(Fights());
    EXPECT_FALSE(Shows("lbSelfWin"));
    for (int i = 0; i < 200 && !Shows("lbOpt"); ++i) Step(0.5);
    EXPECT_EQ(Text("lbValue"), "60");
    PlayFight();
    Step(3);
    TakeScreenshot("result");
    EXPECT_EQ(Text("lbWinCountryName"), War().GetHomePlaceName(own) + "占据了这座城池");
    EXPECT_EQ(Text("lbDevoteRank"), "贡献排名 30+");
}

TEST_F(BattleField, EachTeamHasAStreakOfItsOwn) {
    const int64_t battle = Battle(6000).id();
    std::map<int64_t, int64_t> streaks;
    Campaign().Notices().battleTeamDropCallBack = [&](int64_t team, const DropList&, int64_t wins) {
        streaks[team] = wins;
    };
    row::warbattleteam &first = Team(false, 1, "阿泰"), &second = Team(false, 1, "阿泰");
    for (row::warbattleteam* fighter : {&first, &first, &second}) {
        row::warbattleteam& guard = Team(true);
        for (auto* stack : World().All<record::warbattleteamsoldier>({.teamId = guard.id()}))
            stack->Set({.amount = 1});
        server.realm.RunTransaction(Session(), [&] {
            ASSERT_TRUE(dev::SettleFight(World(), battle, *fighter, guard,
                                         dev::MakeFightRecord(World(), *fighter, guard)));
        });
    }
    SyncWorld();
    EXPECT_TRUE(
        RunUntil([&] { return streaks == std::map<int64_t, int64_t>{{first.id(), 2}, {second.id(), 1}}; }));
    Campaign().Notices().battleTeamDropCallBack = nullptr;
}

TEST_F(BattleField, TeamsAtTheWallThrowStones) {
    Battle(6000);
    row::warbattleteam& thrower = Team(false, 1, "阿泰");
    thrower.Set({.warChariot = 2});
    World()
        .FindOrThrow<record::warbattleteamsoldier>({.teamId = thrower.id()})
        .Set({.tmplId = 9999});  // a soldier type that only a newer server knows
    Advance();
    Enter("war.warbattle.uiwarbattle");
    Step(2.5);
    World().Add<record::holycity>({.cityId = city});
    SyncWorld();
    EXPECT_TRUE(Shows("lbHoly")) << "a blessing may begin during the battle";
    for (const auto& [score, shown] : {std::pair(0, "无/无"), {30, "30/2"}}) {
        Session().Send(push::War_WarHoly_SelfScoreRank{.score = score, .rank = 2});
        SyncWorld();
        EXPECT_EQ(Text("lbHolyScore") + "/" + Text("lbHolyRank"), shown);
    }
    EXPECT_EQ(Text("lbDurable"), "6000/6000");
    World().FindOrThrow<row::warcitybattle>().Set({.durable = 2900});
    City().Set({.durable = 2900});
    SyncWorld();
    ASSERT_TRUE(RunUntil([&] { return Shows("lbdurtext"); }));
    TakeScreenshot("fieldstone");
    EXPECT_EQ(Text("lbdurtext"), "-3100");
    ASSERT_TRUE(RunUntil([&] { return Text("lbDurable") == "2900/6000"; }));

    Team(true);
    Advance();
    ASSERT_TRUE(RunUntil([&] { return Shows("band"); }));
    Step(0.4);
    TakeScreenshot("fieldwarning");
}

// If the field is behind the server, the next stone may be due while its team is still moving up.
TEST_F(BattleField, AStoneHitsWhileItsTeamIsMovingUp) {
    Battle(6000);
    Team(false);
    Advance();
    Enter("war.warbattle.uiwarbattle");
    ASSERT_TRUE(RunUntil([&] { return Shows("war.warbattle.uiwarbattleteam"); }));
    auto& team = dynamic_cast<warbattle::UIWarBattleTeam&>(Find("war.warbattle.uiwarbattleteam"));
    bool hits = false;
    team.throwStone([&](bool) { hits = true; }, false, [] {});
    team.setAnima("idle");
    EXPECT_TRUE(RunUntil([&] { return hits; }));
}
