#include "rules/world/guards.h"

#include <limits>
#include <numeric>

#include "rules/army/combatteammgr.h"
#include "rules/army/forecast.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/droptypes.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/discovery.h"

namespace {

std::vector<double> PowersOfGuards(int64_t place) {
    std::vector<double> powers;
    for (const script::Table& team :
         CombatTeams().GetTeamInfoListByMonster(Config("worldmap/building", place).Int("monsterId")))
        powers.push_back(team.Number("fightPower"));
    return powers;
}

// Their ranks filled from the reserve, the strongest first.
std::vector<double> OwnPowers() {
    std::map<int64_t, double> reserve;  // by type
    for (const RecordPtr& soldiers : AllRecords("homesoldier"))
        reserve[soldiers->Int("tmplId")] += static_cast<double>(soldiers->Int("amount"));
    std::vector<double> powers;
    for (const RecordPtr& record : Teams().GetAllTeams()) {
        const script::Table team = CombatTeams().GetTeamInfoByData(record->dataId(), true);
        if (!team) continue;
        const double full = team.Sub("heroInfo").Sub("attributes").Number("soldiers");
        for (const script::Entry& entry : team.Sub("soldiers").Entries()) {
            script::Table stack = entry.value.AsTable();
            double& waiting = reserve[stack.Sub("info").Sub("template").Int("tmplid")];
            const double joining = std::clamp(full - stack.Number("count"), 0.0, waiting);
            stack.Set("count", stack.Number("count") + joining);
            waiting -= joining;
        }
        powers.push_back(Soldiers().GetTeamInfoFightPower(team));
    }
    std::ranges::sort(powers, std::greater());
    return powers;
}

bool Leave(const script::Table& place, int64_t currency) {
    const script::Table guards = Config("worldmap/monster", place.Int("monsterId"));
    for (const script::Table& drops : {place.Sub("dropList"), guards ? guards.Sub("dropList") : nullptr})
        for (const Drop& drop : ReadDrops(drops))
            if (drop.type == DROP_TYPE::Currency && drop.param == currency) return true;
    return false;
}

bool StandThere(int64_t place, const script::Table& tmpl) {
    const RecordPtr monster = OneRecord("mapMonster", {{"tmplId", place}});
    if (monster && monster->Int("deadTime") > ServerTime()) return false;
    if (tmpl.Text("buildingtype") == "monster") return Buildings().FightsLeft(tmpl) != 0;
    return !Buildings().IsBuildingOccupied(place) && !Buildings().IsBuildingOpened(place);
}

}  // namespace

int64_t GuardsWith(int64_t land, int64_t currency) {
    int64_t weakest = 0;
    double best = 0;
    for (const int64_t id : discovery::WithinReach(land)) {
        const script::Table tmpl = Config("worldmap/building", id);
        if (!tmpl.Int("monsterId") || !StandThere(id, tmpl) || !Leave(tmpl, currency)) continue;
        const double odds = OddsAgainstGuards(id);
        if (odds <= best || !ForecastFight(odds, 1).warning.empty()) continue;
        weakest = id;
        best = odds;
    }
    return weakest;
}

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
