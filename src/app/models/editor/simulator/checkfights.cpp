#include "app/models/editor/simulator/checkfights.h"

#include "app/models/editor/simulator.h"
#include "app/models/editor/simulator/checkteam.h"
#include "app/models/editor/simulator/worktemplates.h"
#include "base/log.h"
#include "rules/army/fieldtables.h"

using script::Table;

namespace {

constexpr CheckLevels balanceLevels{
    .heroStar = 5, .heroLevel = 70, .heroSkillLv = 15, .soldierStar = 5, .soldierLevel = 60};
constexpr uint32_t mostSeeds = 100000;

struct CheckTables {
    std::shared_ptr<battle::BuffGetter> buffs = std::make_shared<battle::BuffTables>();
    std::shared_ptr<battle::CombatTables> others = std::make_shared<FieldTables>(true);
};
CheckTables& TheCheckTables() {
    static CheckTables tables;
    return tables;
}

battle::TeamInfoPtr ReadCheckTeam(const Table& checkTeam, const CheckLevels& levels) {
    Table team = buildCombatTeam(checkTeam, levels);
    if (!team) throw script::Error("a check team has no soldiers");
    return battle::ReadTeamInfo(team, *TheCheckTables().others);
}

battle::TeamInfoPtr ReadTeamFile(const char* setting) {
    return ReadCheckTeam(ReadWorkFile("testteam/" + Simulator().settings.Text(setting) + ".lua"), {});
}

}  // namespace

void ResetCombatField() {
    CombatSimulator& simulator = Simulator();
    simulator.ResetSetup();
    simulator.setup.buffs = TheCheckTables().buffs;
    simulator.setup.tables = TheCheckTables().others;
    simulator.SetMap();
}

battle::TeamInfoPtr ReadBalanceTeam(const Table& team) { return ReadCheckTeam(team, balanceLevels); }

battle::RESULT tryCombat(const battle::TeamInfoPtr& attack, const battle::TeamInfoPtr& defence) {
    CombatSimulator& simulator = Simulator();
    bool isGood = CombatSimulator::RunAndReport([&] {
        simulator.Prepare({attack}, {defence});
        simulator.Fight(CombatSimulator::RandomSeed(mostSeeds));
    });
    if (!isGood) {
        printInfo("find combat error");
        simulator.Replay();
    }
    return simulator.m_tField->m_nResult;
}

void ShowTestBalanceFight() {
    battle::TeamInfoPtr attack = ReadTeamFile("m_sAtkArmy"), defence = ReadTeamFile("m_sDefArmy");
    ResetCombatField();
    Simulator().Prepare({attack}, {defence});
    Simulator().Show(CombatSimulator::RandomSeed(mostSeeds));
}
