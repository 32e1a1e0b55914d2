// A battle of several teams that is computed without being shown, one pair after the other.
#include "battles.h"
#include "rules/army/battlefields.h"
#include "views/changedlayouts.h"

struct UnseenBattle : Battles {
    const std::string weak = Team(111, "", 1, 0, {1101}), strong = Team(513, "", 40, 3, {1101, 1102});
    void Fight() {
        Fight({strong, weak, strong}, {weak, strong, weak});
        EXPECT_EQ(Combats().field->m_nResults, (std::vector<int>{1, 2, 1}));
    }
    void Fight(const std::vector<std::string>& attackers, const std::vector<std::string>& defenders);
};

void UnseenBattle::Fight(const std::vector<std::string>& attackers,
                         const std::vector<std::string>& defenders) {
    const FieldPtr field = Prepare(attackers, defenders, 1, {.rules = battle::RULES::BO3, .isAuto = true});
    script::Table own = script::Table::New(), enemies = script::Table::New();
    for (const battle::TeamPtr& team : field->m_tAtkArmy->m_tTeamList) own.Append(team->info->table);
    for (const battle::TeamPtr& team : field->m_tDefArmy->m_tTeamList) enemies.Append(team->info->table);
    int started = 0;
    const auto next = [&] {
        field->PrepareCombat();
        field->StartCombat(false);
        field->Update(3600);
    };
    Open("combat.uiautocombat", own, enemies, own, [&] { ++started, next(); }, next);
    EXPECT_EQ(started, 0);
    Step(1.8);
    EXPECT_EQ(started, 1);
    Step(0.6);
    EXPECT_EQ(field->m_nCurRound, 2);  // the next pair waits until the losses are shown
    TakeScreenshot("unseen");
    for (int i = 0; i < 20 && !Shows("btnOver"); ++i) Step(0.5);
    EXPECT_TRUE(Shows("imgWin"));
    Step(1.5);
    TakeScreenshot("unseenend");
}

TEST_F(UnseenBattle, RunsPairAfterPair) {
    Fight();
    CloseAllSecondaryViews();
    Step(0.5);
    EXPECT_EQ(Combats().field->m_nResult, battle::RESULT::WIN)
        << "a battle is decided even if a lost connection has closed its window";
}

TEST_F(UnseenBattle, EndsOnceItIsDecided) {
    Fight({strong, strong, strong}, {weak, weak, weak});
    EXPECT_EQ(Combats().field->m_nResults, (std::vector<int>{1, 1}));
    EXPECT_FALSE(Shows("imgVs")) << "no third fight is announced after two victories";
    EXPECT_FALSE(Shows("batresult_3"));
}

// A layout may have separate nodes for each side before and after the fight.
TEST_F(UnseenBattle, SupportsLayoutsWithSeparateSides) {
    const std::string side =
        "<Node name=\"#nodeVsHero\"><Node name=\"#lyHndHeroIcon\"/><Text name=\"#lyHheroLevel\" text=\"{1}\"/></Node>"
        "<Node name=\"#nodeTeam\"><Node name=\"#nodeSoldier_1\" w=\"50\" h=\"50\"><Node name=\"#nodeIcon\"/><Text name=\"#soldierStar\"/>"
        "<Text name=\"#soldierLevel\"/><Text name=\"#labelCount\"/></Node>"
        "<Node name=\"#lyHero\"><Node name=\"#ndHeroIcon\"/></Node></Node>"
        "<Node name=\"#ndResult\"><Image name=\"#batresult_1\" pic=\"art/dot.png\"/></Node>";
    std::string rows;
    for (int i = 1; i <= 3; ++i)
        rows += base::Format(
            "<Node name=\"#team_%d\" w=\"900\" h=\"90\" top=\"%d\"><Node name=\"#ndTeam_1\" w=\"90\" h=\"90\" left=\"200\">%s</Node>"
            "<Node name=\"#ndTeam_2\" w=\"90\" h=\"90\" right=\"200\">%s</Node><Node name=\"#imgVs\"/><Node name=\"#ndskeleton\"/></Node>",
            i, 90 * i, side, side);
    std::string layout = ChangedLayouts::Text("ui/combat/combat_arena.csb");
    const size_t first = layout.find("<Node name=\"#team_1\""), last = layout.find("<MainButton");
    ASSERT_NE(last, std::string::npos);
    ChangedLayouts layouts;
    layouts.Put("ui/combat/combat_arena.csb", layout.replace(first, last - first, rows));
    Fight();
    EXPECT_TRUE(Shows("batresult_1"));
    EXPECT_FALSE(Shows("nodeVsHero"));
    EXPECT_FALSE(Text("labelCount").empty());
}
