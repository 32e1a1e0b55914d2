#include "rules/world/guards.h"

#include <limits>
#include <numeric>

#include "rules/army/combatteammgr.h"
#include "rules/army/forecast.h"
#include "rules/army/formation.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"

namespace {

std::vector<double> PowersOfGuards(int64_t place) {
    std::vector<double> powers;
    for (const script::Table& team :
         CombatTeams().GetTeamInfoListByMonster(Config("worldmap/building", place).Int("monsterId")))
        powers.push_back(team.Number("fightPower"));
    return powers;
}

// Their ranks filled from the reserve, the strongest first. Soldiers of another level can't join a stack.
std::vector<double> OwnPowers() {
    Formation formation;
    formation.Reset();
    std::vector<double> powers;
    for (const RecordPtr& record : Teams().GetAllTeams()) {
        for (const auto& [kind, place] : formation.PlanTopUp(record).additions)
            formation.Add(record, kind, place);
        const script::Table team = CombatTeams().GetTeamInfoByData(record->dataId(), true);
        if (!team) continue;
        for (const script::Entry& entry : team.Sub("soldiers").Entries()) {
            script::Table stack = entry.value.AsTable();
            stack.Set("count", formation.Of(record).at(static_cast<int>(stack.Int("sort"))).amount);
        }
        powers.push_back(Soldiers().GetTeamInfoFightPower(team));
    }
    std::ranges::sort(powers, std::greater());
    return powers;
}

}  // namespace

double OddsAgainstGuards(int64_t place) {
    const std::vector<double> guards = PowersOfGuards(place);
    if (guards.empty()) return std::numeric_limits<double>::infinity();
    std::vector<double> own = OwnPowers();
    own.resize(guards.size());
    return std::accumulate(own.begin(), own.end(), 0.0) / std::accumulate(guards.begin(), guards.end(), 0.0);
}

bool NeedsSoldiersFor(int64_t place) {
    if (TeamManager::IsNobodyLeft()) return true;
    return Teams().MissingType() && ForecastFight(OddsAgainstGuards(place), 1).isHopeless;
}
