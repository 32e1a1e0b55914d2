// Calculated values that must equal those of the game server's tables.
#include <gtest/gtest.h>

#include "base/format.h"
#include "tables/read.h"
#include "tables/unit.h"

using script::Table;
using script::Value;
using tables::Read;

namespace {

struct Case {
    int effect;
    double level;
    double expected;
    const char* key = "value";
};

double Result(const Case& c, const Table& unit) {
    const Table effect = Read(base::Format("buff/effects/%d", c.effect));
    const std::vector<Value> arguments =
        tables::Arguments(static_cast<int>(effect.Int("type")), c.key, c.level, unit);
    return effect.Sub("params").Func(c.key).Call(script::Args(arguments.data(), arguments.size())).Number();
}

// The formulas are called for a hero of level 1 (constants 50 and 32) with a magic growth of 4. Both heroes
// have 60 magic.
TEST(BattleTables, FormulasGiveTheServersNumbers) {
    const Table unit = tables::Unit();
    for (const Case& c :
         std::initializer_list<Case>{{641020, 1, 2048},  // magic that depends on both heroes
                                     {646020, 1, 15},  // magic by the heroes' difference
                                     {651032, 6, 307.2},  // one of five healing effects
                                     {655012, 3, -1200},  // less damage taken
                                     {659012, 2, 4.4},  // more attack
                                     {633010, 1, 5},  // a twentieth of the defence
                                     {639022, 1, 3000},  // 1500 for each of two neighbours
                                     {700110, 7, 50.0 * 1000 * 200},  // command × attack, at any level
                                     {710190, 1, 100},  // 200 × 50 soldiers ÷ 100 hit points
                                     {730136, 3, 1200},
                                     {750384, 9, -700},  // 1.4 times the first set's value
                                     {911012, 1, 400},  // a soldier skill's first strength
                                     {913012, 4, 3000},  // the same skill's third strength
                                     {911132, 1, 2},  // 1 % of the attack
                                     {913132, 1, 6},  // 3 % of the attack
                                     {923012, 10, 0},  // its attribute list is used instead
                                     {924013, 10, 360},  // doesn't grow with the level
                                     {931012, 2, 2000},
                                     {110004, 2, 30000},
                                     {110004, 9, 70000},
                                     {210754, 10, 10000},
                                     {210754, 11, 2000},
                                     {240362, 1, 30},
                                     {220463, 1, 250}})
        EXPECT_NEAR(Result(c, unit), c.expected, 1e-9) << c.effect << " at level " << c.level;

    // The number of soldiers that a spell copies, if the target's soldiers have 1000 hit points each.
    const Table strong = tables::Unit(Table::New({{"attributes", Table::New({{"hp", 1000}})}}));
    EXPECT_EQ(Result({641010, 1, 0, "countFunc"}, strong), 16);
    // The number of ghouls: a quarter of the damage dealt, divided by a ghoul's cost at the owner's level,
    // and at least one.
    EXPECT_EQ(Result({220664, 1, 0, "countFunc"}, unit), 2);
    // The talent counts soldiers below a level that depends on the talent's own level.
    const script::Function recruits = Read("buff/effects/356040").Sub("params").Func("unitlv");
    EXPECT_TRUE(recruits(14, 1).IsTrue() && !recruits(15, 1).IsTrue() && recruits(45, 4).IsTrue() &&
                !recruits(1, 5).IsTrue());
}

TEST(BattleTables, TalentsCountTheTroopsThatMatch) {
    const auto soldier = [](int race, int type, int grade) {
        return Table::New({{"race", race}, {"type", type}, {"grade", grade}});
    };
    const auto counts = [](int skill, const Table& tmpl, int level = 1) {
        return Read(base::Format("skills/%d", skill)).Func("soldierMatch")(tmpl, level, 0).IsTrue();
    };
    const auto most = [](int skill, int level) {
        return Read(base::Format("skills/%d", skill)).Func("soldierMatchMax").Number({double(level)});
    };
    EXPECT_TRUE(counts(32101, soldier(1, 1, 1)) && counts(32101, soldier(5, 3, 3)) &&
                !counts(32101, soldier(2, 1, 1)));
    EXPECT_TRUE(counts(34502, soldier(4, 2, 1)) && counts(34502, soldier(5, 1, 3)) &&
                !counts(34502, soldier(4, 1, 1)));
    EXPECT_TRUE(counts(35641, soldier(1, 1, 2)) && !counts(35641, soldier(2, 1, 1)));
    EXPECT_TRUE(counts(35642, soldier(2, 1, 1)) &&
                !counts(35642, soldier(1, 1, 3)));  // by race, not by grade
    EXPECT_TRUE(counts(35604, soldier(1, 1, 1), 45) && !counts(35604, soldier(1, 1, 1), 46));
    EXPECT_EQ(most(32101, 3), 3);
    EXPECT_EQ(most(33101, 3), 4);
    EXPECT_EQ(most(34501, 2), 2);

    const script::Function command = Read("skills/30031").Func("param");
    EXPECT_EQ(command(3).AsTable().Number("soldiersPercent"), 5);
    EXPECT_TRUE(command(5).IsNil());
}

TEST(AcademyTables, ExperienceDoublesWithEachStar) {
    const Table exp = Read("academy/herotoskillexp"), research = Read("academy/herotoskillresearch");
    for (int row = 1; row <= exp.Length(); ++row) {
        const Table line = exp.Sub(row);
        EXPECT_EQ(6 * line.Int("star") + line.Int("quality"), row);
        EXPECT_TRUE(line.Int("star") == 0 ||
                    line.Number("skillExp") == 2 * exp.Sub(row - 6).Number("skillExp"))
            << row;
    }
    EXPECT_EQ(exp.Length(), 42);
    EXPECT_EQ(exp.Sub(16).Number("skillExp"), 4000);
    EXPECT_EQ(exp.Sub(16).Sub("dropList").Sub(1).Number("amount"), 4);
    EXPECT_EQ(research.Length(), 36);
    EXPECT_EQ(research.Sub(16).Number("researchVal"), 40);  // skill of quality 3, hero of quality 4
    EXPECT_EQ(Read("academy/herotoskill/411").Length(), 12);
}

}  // namespace
