// Tests the rules of the arena and the abyss with the game's tables.
#include "config/arena.h"
#include "config/lands.h"
#include "config/shops.h"
#include "record/player.h"
#include "record/season.h"
#include "row/modes.h"
#include "rules/army/combatteammgr.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/war/abyssmgr.h"
#include "rules/war/arenamgr.h"
#include "support/playerworld.h"

struct ModeTables : PlayerWorld {
    void SetUp() override {
        SyncTimer.Reset();
        PlayerWorld::SetUp();
    }
};

TEST_F(ModeTables, EachArenaScoreBelongsToAGroup) {
    struct Case {
        double score;
        const char *reached, *next;
    };
    for (const Case& c : std::initializer_list<Case>{{999, "青铜", "白银"},
                                                     {1199, "青铜", "白银"},
                                                     {1200, "白银", "黄金"},
                                                     {6700, "王者", "无敌"},
                                                     {50000, "无敌", nullptr}}) {
        const ArenaMgr::Groups groups = Arena().getScoreGroupTmpl(c.score);
        EXPECT_EQ(groups.reached.name(), c.reached) << c.score;
        EXPECT_EQ(groups.next ? groups.next.name() : "", c.next ? c.next : "") << c.score;
    }
}

TEST_F(ModeTables, NewAttemptsCostMoreEachTime) {
    struct Case {
        int64_t used, renewal;
        double gold;
    };
    for (const Case& c : std::initializer_list<Case>{{0, noon + 1, 0},
                                                     {1, noon + 1, 0},
                                                     {2, noon + 1, 5},
                                                     {6, noon + 1, 10},
                                                     {30, noon + 1, 50},
                                                     {30, noon, 0}}) {
        world.DeleteAll<row::lsarenaplayer>();
        Add<row::lsarenaplayer>({.fightRestart = c.used, .fightRestartRefreshTime = c.renewal});
        SendChanges();
        EXPECT_EQ(Arena().getRestartCost(*OneRecord<record::lsarenaplayer>()).costValue(), c.gold) << c.used;
    }
}

TEST_F(ModeTables, TheDotShowsAllChallengesOrAnUnfinishedRun) {
    const auto most =
        static_cast<int64_t>(ActPoints().GetRecoverTmpl(CURRENCY_TYPE::ChallengeNum).maxPoint());
    auto& player = Add<record::player>({.challengeNum = most - 1});
    auto& own = Add<row::lsarenaplayer>({});
    SendChanges();
    EXPECT_FALSE(Arena().ArenaIsHaveDot());
    player.Set({.challengeNum = most});
    SendChanges();
    EXPECT_TRUE(Arena().ArenaIsHaveDot());
    player.Set({.challengeNum = 0});
    own.Set({.fightCount = 2});
    SendChanges();
    EXPECT_TRUE(Arena().ArenaIsHaveDot());
}

TEST_F(ModeTables, ArenaRewardsArePaidOnMondays) {
    constexpr int64_t day = 86400, monday = noon + 4 * day + day / 2;  // `noon` is on a Wednesday
    for (int64_t time : {noon, monday - 1, monday - day, monday - 7 * day}) {
        SetTime(time);
        EXPECT_EQ(Arena().NextPayday(), monday) << time;
    }
}

TEST_F(ModeTables, TheOpponentIsReadFromSeveralRecords) {
    auto& own = Add<row::lsarenaplayer>({});
    Add<record::arenaOpponentSnap>({.value = "{score=1300, teamList={[1]={teamId=5}}}"});
    Add<record::arenaOpponentSnap>({.value = "not a table"});
    Add<record::arenaOpponentSnap>({.value = "{arenaPlayerLevel=31, teamList={[2]={teamId=6}}}"});
    SendChanges();
    EXPECT_FALSE(Arena().Opponent());
    own.Set({.opponentTeamTag = "set"});
    SendChanges();
    const script::Table opponent = Arena().Opponent();
    EXPECT_EQ(opponent.Int("arenaPlayerLevel"), 31);
    EXPECT_EQ(opponent.Sub("teamList").Length(), 2);
}

TEST_F(ModeTables, EveryLayerHasItsGuards) {
    for (const AbyssMgr::Tier& tier : Abyss().getAbyssList())
        for (int layer = 1; layer <= tier.layerTmpl.Length(); ++layer) {
            const script::Table monster =
                CombatTeams().GetMonsterTemplate(tier.layerTmpl.Sub(layer).monsterId());
            ASSERT_TRUE(monster) << tier.tmpl.name() << layer;
            EXPECT_TRUE(CombatTeams().GetTeamInfoByTmpl(monster["team1"]) &&
                        CombatTeams().GetTeamInfoByTmpl(monster["team2"]));
        }
}

TEST_F(ModeTables, TiersOfTheAbyssOpenWithTheWar) {
    EXPECT_TRUE(Abyss().isLocked(1).locked);  // no war season is running
    Add<record::wartime>({.warTmplId = 3});
    SendChanges();
    EXPECT_EQ(Abyss().isLocked(2).warLevel, 3);
    EXPECT_FALSE(Abyss().isLocked(2).locked);
    EXPECT_TRUE(Abyss().isLocked(3).locked);
    EXPECT_EQ(Abyss().getAbyssList().size(), 12u);

    auto& progress = Add<record::abyss>({.tmplId = 2, .layer = 5});
    SendChanges();
    EXPECT_EQ(Abyss().GetTier(1).CurrentLayer(), 1);
    EXPECT_EQ(Abyss().GetTier(2).CurrentLayer(), 5);
    progress.Set({.layer = 0});
    SendChanges();
    EXPECT_EQ(Abyss().GetTier(2).CurrentLayer(), 16);
    const auto layers = Abyss().getLayerList(2);
    EXPECT_EQ(layers.size(), 15u);
    EXPECT_EQ(layers.front().tmpl.layer(), 15);
}
