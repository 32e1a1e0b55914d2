#include "app/models/editor/simulator/manyfights.h"

#include "app/models/editor/simulator.h"
#include "base/clock.h"
#include "base/log.h"

using script::Table;

namespace {

constexpr int mostWins = 1000;  // some teams never lose

using Survivors = std::map<int64_t, double>;  // by soldier type

Table AttackTeam(const Survivors& survivors) {
    Table team = Simulator().Team("m_sAtkArmy"), left = Table::New();
    for (const auto& [place, entry] : team.Sub("soldiers").Entries()) {
        Table stack = entry.AsTable();
        int64_t type = stack.Sub("info").Sub("template").Int("tmplid");
        auto survived = survivors.find(type);
        if (survived == survivors.end()) continue;
        stack.Set("count", survived->second);
        printInfo("set tSoldier tmplId%d count  =%s", type, base::NumberText(survived->second));
        left.Append(stack);
    }
    if (left.Length()) team.Set("soldiers", left);
    return team;
}

Survivors After(const battle::CombatTeam& team) {
    Survivors survivors;
    for (size_t i = 0; i < team.info->soldiers.size(); ++i) {
        const battle::CombatSoldier& soldier = *team.m_tSoldiers[i];
        if (soldier.count <= 0) continue;
        survivors[soldier.info.tmplid] = soldier.count;
        printInfo("tSoldier tmplId%d last count  =%s", soldier.info.tmplid,
                  base::NumberText(team.info->soldiers[i].count));
    }
    return survivors;
}

}  // namespace

Steps TallyFights() {
    CombatSimulator& simulator = Simulator();
    std::map<int, int> tally;
    double amount = simulator.settings.Number("m_sAmount");
    for (int i = 1; i <= amount; ++i) {
        double start = base::TheClock().Processor();
        simulator.Prepare(simulator.Teams("m_sAtkArmy"), simulator.Teams("m_sDefArmy"));
        int result = static_cast<int>(simulator.Fight(CombatSimulator::RandomSeed()));
        printInfo("combat result %d use time %f", result, base::TheClock().Processor() - start);
        ++tally[result];
        co_await Pause();
    }
    for (const auto& [result, count] : tally)
        printInfo("mult combat result %d amount %d/%d", result, count, static_cast<int>(amount));
}

Steps CountWinsInARow() {
    CombatSimulator& simulator = Simulator();
    Survivors survivors;
    int wins = 0;
    for (; wins < mostWins; ++wins) {
        simulator.Prepare({AttackTeam(survivors)}, {simulator.Team("m_sDefArmy")});
        battle::RESULT result = simulator.Fight(CombatSimulator::RandomSeed());
        printInfo("self.simulator.m_tField.m_nResult =%d", static_cast<int>(result));
        survivors = After(*simulator.m_tField->m_tAtkArmy->m_tTeamList.front());
        if (result != battle::RESULT::WIN) break;
        co_await Pause();
    }
    printInfo("team A combat result is win amount %d", wins);
}
