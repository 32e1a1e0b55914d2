#include "bench/pace/finds.h"

#include "base/format.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/raids.h"
#include "devserver/features/warlessons.h"
#include "rules/army/forecast.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citymgr.h"
#include "rules/city/citywork.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "rules/world/discovery.h"
#include "rules/world/guards.h"

namespace pace {

using namespace dev;

std::string FightHeMayLose(Lord& lord) {
    const int64_t land = lord.Must("map").Int("mapId");
    std::string found;
    double closest = 0;
    for (const int64_t place : discovery::WithinReach(land)) {
        const script::Table tmpl = Config("worldmap/building", place);
        const Row* held = lord.One("building", {{"tmplId", place}});
        if (!tmpl.Int("monsterId") || lord.One("mapMonster", {{"tmplId", place}}) ||
            (held && held->Int("status")))
            continue;
        const double odds = OddsAgainstGuards(place);
        const Forecast forecast = ForecastFight(odds, 1);
        if (forecast.isEasy || forecast.isHopeless || odds <= closest) continue;
        closest = odds;
        found = base::Format("%s %.2f", GetDesc(tmpl.Text("name")), odds);
    }
    return found;
}

std::set<int64_t> LessonsOpen(Lord& lord) {
    std::set<int64_t> open;
    if (AreLessonsOver(lord)) return open;
    for (const Row* city : lord.All("warcity")) {
        if (city->room().kind != Room::Lord || city->Int("countryId") == CountryOf(lord)) continue;
        for (double task :
             LogicGlobalDef.List("War_Guide_citys").Sub(city->Int("cityId")).Sub("guideTasks").Numbers())
            if (lord.One("task", {{"tmplId", static_cast<int64_t>(task)}})) open.insert(city->Int("cityId"));
    }
    return open;
}

std::string PlaceToWin(Lord& lord, const std::vector<int64_t>& teams) {
    double power = 0;  // one team after another
    for (const int64_t team : teams) power = std::hypot(power, Soldiers().GetTeamFightPower(team));
    if (power == 0) return "";
    const auto wouldFall = [&](const Row& city) { return power > PowerAt(lord, city, true); };
    int castles = 0, cities = 0;
    for (const Row* castle : lord.All("raidtarget")) {
        const Lord* host = lord.realm().Find(castle->Int("targetPlayerId"));
        castles += host && castle->Int("targetPlayerWPTime") <= lord.Now() && WouldWin(lord, *castle, teams);
    }
    const std::set<int64_t> lessons = LessonsOpen(lord);
    for (const int64_t city : lessons) cities += wouldFall(lord.Must("warcity", {{"cityId", city}}));
    if (const int64_t country = CountryOf(lord); country && AreLessonsOver(lord))
        for (const Row* city : lord.All("warcity")) {
            const RecordPtr seen =
                city->room().kind == Room::Lord ? nullptr : War().City(city->Int("cityId"));
            if (!seen || seen->Int("countryId") == country || !AttackRefusal(*seen, country).empty() ||
                IsAtTruce(*seen, country))
                continue;
            cities += War()
                          .GetMovePath(lord.Must("warjoiner").Int("cityId"), city->Int("cityId"), country)
                          .has_value() &&
                      wouldFall(*city);
        }
    return castles + cities ? base::Format("%d castles, %d cities", castles, cities) : "";
}

std::vector<int64_t> BuildingsAskedFor(Lord& lord) {
    std::vector<int64_t> asked;
    for (const Row* task : lord.All("task")) {
        const script::Table tmpl = task->Int("value") < 0 || TaskMgr::IsAimTask(task->Int("tmplId"))
                                       ? nullptr
                                       : Tasks().GetTaskTmpl(task->Int("tmplId")),
                            goal = tmpl ? tmpl.Sub("param") : nullptr;
        if (!goal || goal.Text("name") != "homebuilding" || !goal.Sub("filter")) continue;
        const script::Value which = goal.Sub("filter")["tmplId"];
        const script::Table several = which.AsTable() ? which.AsTable() : script::Table::List({which});
        for (const script::Entry& each : several.Entries()) {
            const int64_t id = each.value.Int(), before = id ? UnmetBuilding(StateOf(id)) : 0;
            if (before) asked.push_back(before);
            if (id) asked.push_back(id);
        }
    }
    return asked;
}

std::string WorthSavingFor(const std::vector<int64_t>& buildings,
                           const std::function<double(int64_t currency)>& yields) {
    constexpr double shortest = 0.1, longest = 3;  // days
    std::string found;
    double most = shortest;
    for (const int64_t id : buildings) {
        const BuildingState building = StateOf(id);
        if (!building.Step() || building.upgradeTime || !building.IsKnown() ||
            !UnmetCondition(building).empty())
            continue;
        double days = 0;
        bool hasRoom = true;
        for (const Cost& cost : StepCosts(building)) {
            const double capacity = StorageCapacity(cost.param);
            hasRoom = hasRoom && (capacity == 0 || cost.value <= capacity);
            days = std::max(days, (cost.value - Currencies().GetCurrency(static_cast<int>(cost.param))) /
                                      std::max(1.0, yields(cost.param)));
        }
        if (!hasRoom || days <= most || days > longest) continue;
        most = days;
        found = base::Format("%s %d in %.1f days", GetDesc(building.tmpl.Text("name")),
                             static_cast<int>(building.level + 1), days);
    }
    return found;
}

}  // namespace pace
