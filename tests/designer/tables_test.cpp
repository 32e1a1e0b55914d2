#include "app/views/worldmap/fog.h"
#include "config/lands.h"
#include "config/warmap.h"
#include "designer/designersworld.h"
#include "packages/mvc/viewclass.h"
#include "record/city.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/world/mapmanager.h"
#include "rules/world/raidreport.h"
#include "tools/viewexamples.h"

namespace {
struct Designers : DesignersWorld {};
}  // namespace

// If this test fails, adapt tests/designer/world/ to the changed layouts.
TEST_F(Designers, EachChangeFitsItsFile) { EXPECT_EQ(misfits, ""); }

TEST_F(Designers, TablesThatAreMissingAreEmpty) {
    TakeErrors();
    EXPECT_EQ(Config("test/missing").Entries().size(), 0u);
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(Config("test/broken").Entries().size(), 0u);
    Config("test/missing"), Config("test/broken");
    EXPECT_EQ(TakeErrors().size(), 2u) << "both the error in the table and the missing table are reported";
}

TEST_F(Designers, TextsInTablesMayBeFunctions) {
    const script::Table row = Config("test/texts");
    EXPECT_EQ(row.Func("price").TryCall(4), script::Value(8));
    EXPECT_EQ(row.Text("words"), "function of the hall")
        << "a text that begins with 'function' isn't a function";
    SetMultiLanguage("__en");
    EXPECT_EQ(row.Func("price").TryCall(5), script::Value(10));
    EXPECT_TRUE(row.Func("said"))
        << "a function that contains texts still works after a change of the language";
    SetMultiLanguage("");

    TakeErrors();
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(row.Func("wrong").TryCall().IsNil());
    EXPECT_EQ(TakeErrors().size(), 1u) << "a function that fails is reported once";
}

// Rows of a table may begin with any number, for example when one sheet is split into several files.
TEST_F(Designers, RowsCountFromOneInAnyTable) {
    const auto discovery = Maps().GetDiscoveryInfo(1);
    ASSERT_TRUE(discovery);
    EXPECT_GT(discovery->count, 3);
    EXPECT_GT(discovery->table.Sub(1).buildId(), 0);
    EXPECT_GT(War().getWarResultRewardTmpl(0).Sub(1).Number("score"), 0)
        << "row 0 holds the reward of players who leave the season";

    // Translations are found for such rows, too.
    SetMultiLanguage("__en");
    const script::Table ladder = Config("worldmap/brush", Config("worldmap/building", 1090001).Int("param"));
    EXPECT_GT(ladder.Length(), 1);
    EXPECT_TRUE(std::ranges::all_of(ladder.Sub(1).Text("enemyDesc"), [](unsigned char c) { return c < 128; }))
        << ladder.Sub(1).Text("enemyDesc");
    SetMultiLanguage("");
}

TEST_F(Designers, LevelsKeepTheNumbersOfTheirTable) {
    const int64_t plot = War().GetWarCityBuildingTmpls(201).front().tmplid();
    const script::Table levels = War().GetWarCityBuildingUpgradeTmpl(plot, 201);
    ASSERT_GT(levels.Length(), 1);
    EXPECT_LT(levels.Sub(1).Int("exp"), levels.Sub(2).Int("exp"))
        << "levels keep their numbers although the table has a row for level 0";
}

TEST_F(Designers, ASpyTakesTheFirstPriceOnly) {
    World().Add<record::raidtarget>({.targetPlayerLevel = 21});
    SyncWorld();
    const auto target = OneRecord<record::raidtarget>({.targetPlayerLevel = 21});
    ASSERT_EQ(War().GetInvestigateCost(21).size(), 2u);
    EXPECT_EQ(SpyCost(*target).size(), 1u);
}

// Buildings on the map may have a small radius or none.
TEST_F(Designers, TheFogsBrushMayHaveNoRadius) {
    for (float radius : {0.f, -5.f, 1.f, 9.f, 300.f}) {
        FogBrush brush{std::min(300.f, radius), radius, base::Vec2{}};
        int steps = 0;
        while (brush.Step({}) && steps < 20) ++steps;
        EXPECT_LE(steps, 1) << radius;
    }
}

TEST_F(Designers, ViewsOpenAndTakeTaps) {
    for (const auto& [name, arguments] : ViewExamples()) {
        if (arguments == "-" || name.starts_with("editor.")) continue;
        SCOPED_TRACE(name + " " + arguments);
        try {
            Play(name, arguments);
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what();
        }
        FailOnErrors();
    }
}
