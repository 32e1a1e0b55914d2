#include "rules/world/guards.h"

#include <limits>
#include <numeric>

#include "config/lands.h"
#include "config/tasks.h"
#include "config/warmap.h"
#include "record/army.h"
#include "record/world.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/forecast.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/droptypes.h"
#include "rules/records/countcheck.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/discovery.h"
#include "rules/world/raidreport.h"

namespace {

std::vector<double> PowersOfGuards(int64_t place) {
    std::vector<double> powers;
    if (War().IsTutorialCity(place)) {
        for (const config::garrisonteam& row : War().GetWarCityArmyTmpl(place).Rows()) {
            const script::Table team = CombatTeams().GetTeamInfoByTmpl(row.teamId());
            powers.insert(powers.end(), static_cast<size_t>(row.amount()),
                          Soldiers().GetTeamInfoFightPower(team));
        }
        return powers;
    }
    const int64_t monsters = place < 0 ? -place : Config<config::landplace>(place).monsterId();
    for (const script::Table& team : CombatTeams().GetTeamInfoListByMonster(monsters))
        powers.push_back(team.Number("fightPower"));
    return powers;
}

// Fight power of the player's teams after filling them up from the reserve, strongest first.
std::vector<double> PowersOfOwnTeams() {
    TeamManager::Reserve reserve = TeamManager::CurrentReserve();
    std::vector<double> powers;
    for (const auto& team : Teams().GetAllTeams())
        if (!WallPostOf(*team)) powers.push_back(TeamManager::PowerWhenFilled(team, reserve));
    std::ranges::sort(powers, std::greater());
    return powers;
}

bool DropsCurrency(const config::landplace& place, int64_t currency) {
    const config::guards guards = Config<config::guards>(place.monsterId());
    for (const script::Table& drops : {place.dropList(), guards ? guards.dropList() : nullptr})
        for (const Drop& drop : ReadDrops(drops))
            if (drop.type == DROP_TYPE::Currency && drop.param == currency) return true;
    return false;
}

// True if a story event warns the player and turns them back before the fight.
bool IsBlockedByStory(const config::landplace& place) {
    const int64_t condition = place.arrivalCondition();
    const config::condition story = condition ? Config<config::condition>(condition) : nullptr;
    return story && story.turnsBack() && PassesAllChecks(story.check());
}

bool AreGuardsPresent(int64_t place, const config::landplace& tmpl) {
    const auto monster = OneRecord<record::mapMonster>({.tmplId = place});
    if (monster && IsInFuture(monster->deadTime())) return false;
    if (tmpl.buildingtype() == "monster") return Buildings().FightsLeft(tmpl) != 0;
    return !Buildings().IsBuildingOccupied(place) && !Buildings().IsBuildingOpened(place);
}

}  // namespace

int64_t WeakestPlaceWithDrop(int64_t land, int64_t currency) {
    const size_t idleTeams = Teams().GetIdleTeams().size();
    int64_t weakest = 0;
    double best = 0;
    for (const int64_t id : discovery::ReachablePlaces(land)) {
        const config::landplace tmpl = Config<config::landplace>(id);
        if (!tmpl.monsterId() || !AreGuardsPresent(id, tmpl) || !DropsCurrency(tmpl, currency) ||
            IsBlockedByStory(tmpl))
            continue;
        // Fights against several teams need at least two.
        if (idleTeams < 2 && idleTeams < GuardTeamCount(id)) continue;
        const double odds = PowerRatioToGuards(id);
        if (odds <= best) continue;
        weakest = id;
        best = odds;
    }
    return weakest;
}

int64_t FirstPlaceToTake(int64_t place) {
    constexpr int64_t mapUnit = 1000000;
    const int64_t gate = place > mapUnit ? discovery::FirstPlaceToTake(place / mapUnit, place) : 0;
    return gate ? gate : place;
}

double PowerRatioToGuards(int64_t place) {
    const std::vector<double> guards = PowersOfGuards(place);
    if (guards.empty()) return std::numeric_limits<double>::infinity();
    std::vector<double> own = PowersOfOwnTeams();
    own.resize(guards.size());
    return std::accumulate(own.begin(), own.end(), 0.0) / std::accumulate(guards.begin(), guards.end(), 0.0);
}

int64_t MonsterRest(const config::landplace& lair, int64_t victories) {
    return std::min(LogicGlobalDef.Int("MapMonster_DeadTimeMax"),
                    lair.param() + (victories - 1) * LogicGlobalDef.Int("MapMonster_DeadTimeGrow"));
}

size_t GuardTeamCount(int64_t place) { return PowersOfGuards(place).size(); }

bool IsHardToTake(int64_t place) {
    return place && !ForecastFight(PowerRatioToGuards(place), 1).warning.empty();
}
bool IsEasyToTake(int64_t place) { return !place || ForecastFight(PowerRatioToGuards(place), 1).isEasy; }

bool IsHopeless(int64_t place) { return place && ForecastFight(PowerRatioToGuards(place), 1).isHopeless; }

bool NeedsSoldiersFor(int64_t place) {
    if (TeamManager::AreAllTeamsEmpty()) return true;
    if (!Teams().MissingSoldierType()) return false;
    if (!place) return !Teams().IsAnyTeamHalfFull();
    const Forecast fight = ForecastFight(PowerRatioToGuards(place), 1);
    return fight.isHopeless || (!fight.isEasy && Teams().HasTooFewSoldierTypes());
}
