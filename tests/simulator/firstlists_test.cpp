#include "editor/firstlists.h"
#include "rules/army/fieldtables.h"
#include "simulator/simulatorgame.h"
#include "tools/randomfight.h"

namespace {

uint64_t LogOf(uint32_t seed) {
    FieldTables tables;
    battle::FightSetup setup = RandomFight(seed, tables);
    setup.gathersLog = true;
    setup.buffs = std::make_shared<battle::BuffTables>();
    const FieldPtr field = Battles().NewField(setup);
    field->PrepareCombat();
    field->StartCombat(false);
    EXPECT_GT(field->GetLog()->m_gatherInfo.size(), 100u);
    return battle::HashLines(field->GetLog()->m_gatherInfo);
}

}  // namespace

// A new work folder contains the game's own templates. Battles must have the same results after the editor
// has exported them.
TEST_F(SimulatorGame, ANewWorkFolderGivesTheGamesBattleResultsAndHasExamples) {
    std::vector<uint64_t> before, after;
    for (uint32_t seed = 1; seed <= 20; ++seed) before.push_back(LogOf(seed));
    std::string folder = std::exchange(TheEditor().m_sExportPath, TheEditor().m_sWorkPath);
    MakeFirstLists();
    TheEditor().m_sExportPath = folder;
    ASSERT_TRUE(std::filesystem::exists(TheEditor().m_sWorkPath + "res/config/skills/21011.lua"));
    for (uint32_t seed = 1; seed <= 20; ++seed) after.push_back(LogOf(seed));
    EXPECT_EQ(before, after);

    OpenPage();
    Tap("配置技能检查");
    Tap("close");
    Tap("配置平衡性检查");
    ASSERT_TRUE(RunUntil([&] { return Printed("total team 3"); }, 300));
    TakeScreenshot("balance");
}
