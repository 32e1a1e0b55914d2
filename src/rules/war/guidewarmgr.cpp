#include "rules/war/guidewarmgr.h"

#include "rules/tables/logicglobaldef.h"
#include "rules/records/recordsource.h"
#include "rules/war/campaignmapmgr.h"

namespace {

const ManagerClass<GuideWarMgr> guideWarMgr{"guide.guidewarmgr"};

int64_t At(const std::map<int64_t, int64_t>& cities, int64_t city) {
    if (cities.empty() || ReadsFrom::Current()) return city;
    const auto found = cities.find(city);
    return found == cities.end() ? 0 : found->second;
}

}  // namespace

void GuideWarMgr::MapCities(int64_t country) {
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

int64_t GuideWarMgr::getGuideCity(int64_t city) const { return At(guideCities_, city); }
int64_t GuideWarMgr::getOriginalCity(int64_t city) const { return At(originals_, city); }
bool GuideWarMgr::IsShown() const { return isGuide && !ReadsFrom::Current(); }
int64_t GuideWarMgr::Original(int64_t city) const {
    if (ReadsFrom::Current()) return city;
    const auto found = originals_.find(city);
    return found == originals_.end() ? city : found->second;
}

int64_t GuideWarMgr::getBigGuideCityId() const { return LogicGlobalDef.List("War_Guide_city_list").Int(5); }

bool GuideWarMgr::checkCityOwnCountry(int64_t city) const {
    const RecordPtr record = War().City(city);
    return record && record->Int("countryId") == War().CountryId();
}

int GuideWarMgr::checkBigCityState() const {
    if (const RecordPtr player = OneRecord("player"); player && player->Int("warGuide") > 0) return 0;
    const std::vector<double> cities = LogicGlobalDef.List("War_Guide_city_list").Numbers();
    bool allSmall = true;
    for (size_t i = 0; i < 4 && allSmall; ++i) {
        const auto city = static_cast<int64_t>(cities.at(i));
        if (!War().City(city)) return 0;
        allSmall = checkCityOwnCountry(city);
    }
    const RecordPtr big = War().City(getBigGuideCityId());
    const bool ownsBig = big && big->Int("countryId") == War().CountryId();
    if (!allSmall) return ownsBig ? 5 : 1;
    if (ownsBig) return 4;
    const RecordList armies = AllRecords("warguidearmy");
    const bool marches =
        std::ranges::any_of(armies, [](const RecordPtr& army) { return army->Int("pathKey") != 0; });
    return !armies.empty() && (marches || (big && big->Int("attackCountry") != 0)) ? 3 : 2;
}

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
