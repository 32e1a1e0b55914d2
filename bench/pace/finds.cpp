#include "bench/pace/finds.h"

#include "base/format.h"
#include "config/lands.h"
#include "config/tasks.h"
#include "config/warmap.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/raids.h"
#include "devserver/features/wartutorial.h"
#include "record/city.h"
#include "record/guide.h"
#include "record/season.h"
#include "record/warmap.h"
#include "record/world.h"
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

namespace {

bool IsUncertain(double odds) {
    const Forecast forecast = ForecastFight(odds, 1);
    return !forecast.isEasy && !forecast.isHopeless;
}

bool IsLessonOpen(Lord& lord, int64_t city) {
    const std::vector<double> tasks =
        LogicGlobalDef.List("War_Guide_citys").Sub(city).Sub("guideTasks").Numbers();
    return War().GetGuideCityCanMove(city) && std::ranges::any_of(tasks, [&](double task) {
               return lord.FindOne<record::task>({.tmplId = static_cast<int64_t>(task)});
           });
}

bool IsOutOfReach(Lord& lord, const record::warcity& city) {
    const auto seen = War().City(city.cityId());
    const int64_t country = CountryOf(lord);
    return !seen || seen->countryId() == country || !WhyNotAttack(*seen, country).empty() ||
           IsAtTruce(*seen, country) ||
           !War().GetMovePath(lord.FindOrThrow<record::warjoiner>().cityId(), city.cityId(), country);
}

double PowerOf(const std::vector<int64_t>& teams) {  // the joint power of teams that fight one after another
    double power = 0;
    for (const int64_t team : teams) power = std::hypot(power, Soldiers().GetTeamFightPower(team));
    return power;
}

// Returns the tower's next stage that the player might lose, or 0. At most three easier stages come first,
// which take a few minutes.
int64_t StageHeMayLose(Lord& lord, const config::landplace& tower) {
    constexpr int64_t before = 3;
    const auto stages = ConfigList<config::towerstage>(tower.param());
    const auto* passed = lord.FindOne<record::brush>({.buildId = tower.id()});
    const int64_t next = 1 + (passed ? passed->passLv() : 0);
    for (int64_t stage = next; stage <= next + before && stages.Sub(stage); ++stage)
        if (IsUncertain(PowerRatioToGuards(-stages.Sub(stage).monsterId()))) return stage;
    return 0;
}

std::string NameOf(const record::warcity& city) { return GetDesc(War().GetWarMapTmpl(city.cityId()).name()); }

}  // namespace

std::vector<const record::warcity*> CitiesToAttack(Lord& lord) {
    std::vector<const record::warcity*> cities;
    const int64_t country = CountryOf(lord);
    if (!country) return cities;
    for (const auto* city : lord.All<record::warcity>()) {
        const bool isLesson = RoomOf(*city).kind == Room::Lord;
        if (city->countryId() == country || isLesson == IsTutorialOver(lord)) continue;
        if (isLesson ? IsLessonOpen(lord, city->cityId()) : !IsOutOfReach(lord, *city))
            cities.push_back(city);
    }
    return cities;
}

std::string FightHeMayLose(Lord& lord, const std::vector<int64_t>& teams) {
    for (const int64_t place : discovery::ReachablePlaces(lord.FindOrThrow<record::map>().mapId())) {
        const auto tmpl = Config<config::landplace>(place);
        const auto* held = lord.FindOne<record::building>({.tmplId = place});
        if (tmpl.buildingtype() == "brush" && held && held->status()) {
            if (const int64_t stage = StageHeMayLose(lord, tmpl))
                return base::Format("%s, stage %d", GetDesc(tmpl.name()), static_cast<int>(stage));
            continue;
        }
        if (!tmpl.monsterId() || lord.FindOne<record::mapMonster>({.tmplId = place}) ||
            (held && held->status()))
            continue;
        if (const double odds = PowerRatioToGuards(place); IsUncertain(odds))
            return base::Format("%s %.2f", GetDesc(tmpl.name()), odds);
    }
    for (const auto* city : CitiesToAttack(lord))
        if (const double odds = PowerOf(teams) / PowerOfSide(lord, *city, true); IsUncertain(odds))
            return base::Format("%s %.2f", NameOf(*city), odds);
    return "";
}

