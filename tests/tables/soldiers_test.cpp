// Tests the balance between soldier types, and the rule that tooltips give for it.
#include <gtest/gtest.h>

#include "tools/soldierpairs.h"

namespace {

const PairFights& Fights() {
    static const PairFights fights = FightAllPairs(1);
    return fights;
}

}  // namespace

TEST(Soldiers, NoTypeIsTooStrongOrTooWeak) {
    constexpr double half = 50, atOneLevel = 18, inOneCase = 30;  // percent, with some tolerance for luck
    for (const auto& [type, cases] : Fights().byType) {
        std::map<int, FightCount> byLevel;
        for (size_t i = 0; i < cases.size(); ++i) {
            const auto& [stacks, level, star] = soldierCases[i];
            if (cases[i].all == 0) continue;  // players don't have this type so early
            EXPECT_NEAR(cases[i].Percent(), half, inOneCase)
                << type << " of level " << level << " in teams of " << stacks;
            byLevel[level].won += cases[i].won;
            byLevel[level].all += cases[i].all;
        }
        for (const auto& [level, fights] : byLevel)
            EXPECT_NEAR(fights.Percent(), half, atOneLevel) << type << " of level " << level;
    }
}

// The tooltips say: "Foot beats flying, flying beats ranged, ranged beats foot."
TEST(Soldiers, KindsCounterEachOther) {
    constexpr double clearly = 55;
    const auto& won = Fights().byKind;
    EXPECT_GT(won[ON_FOOT][FLYING].Percent(), clearly);
    EXPECT_GT(won[FLYING][RANGED].Percent(), clearly);
    EXPECT_GT(won[RANGED][ON_FOOT].Percent(), clearly);
}
