#include "app/views/campaignmap/wargoals.h"

#include "app/views/campaignmap/fief.h"
#include "app/views/war/barrierteams.h"
#include "config/warmap.h"
#include "record/army.h"
#include "record/warmap.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/tiredness.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/warrecords.h"

namespace {

// One of the player's fiefs that yields the currency (0: any) and fulfils the condition, or 0.
int64_t FindOwnPlot(int64_t currency, const std::function<bool(const Fief&)>& passes) {
    for (const auto& fief : AllRecords<record::warplyPowerCity>())
        for (const config::warbuilding& row :
             War().GetWarCityBuildingTmpls(fief->cityId(), WarTables::Buildings::Private))
            if (const int64_t plot = row.tmplid();
                (!currency || War().GetWarCityBuildingUpgradeTmpl(plot).Sub(1).cyType() == currency) &&
                passes(Fief(plot)))
                return plot;
    return 0;
}

// Cities in which the player may claim a fief. The capital is first. The city nearest to the player's armies
// is second, because the armies may not reach the others. During the tutorial only the capital is listed.
std::vector<int64_t> CitiesForFiefs() {
    const int64_t capital = War().GetPlayerHomeCityIdNew();
    std::vector<int64_t> cities = War().OwnBigCities();
    cities.insert(cities.begin(), {capital, War().GetNotPowerNearestBigCity()});
    std::erase_if(cities, [capital](int64_t city) {
        return !city || War().IsTutorialCity(city) || HasFief(city) ||
               (WarTutorial().isGuide && city != capital);
    });
    return cities;
}

}  // namespace

int64_t PlotToUpgrade(int64_t currency) { return FindOwnPlot(currency, &Fief::CanUpgrade); }
int64_t PlotToCollect(int64_t currency) {
    return FindOwnPlot(currency,
                       [](const Fief& fief) { return fief.IsYieldReady() && !fief.IsStorageFull(); });
}

int64_t FindCityToClaim(FiefClaim::State state) {
    const std::vector<int64_t> cities = CitiesForFiefs();
    const auto found =
        std::ranges::find(cities, state, [](int64_t city) { return FiefClaim::Of(city).state; });
    return found == cities.end() ? 0 : *found;
}

int64_t EnemyCityForFief() { return War().NearestEnemyCity(CitiesForFiefs().empty()); }

int64_t FirstRoadIfClosed(int64_t cityId) {
    const WarMapConfig::City* city = War().GetCityConfig(cityId);
    const int64_t road = city && !city->neibour.empty() ? RoadKey(cityId, city->neibour.front()) : 0;
    return War().ClosedRoads().contains(road) ? road : 0;
}

Clearing ClearingOfFirstRoad(int64_t home) {
    const int64_t road = FirstRoadIfClosed(home);
    PtrsTo<record::team> teams = Teams().GetIdleTeams();
    std::erase_if(teams, [](const auto& team) { return IsTooTired(*team); });
    const auto team = TeamManager::StrongestOf(teams);
    const auto army = team ? WarArmyOf(*team) : nullptr;
    if (!road || !army || OneRecord<record::warpathbreakarmy>({.pathKey = road})) return Clearing::Never;
    const bool isFull = Teams().PlanAutoAdd({team}).fills.empty();
    // The team has no soldiers, and none can be added.
    if (isFull && !CombatTeams().GetTeamInfoByData(team->dataId())) return Clearing::Never;
    return isFull && Barrier(War().GetWarPathBreakTmpl(road)->row).CanBeAttackedBy(*team, *army)
               ? Clearing::Now
               : Clearing::WhenTeamReady;
}
