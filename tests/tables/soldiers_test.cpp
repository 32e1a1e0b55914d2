// Whatever a lord trains is worth its price, at every level, in a small team and in a whole one.
#include <gtest/gtest.h>

#include "tools/soldierpairs.h"

TEST(Soldiers, NoTypeBeatsOrFearsAllOthers) {
    constexpr double half = 50, atOneLevel = 18, inOneCase = 30;  // percent, with some room for luck
    for (const auto& [type, cases] : FightAllPairs(1)) {
        std::map<int, FightCount> byLevel;
        for (size_t i = 0; i < cases.size(); ++i) {
            const auto& [stacks, level, star] = soldierCases[i];
            if (cases[i].all == 0) continue;  // nobody has it so early
            EXPECT_NEAR(cases[i].Percent(), half, inOneCase)
                << type << " of level " << level << " in teams of " << stacks;
            byLevel[level].won += cases[i].won;
            byLevel[level].all += cases[i].all;
        }
        for (const auto& [level, fights] : byLevel)
            EXPECT_NEAR(fights.Percent(), half, atOneLevel) << type << " of level " << level;
    }
}
