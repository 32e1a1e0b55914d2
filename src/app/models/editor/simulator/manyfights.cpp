#include "app/models/editor/simulator/manyfights.h"

#include "app/models/editor/simulator/kepttables.h"
#include "app/models/editor/simulator/teamtables.h"
#include "base/clock.h"
#include "base/log.h"

using script::Table;

namespace {

constexpr int mostWins = 1000;  // ends the count, since some teams never lose

// Number of survivors by soldier type and place.
using Survivors = std::map<std::pair<int64_t, double>, double>;

// The team with only these soldiers, or the unchanged team if there are none.
Table TeamOfSurvivors(const Table& team, const Survivors& survivors) {
    Table left = Table::New();
    for (const auto& [place, entry] : team.Sub("soldiers").Entries()) {
        Table stack = Table::New();
        CopyFields(entry.AsTable(), stack);
        int64_t type = stack.Sub("info").Sub("template").Int("tmplid");
        auto survived = survivors.find({type, stack.Number("sort")});
        if (survived == survivors.end()) continue;
        stack.Set("count", survived->second);
        printInfo("set tSoldier tmplId%d count  =%s", type, base::NumberText(survived->second));
        left.Append(stack);
    }
    if (!left.Length()) return team;
    Table remaining = Table::New();
    CopyFields(team, remaining);
    remaining.Set("soldiers", left);
    return remaining;
}

Survivors CountSurvivors(const battle::CombatTeam& team) {
    Survivors survivors;
    for (size_t i = 0; i < team.info->soldiers.size(); ++i) {
        const battle::CombatSoldier& soldier = *team.m_tSoldiers[i];
        if (soldier.count <= 0) continue;
        survivors[{soldier.info.tmplid, team.info->soldiers[i].sort}] = soldier.count;
        printInfo("tSoldier tmplId%d last count  =%s", soldier.info.tmplid,
                  base::NumberText(team.info->soldiers[i].count));
    }
    return survivors;
}

}  // namespace

LongTask TallyFights() {
    CombatSimulator& simulator = Simulator();
    std::map<int, int> tally;
    double amount = simulator.settings.Number("m_sAmount");
    if (amount < 1) co_return;
    KeptTables tables;
    CombatSimulator::Army attack = simulator.Read(simulator.Teams("m_sAtkArmy")),
                          defence = simulator.Read(simulator.Teams("m_sDefArmy"));
    for (int i = 1; i <= amount; ++i) {
        double start = base::TheClock().ProcessorTime();
        simulator.Prepare(attack, defence);
        int result = static_cast<int>(simulator.Fight(CombatSimulator::RandomSeed()));
        printInfo("combat result %d use time %f", result, base::TheClock().ProcessorTime() - start);
        ++tally[result];
        co_await Pause();
    }
    for (const auto& [result, count] : tally)
        printInfo("mult combat result %d amount %d/%d", result, count, static_cast<int>(amount));
}

LongTask CountWinsInARow() {
    CombatSimulator& simulator = Simulator();
    KeptTables tables;
    Table team = simulator.Team("m_sAtkArmy");
    CombatSimulator::Army defence = simulator.Read({simulator.Team("m_sDefArmy")});
    Survivors survivors;
    int wins = 0;
    for (; wins < mostWins; ++wins) {
        simulator.Prepare(simulator.Read({TeamOfSurvivors(team, survivors)}), defence);
        battle::RESULT result = simulator.Fight(CombatSimulator::RandomSeed());
        printInfo("self.simulator.m_tField.m_nResult =%d", static_cast<int>(result));
        survivors = CountSurvivors(*simulator.m_tField->m_tAtkArmy->m_tTeamList.front());
        if (result != battle::RESULT::WIN) break;
        co_await Pause();
    }
    printInfo("team A combat result is win amount %d", wins);
}
