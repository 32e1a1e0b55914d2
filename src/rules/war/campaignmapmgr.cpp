#include "config/season.h"
#include "config/warmap.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/records/pastrecords.h"
#include "rules/records/recordsource.h"
#include "rules/war/campaignmapmgr.h"

#include "base/log.h"
#include "rules/clock/servertime.h"
#include "rules/war/guidewarmgr.h"

namespace {
const ManagerClass<CampaignMapMgr> campaignMapMgr{"campaignmap.campaignmapmgr"};
}

// ---- the player's own records

PtrTo<record::wartime> CampaignMapMgr::Season() {
    return LatestRecord<record::wartime>({}, &record::wartime::startTime);
}
PtrTo<record::dsplayerinfo> CampaignMapMgr::Profile() {
    return OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
}
PtrTo<record::warjoiner> CampaignMapMgr::Joiner() {
    return OneRecord<record::warjoiner>({.warPlayerId = PlayerId()});
}
PtrTo<record::warcountry> CampaignMapMgr::Country() {
    const auto joiner = Joiner();
    return joiner ? OneRecord<record::warcountry>({.countryId = joiner->countryId()}) : nullptr;
}
int64_t CampaignMapMgr::CountryId() {
    const auto info = Profile();
    return info ? info->countryId() : 0;
}
PtrTo<record::warcity> CampaignMapMgr::City(int64_t cityId) {
    return OneRecord<record::warcity>({.cityId = cityId});
}
PtrsTo<record::wararmy> CampaignMapMgr::Armies() {
    return AllRecords<record::wararmy>({.armyPlayerId = PlayerId()});
}

// ---- the map

const std::shared_ptr<WarMapConfig>& CampaignMapMgr::Map() {
    const int64_t id = TheRecordSource().MapOrLast(GetMapId());
    const auto [map, isNew] = maps_.try_emplace(id);
    if (isNew && id) map->second = WarMapConfig::Read(id, Config<config::barrier>());
    return map->second;
}

const WarMapConfig::City* CampaignMapMgr::GetCityConfig(int64_t cityId) {
    return Map() ? Map()->Find(WarTutorial().RealCityOf(cityId)) : nullptr;
}

bool CampaignMapMgr::IsWarBigCity(int64_t cityId) {
    return Map() && Map()->bigCities.contains(WarTutorial().RealCityOf(cityId));
}

const WarMapConfig::Plot* CampaignMapMgr::GetWarCitySubTmpl(int64_t plotId) {
    if (Map())
        if (const auto found = Map()->citySub.find(plotId); found != Map()->citySub.end())
            return &found->second;
    if (plotId) printMismatch("can't find war city sub config tmpl %d", plotId);
    return nullptr;
}

const WarMapConfig::Barrier* CampaignMapMgr::GetWarPathBreakTmpl(int64_t pathKey) {
    if (!Map()) return nullptr;
    const auto found = Map()->barriers.find(pathKey);
    return found == Map()->barriers.end() ? nullptr : &found->second;
}

const std::set<int64_t>& CampaignMapMgr::ClosedRoads() {
    return closedRoads_([this] {
        std::set<int64_t> opened, closed;
        if (!Map()) return closed;
        for (const auto& record : AllRecords<record::warpathbreak>())
            if (record->newOpen() != 1) opened.insert(record->pathKey());
        for (const auto& [key, barrier] : Map()->barriers)
            if (!opened.contains(key)) closed.insert({barrier.tmplKey, barrier.rvTmplKey});
        return closed;
    });
}

int64_t CampaignMapMgr::GetBarrierNear(int64_t cityId) {
    const WarMapConfig::City* city = GetCityConfig(cityId);
    if (city)
        for (int64_t next : city->neibour)
            if (const int64_t road = RoadKey(city->tmplid, next); ClosedRoads().contains(road)) return road;
    return 0;
}

std::pair<bool, int64_t> CampaignMapMgr::canSurrender() {
    const config::season season = GetWarCampaignTmpl();
    const auto time = War().Season();
    if (!season || !time) return {false, 0};
    const int64_t from = time->startTime() + season.escapeTime();
    return {!IsInFuture(from), from};
}

int64_t WarLevel() {
    config::warlevel row = War().GetWarCampaignLevelTmpl();
    return row ? row.id() : 0;
}
