// Tests what the tables do in a fight. Both sides are equal except for what a case changes.
#include <gtest/gtest.h>

#include <map>

#include "base/files.h"
#include "base/log.h"
#include "rules/army/fieldtables.h"
#include "tables/fight.h"
#include "tools/randomfight.h"

using tables::Fight;
using tables::Outcome;
using tables::Side;

namespace {

// Returns by how many soldiers the case improves the attacker's result, summed over six fights.
double Advantage(const Side& side) {
    double sum = 0;
    for (uint32_t seed = 1; seed <= 6; ++seed) {
        const Outcome with = Fight(side, Side{}, seed), without = Fight(Side{}, Side{}, seed);
        sum += with.attackers - with.defenders - without.attackers + without.defenders;
    }
    return sum;
}

TEST(TablesInAFight, SkillsTalentsAndEquipmentHelpTheirSide) {
    const std::map<const char*, Side> sides = {{"magic", {.heroSkills = {{64101, 10}, {64202, 10}}}},
                                               {"exclusive skill", {.heroSkills = {{65501, 10}}}},
                                               {"graded skill", {.heroSkills = {{55101, 10}}}},
                                               {"talent", {.heroSkills = {{34101, 3}}}},
                                               {"treasure set", {.heroSkills = {{92401, 5}}}},
                                               {"arena buff", {.heroSkills = {{93104, 1}}}},
                                               {"soldier skill", {.soldierSkills = {{91301, 3}}}}};
    for (const auto& [name, side] : sides) EXPECT_GT(Advantage(side), 50) << name;
    EXPECT_LT(Advantage({.heroBuffs = {100020}}), -50);
}

TEST(TablesInAFight, FightsEndAndAreReproducible) {
    const Side other{.soldiers = {1401, 1302, 1503}};
    const Outcome first = Fight(Side{}, other, 3, 180), second = Fight(Side{}, other, 3, 180);
    EXPECT_TRUE(first.attackers == 0 || first.defenders == 0)
        << first.attackers << " soldiers are left against " << first.defenders;
    EXPECT_GT(first.seconds, 5);
    EXPECT_EQ(first.log, second.log);
}

TEST(TablesInAFight, EverySkillWorksWithoutErrors) {
    std::vector<int> ids;
    for (const std::string& name : base::TheFiles().List("config/skills"))
        ids.push_back(std::atoi(name.c_str()));
    for (size_t first = 0; first < ids.size(); first += 15) {
        Side side;
        for (size_t i = first; i < std::min(first + 15, ids.size()); ++i) {
            const int id = ids[i];
            const bool soldiers =
                id < 100 || id / 10000 == 2 || id / 1000 == 91 || (id / 10000 == 7 && id % 1000 == 19);
            (soldiers ? side.soldierSkills : side.heroSkills).push_back({id, 3});
        }
        const Outcome outcome = Fight(side, side, 5, 15);
        EXPECT_EQ(outcome.complaints, std::vector<std::string>())
            << "skills " << ids[first] << " and the next";
    }
}

TEST(TablesInAFight, RandomTeamsFightWithoutErrors) {
    FieldTables tables;
    const int errors = base::ErrorCount();
    for (uint32_t seed = 1; seed <= 100; ++seed) {
        const battle::FightResult result = RunFight(RandomFight(seed, tables), tables, false);
        EXPECT_NE(result.result, battle::RESULT::NONE) << seed;
        ASSERT_EQ(base::ErrorCount(), errors) << seed;
    }
}

}  // namespace