std::string PlaceToWin(Lord& lord, const std::vector<int64_t>& teams) {
    const double power = PowerOf(teams);
    if (power == 0) return "";
    const auto castles =
        std::ranges::count_if(lord.All<record::raidtarget>(), [&](const record::raidtarget* castle) {
            return castle->targetPlayerWPTime() <= lord.Now() && WouldWinRaid(lord, *castle, teams);
        });
    const auto cities = std::ranges::count_if(CitiesToAttack(lord), [&](const record::warcity* city) {
        return power > PowerOfSide(lord, *city, true);
    });
    return castles + cities
               ? base::Format("%d castles, %d cities", static_cast<int>(castles), static_cast<int>(cities))
               : "";
}

std::vector<config::task> TasksInList(Lord& lord) {
    std::vector<config::task> tasks;
    for (const auto* task : lord.All<record::task>()) {
        const int64_t id = task->tmplId();
        if (task->value() >= 0 && !TaskMgr::IsAimTask(id)) tasks.push_back(Tasks().GetTaskTmpl(id));
    }
    return tasks;
}

std::vector<config::task> TaskOnBar() {
    const TaskMgr::QuickTask task = Tasks().PickQuickTask();
    if (!task.tmpl || task.complete) return {};
    return {task.tmpl};
}

std::vector<int64_t> TemplatesNamedBy(const config::task& task, const char* tag) {
    const config::taskgoal goal = task.param();
    if (goal.name() != tag || !goal.filter()) return {};
    const script::Value which = goal.filter()["tmplId"];
    const script::Table several = which.AsTable() ? which.AsTable() : script::Table::List({which});
    std::vector<int64_t> named;
    for (const script::Entry& each : several.Entries()) named.push_back(each.value.Int());
    return named;
}

std::vector<int64_t> BuildingsAskedFor(const std::vector<config::task>& tasks) {
    std::vector<int64_t> asked;
    for (const config::task& task : tasks)
        for (const int64_t building : TemplatesNamedBy(task, "homebuilding")) {
            if (const int64_t before = building ? BuildingNeededFirst(BuildingStateOf(building)) : 0)
                asked.push_back(before);
            if (building) asked.push_back(building);
        }
    return asked;
}

std::string BuildingToSaveFor(const std::vector<int64_t>& buildings,
                              const std::function<double(int64_t currency)>& yields) {
    constexpr double someHours = 0.1, least = 0.3, most = 3;  // in days
    std::string found;
    double dearest = 0;
    for (const int64_t id : buildings) {
        const BuildingState building = BuildingStateOf(id);
        if (!building.NextLevelRow() || building.upgradeTime || !building.IsKnown() ||
            !UnmetCondition(building).empty())
            continue;
        double days = 0, missing = 0;
        bool hasRoom = true;
        for (const Cost& cost : UpgradeCosts(building)) {
            const double capacity = StorageCapacity(cost.param),
                         secondsPerDay = std::max(1.0, yields(cost.param)),
                         held = Currencies().GetCurrency(static_cast<int>(cost.param));
            hasRoom = hasRoom && (capacity == 0 || cost.value <= capacity);
            days = std::max(days, cost.value / secondsPerDay);
            missing = std::max(missing, (cost.value - held) / secondsPerDay);
        }
        if (!hasRoom || days <= dearest || days > most || (days < least && missing < someHours)) continue;
        dearest = days;
        found = base::Format("%s %d for %.1f days", GetDesc(building.tmpl.name()),
                             static_cast<int>(building.level + 1), days);
    }
    return found;
}

}  // namespace pace
