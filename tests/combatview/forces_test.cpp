#include "battles.h"
#include "engine/text.h"
#include "rules/army/forcescores.h"

namespace {

struct Forces : Battles {
    static script::Table Teams(const std::vector<std::string>& teams) {
        script::Table list = script::Table::New();
        for (const std::string& team : teams)
            list.Append(CombatTeams().GetTeamInfoByTmpl(script::ReadLiteral(team)));
        return list;
    }
    // Returns both sides' percentages for a compared value, such as "36 100".
    std::string Shares(const std::string& row) {
        const auto half = [&](const char* side) {
            return dynamic_cast<engine::Text&>(*Find(row + side).Find("lb")).GetText();
        };
        return half("_1") + " " + half("_2");
    }
};

}  // namespace

TEST_F(Forces, AreComparedTeamByTeam) {
    const script::Table own =
        Teams({Team(514, light, 20, 2, {1101, 1102}), Team(421, dark, 30, 4, {1401, 1402, 1503, 1201})});
    const script::Table enemies = Teams({Team(421, dark, 30, 4, {1401, 1402, 1503, 1201})});
    Open("combat.uicombatcontrast", own, enemies);
    Step(1);
    TakeScreenshot("contrast");
    EXPECT_EQ(Shares("soldierNum"), "36 100");  // 2 stacks of 520 against 4 of 720
    EXPECT_TRUE(Shows("soldierSheng_2"));
    EXPECT_FALSE(Shows("lyNation"));
    TapAt(Find("nodeHead_3").ToWorld({48, 48}));  // the player's second team equals the enemy's
    EXPECT_EQ(Shares("soldierNum"), "100 100");
    EXPECT_EQ(Shares("heroMofa"), "100 100");
    EXPECT_TRUE(Shows("soldierPing"));
    Tap("btClose");
    EXPECT_FALSE(Shows("soldierPing"));
}

TEST(ForceShares, AreRelativeToTheStrongerSide) {
    EXPECT_EQ(CompareForce(50, 200).own, 0.25);
    EXPECT_EQ(CompareForce(50, 200).enemy, 1);
    EXPECT_EQ(CompareForce(0, 0).own, 0);
}
