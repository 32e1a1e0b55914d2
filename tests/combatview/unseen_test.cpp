// A battle of several teams that runs without being shown, pair after pair.
#include "battles.h"
#include "rules/army/battlefields.h"

TEST_F(Battles, RunUnseenPairAfterPair) {
    const std::string weak = Team(111, "", 1, 0, {1101}), strong = Team(513, "", 40, 3, {1101, 1102});
    const FieldPtr field = Prepare({strong, weak, strong}, {weak, strong, weak});
    field->m_rules = battle::RULES::BO3;
    field->m_bAnimate = false;
    script::Table own = script::Table::New(), enemies = script::Table::New();
    for (const battle::TeamPtr& team : field->m_tAtkArmy->m_tTeamList) own.Append(team->info->table);
    for (const battle::TeamPtr& team : field->m_tDefArmy->m_tTeamList) enemies.Append(team->info->table);
    int started = 0;
    const auto next = [&] {
        field->PrepareCombat();
        field->StartCombat(false);
    };
    Open("combat.uiautocombat", own, enemies, own, [&] { ++started, next(); }, next);
    EXPECT_EQ(started, 0);
    Step(1.8);
    EXPECT_EQ(started, 1);
    Step(0.6);
    EXPECT_EQ(field->m_nCurRound, 2);  // the next pair waits until the losses are shown
    Shot("unseen");
    for (int i = 0; i < 20 && !Shows("btnOver"); ++i) Step(0.5);
    EXPECT_EQ(field->m_nResults, (std::vector<int>{1, 2, 1}));
    EXPECT_TRUE(Shows("imgWin"));
    Step(1.5);
    Shot("unseenend");
}
