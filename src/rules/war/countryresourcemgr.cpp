#include "rules/war/countryresourcemgr.h"

#include <algorithm>

#include "config/country.h"
#include "config/season.h"
#include "record/country.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"
#include "rules/records/sortby.h"
#include "rules/tables/findrow.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/officemgr.h"

namespace {
const ManagerClass<CountryresourceMgr> countryresourceMgr{"campaignmap.countryresourcemgr"};

int64_t OwnerOf(int64_t city) {
    auto record = OneRecord<record::warcity>({.cityId = city});
    return record ? record->countryId() : 0;
}

}  // namespace

int64_t CountryresourceMgr::AwardGroup() { return War().GetWarCampaignTmpl().countryResGrpId(); }

bool CountryresourceMgr::isOpening() { return AwardGroup() != 0; }

std::vector<CountryresourceMgr::Resource> CountryresourceMgr::getResourceList() {
    std::vector<Resource> list;
    for (const config::treasurykind& tmpl : Config<config::treasurykind>().Rows())
        list.push_back({tmpl, OneRecord<record::countryresource>({.dropParam = tmpl.currencyType()})});
    return list;
}

config::treasurykind CountryresourceMgr::getResourceTmpl(int64_t currency) {
    return FindRow(Config<config::treasurykind>(), &config::treasurykind::currencyType, currency);
}

config::treasuryaward CountryresourceMgr::getResourceTakeTmpl(int64_t currency) {
    const int64_t group = AwardGroup();
    if (!group) return {};
    return FindRow(ConfigList<config::treasuryaward>(group), &config::treasuryaward::dropParam, currency);
}

PtrsTo<record::countryreslog> CountryresourceMgr::getResourceLogList() {
    auto log = AllRecords<record::countryreslog>();
    SortBy(log, &record::countryreslog::logTime);
    return log;
}

CountryresourceMgr::Periods CountryresourceMgr::PeriodsOf(const record::resourcecity& resourceCity) {
    int64_t start = resourceCity.startTime();
    return {start + LogicGlobalDef.Int("WarCountryRes_BuildTime"),
            start + LogicGlobalDef.Int("WarCountryRes_TotalTime")};
}

PtrTo<record::resourcecity> CountryresourceMgr::ResourceOfCity(int64_t city) {
    return LatestRecord<record::resourcecity>({.cityId = city}, &record::resourcecity::startTime);
}

PtrsTo<record::resourcecity> CountryresourceMgr::getResourceCityList() {
    PtrsTo<record::resourcecity> list;
    int64_t country = CampaignMapMgr::CountryId();
    for (const auto& record : AllRecords<record::resourcecity>())
        if (country && OwnerOf(record->cityId()) == country && IsInFuture(PeriodsOf(*record).over))
            list.push_back(record);
    SortBy(list, &record::resourcecity::startTime);
    return list;
}

bool CountryresourceMgr::isCityHaveResource(int64_t city) {
    auto record = isOpening() ? ResourceOfCity(city) : nullptr;
    return record && (OwnerOf(city) == 0 || IsInFuture(PeriodsOf(*record).over));
}

bool CountryresourceMgr::isCityHaveResourceHarvest(int64_t city) {
    auto record = isOpening() ? ResourceOfCity(city) : nullptr;
    if (!record) return false;
    auto [built, over] = PeriodsOf(*record);
    return !IsInFuture(built) && IsInFuture(over);
}

int64_t CountryresourceMgr::getTaken(int64_t playerId) {
    auto record = OneRecord<record::countryrestaken>({.warPlayerId = playerId});
    return record && IsInFuture(record->refreshTime() + 1) ? record->takeTimes() : 0;
}

int64_t CountryresourceMgr::getMaxTaken(int64_t playerId, int64_t warTitle) {
    return War().GetWarTitleTmpl(warTitle).resourcetake() +
           Offices().getPlayerOfficeTmpl(playerId).resourcetake();
}

const script::Methods* CountryresourceMgr::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {"isOpening", Method<&CountryresourceMgr::isOpening>},
        {"getResourceList", Method<&CountryresourceMgr::getResourceList>},
        {"getResourceTmpl", Method<&CountryresourceMgr::getResourceTmpl>},
        {"getResourceTakeTmpl", Method<&CountryresourceMgr::getResourceTakeTmpl>},
        {"getResourceLogList", Method<&CountryresourceMgr::getResourceLogList>},
        {"getResourceCityList", Method<&CountryresourceMgr::getResourceCityList>},
        {"isCityHaveResource", Method<&CountryresourceMgr::isCityHaveResource>},
        {"isCityHaveResourceHarvest", Method<&CountryresourceMgr::isCityHaveResourceHarvest>},
        {"getTaken", Method<&CountryresourceMgr::getTaken>},
        {"getMaxTaken", Method<&CountryresourceMgr::getMaxTaken>}};
    return &methods;
}
