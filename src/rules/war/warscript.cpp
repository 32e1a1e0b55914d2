// What data texts ask the country war.
#include "rules/war/campaignmapmgr.h"

namespace {

CampaignMapMgr& WarOf(script::Object& object) { return static_cast<CampaignMapMgr&>(object); }

// A city's id, nil when there is none.
template <auto find>
script::Results FoundCity(script::Object& self, script::Args) {
    const int64_t id = (WarOf(self).*find)();
    return id ? script::Results(id) : script::Results();
}

}  // namespace

CampaignMapMgr::Upgradable::operator script::Value() const {
    if (!cityId) return {};
    return script::Table::New({{"cityId", cityId}, {"farms", script::Give(farms).first}});
}

const script::Methods* CampaignMapMgr::ScriptMethods() const {
    using script::Args;
    using script::Method;
    using script::Object;
    static const script::Methods methods{
        {"GetWarCampaignTmpl",  // the running one when none is named
         [](Object& o, Args a) {
             return a[0].IsNil() ? WarOf(o).GetWarCampaignTmpl() : WarOf(o).GetWarCampaignTmpl(a[0].Int());
         }},
        {"GetWarCampaignLevelTmpl", Method<&CampaignMapMgr::GetWarCampaignLevelTmpl>},
        {"GetWarCampaignlvTmplByWarlevel", Method<&CampaignMapMgr::GetWarCampaignlvTmplByWarlevel>},
        {"GetCountryWorkName", Method<&CampaignMapMgr::GetCountryWorkName>},
        {"GetHomePlaceName", Method<&CampaignMapMgr::GetHomePlaceName>},
        {"GetWarTitleTmpl",  // all when none is named
         [](Object& o, Args a) {
             return a[0].IsNil() ? WarOf(o).GetWarTitles() : WarOf(o).GetWarTitleTmpl(a[0].Int());
         }},
        {"GetWarCarTmpl", Method<&CampaignMapMgr::GetWarCarTmpl>},
        {"GetWarMapTmpl", Method<&CampaignMapMgr::GetWarMapTmpl>},
        {"GetWarTaskTmpl", Method<&CampaignMapMgr::GetWarTaskTmpl>},
        {"GetWarCityBuildingPowerTmpl", Method<&CampaignMapMgr::GetWarCityBuildingPowerTmpl>},
        {"GetWarCityBuildingTmpls",  // all, the public ones or the private ones
         [](Object& o, Args a) {
             const Buildings which = a[1].IsNil()   ? Buildings::All
                                     : a[1].Truth() ? Buildings::Public
                                                    : Buildings::Private;
             return script::Give(WarOf(o).GetWarCityBuildingTmpls(a[0].Int(), which));
         }},
        {"GetWarCityBuildingUpgradeTmpl", Method<&CampaignMapMgr::GetWarCityBuildingUpgradeTmpl>},
        {"IsWarBigCity", Method<&CampaignMapMgr::IsWarBigCity>},
        {"GetPlayerHomeCityId", FoundCity<&CampaignMapMgr::GetPlayerHomeCityId>},
        {"GetPlayerHomeCityIdNew", FoundCity<&CampaignMapMgr::GetPlayerHomeCityIdNew>},
        {"GetHighestLevelBigCity", FoundCity<&CampaignMapMgr::GetHighestLevelBigCity>},
        {"GetNotPowerHighestLevelBigCity", FoundCity<&CampaignMapMgr::GetNotPowerHighestLevelBigCity>},
        {"GetPowerHighestLevelBigCity", FoundCity<&CampaignMapMgr::GetPowerHighestLevelBigCity>},
        {"GetNotPowerNearestBigCity", FoundCity<&CampaignMapMgr::GetNotPowerNearestBigCity>},
        {"GetPowerNearestBigCity", FoundCity<&CampaignMapMgr::GetPowerNearestBigCity>},
        {"GetNearestEnemySmallCity", FoundCity<&CampaignMapMgr::GetNearestEnemySmallCity>},
        {"GetUpgradablePowerHighestLevelBigCity",
         Method<&CampaignMapMgr::GetUpgradablePowerHighestLevelBigCity>},
        {"GetUpgradableGoldHighestLevelBigCity",
         Method<&CampaignMapMgr::GetUpgradableGoldHighestLevelBigCity>},
        {"GetRaidStatus", Method<&CampaignMapMgr::GetRaidStatus>},
    };
    return &methods;
}
