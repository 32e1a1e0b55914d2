// Tests the ranking of a battle's participants, and its rewards.
#include "app/controls/popup.h"
#include "app/views/war/battle/devotion.h"
#include "app/views/war/warrank/uiwarcityrank.h"
#include "record/battles.h"
#include "record/country.h"
#include "warbattle.h"

namespace {
struct BattleRanking : WarBattle {
    int64_t Ranks(int64_t ownRank, int64_t devote) {
        const int64_t battle = Battle(0).id();
        for (int64_t rank = 1; rank <= 4; ++rank)
            World().Add<record::battledevoterank>({.battleId = battle,
                                                   .countryId = own,
                                                   .warPlayerId = rank == ownRank ? PlayerId() : 9000 + rank,
                                                   .rank = rank,
                                                   .devote = 500 - 100 * rank,
                                                   .name = "领主" + std::to_string(rank)});
        World().Add<record::battledevote>({.battleId = battle, .warPlayerId = PlayerId(), .devote = devote});
        SyncWorld();
        return battle;
    }
};
}  // namespace

TEST_F(BattleRanking, PlacesBeyondTheListGetTheLastReward) {
    const int64_t battle = Ranks(0, 12);
    const BattleDevotion devotion = BattleDevotion::Of(battle);
    EXPECT_EQ(devotion.RankText(), "30+");
    const script::Table tiers = BattleRewardTiers(city);
    EXPECT_GT(TierDrops(tiers, 1).front().amount, TierDrops(tiers, 4).front().amount);
    EXPECT_EQ(TierDrops(tiers, 0), TierDrops(tiers, 31));
    EXPECT_EQ(TierDrops(tiers, 500), TierDrops(tiers, 31));
    Open("war.uiwarbattlerank", battle, 3);
    Step(0.5);
    TakeScreenshot("ranking");
    EXPECT_TRUE(Shows("lbRank"));
    Tap("btClose");
    Step(0.5);
    EXPECT_FALSE(Shows("lbRank"));
}

TEST_F(BattleRanking, ACapitalCountsForTheSeason) {
    World().FindOrThrow<record::warcountry>({.countryId = enemy}).Set({.homeCity = city});
    const int64_t battle = Ranks(3, 200);
    EXPECT_EQ(BattleDevotion::Of(battle).RankText(), "3");
    EXPECT_TRUE(IsCapitalBattle(city, enemy));
    EXPECT_FALSE(IsCapitalBattle(city, 0));
    OpenBattleRanking(battle, city, enemy);
    Step(0.5);
    TakeScreenshot("capitalranking");
    EXPECT_TRUE(FindSceneView("war.warrank.uirankingdie"));
}

TEST_F(BattleRanking, TheTeamListFoldsAway) {
    const auto list = std::dynamic_pointer_cast<UIWarCityRank>(Open("war.warrank.uiwarcityrank", 1));
    list->SetPosition(568, 320);
    const script::Table team = script::Table::New({{"name", "阿泰"}, {"heroTmplId", 111}});
    list->update({script::Table::New({{"team", team}, {"idx", 1}})}, 12);
    Step(0.5);
    TakeScreenshot("teamlist");
    EXPECT_EQ(Text("lbName") + Text("leftamt"), "阿泰12");
    Tap("btHide");
    Step(0.5);
    Tap("btShow");
    Step(0.5);
    EXPECT_TRUE(Shows("btHide"));
}
