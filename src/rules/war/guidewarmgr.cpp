#include "rules/war/guidewarmgr.h"

#include <algorithm>

#include "base/format.h"
#include "config/tasks.h"
#include "config/warmap.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/warmap.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"

namespace {

const ManagerClass<GuideWarMgr> guideWarMgr{"guide.guidewarmgr"};

constexpr size_t leastCities = 5;  // four small cities and a large one

int64_t MappedCity(const std::map<int64_t, int64_t>& cities, int64_t city) {
    if (cities.empty()) return city;
    const auto found = cities.find(city);
    return found == cities.end() ? 0 : found->second;
}

}  // namespace

void GuideWarMgr::AssignTutorialCities(int64_t country) {
    const std::vector<double> lessons = LogicGlobalDef.List("War_Guide_city_list").Numbers();
    const std::vector<double> cities = LogicGlobalDef.List("War_Guide_city_mapping").Sub(country).Numbers();
    guideCities_.clear();
    originals_.clear();
    for (size_t i = 0; i < std::min(cities.size(), lessons.size()); ++i) {
        const auto city = static_cast<int64_t>(cities[i]), lesson = static_cast<int64_t>(lessons[i]);
        guideCities_[city] = lesson;
        originals_[lesson] = city;
    }
}

std::string GuideWarMgr::DescribeMissingData(int64_t country) const {
    if (!War().Map()) return {};  // there is no season yet
    const std::vector<double> lessons = LogicGlobalDef.List("War_Guide_city_list").Numbers();
    const script::Table cities = LogicGlobalDef.List("War_Guide_city_mapping").Sub(country),
                        rows = LogicGlobalDef.List("War_Guide_citys");
    if (lessons.size() < leastCities)
        return base::Format("War_Guide_city_list has %d cities", lessons.size());
    for (size_t i = 0; i < lessons.size(); ++i) {
        const auto lesson = static_cast<int64_t>(lessons[i]);
        const int64_t city = cities.Int(static_cast<int>(i) + 1);
        if (!War().Map()->Find(city))
            return base::Format("War_Guide_city_mapping maps %d to city %d, which this map doesn't have",
                                lesson, city);
        const script::Table row = rows.Sub(lesson);
        if (!row) return base::Format("War_Guide_citys has no %d", lesson);
        const std::vector<double> tasks = row.Sub("guideTasks").Numbers();
        if (!tasks.empty() && std::ranges::none_of(tasks, [](double task) {
                return bool(Tasks().GetTaskTmpl(static_cast<int64_t>(task)));
            }))
            return base::Format("War_Guide_citys: %d depends on tasks that don't exist", lesson);
    }
    for (double box : LogicGlobalDef.List("War_Guide_Mapping_FirstBoxCityId").Numbers())
        if (std::ranges::find(lessons, box) == lessons.end())
            return base::Format(
                "War_Guide_Mapping_FirstBoxCityId contains %d, which War_Guide_city_list doesn't contain",
                box);
    return {};
}

int64_t GuideWarMgr::getGuideCity(int64_t city) const { return MappedCity(guideCities_, city); }
int64_t GuideWarMgr::getOriginalCity(int64_t city) const { return MappedCity(originals_, city); }
int64_t GuideWarMgr::RealCityOf(int64_t city) const {
    const auto found = originals_.find(city);
    return found == originals_.end() ? city : found->second;
}

int64_t GuideWarMgr::getBigGuideCityId() const { return LogicGlobalDef.List("War_Guide_city_list").Int(5); }

bool GuideWarMgr::IsOpen(int64_t lesson) const {
    const std::vector<double> tasks =
        LogicGlobalDef.List("War_Guide_citys").Sub(lesson).Sub("guideTasks").Numbers();
    return std::ranges::any_of(tasks, [](double task) {
        return OneRecord<record::task>({.tmplId = static_cast<int64_t>(task)}) != nullptr;
    });
}

bool GuideWarMgr::IsCityLocked(int64_t city) const { return isGuide && !War().GetGuideCityCanMove(city); }

int64_t GuideWarMgr::NextEnemyCity() const {
    for (double each : LogicGlobalDef.List("War_Guide_city_list").Numbers())
        if (const auto city = static_cast<int64_t>(each); War().City(city) && !checkCityOwnCountry(city))
            return city;
    return 0;
}

int64_t GuideWarMgr::NextDueCity() const {
    const int64_t city = NextEnemyCity();
    return IsOpen(city) ? city : 0;
}

bool GuideWarMgr::checkCityOwnCountry(int64_t city) const {
    const auto record = War().City(city);
    return record && record->countryId() == War().CountryId();
}

GuideWarMgr::BigCityState GuideWarMgr::checkBigCityState() const {
    if (const auto player = OneRecord<record::player>();
        player && player->warGuide() != TutorialState::Running)
        return TutorialOver;
    const std::vector<double> cities = LogicGlobalDef.List("War_Guide_city_list").Numbers();
    if (cities.size() < leastCities) return TutorialOver;
    bool allSmall = true;
    for (size_t i = 0; i + 1 < leastCities && allSmall; ++i) {
        const auto city = static_cast<int64_t>(cities[i]);
        if (!War().City(city)) return TutorialOver;
        allSmall = checkCityOwnCountry(city);
    }
    const auto big = War().City(getBigGuideCityId());
    const bool ownsBig = big && big->countryId() == War().CountryId();
    if (!allSmall) return ownsBig ? OnlyBigCityTaken : SmallCitiesLeft;
    if (ownsBig) return AllTaken;
    const auto armies = AllRecords<record::warguidearmy>();
    const bool marches = std::ranges::any_of(armies, [](const auto& army) { return army->pathKey() != 0; });
    return !armies.empty() && (marches || (big && big->attackCountry() != 0)) ? BigCityAttacked : BigCityLeft;
}

config::tutorialtexts GuideWarMgr::getGuideArmyTmpl() const { return SingleConfig<config::tutorialtexts>(); }

const script::Methods* GuideWarMgr::ScriptMethods() const {
    using script::Method;
    using script::OrNil;
    static const script::Methods methods{{"isGuide", script::Field<&GuideWarMgr::isGuide>},
                                         {"getGuideCity", OrNil<Method<&GuideWarMgr::getGuideCity>>},
                                         {"getOriginalCity", OrNil<Method<&GuideWarMgr::getOriginalCity>>},
                                         {"isGuideCity", Method<&GuideWarMgr::isGuideCity>},
                                         {"checkCityOwnCountry", Method<&GuideWarMgr::checkCityOwnCountry>},
                                         {"checkBigCityState", Method<&GuideWarMgr::checkBigCityState>},
                                         {"getBigGuideCityId", Method<&GuideWarMgr::getBigGuideCityId>},
                                         {"getGuideArmyTmpl", Method<&GuideWarMgr::getGuideArmyTmpl>}};
    return &methods;
}
