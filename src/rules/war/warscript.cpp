// What data texts ask the country war.
#include "rules/records/scripted.h"
#include "rules/war/campaignmapmgr.h"

namespace {

using Me = Scripted<CampaignMapMgr>;

script::Value Number(int64_t id) { return id ? script::Value(id) : script::Value(); }
template <auto find>
script::Value Found(script::Object& self, script::Args) {
    return Number((Me::Self(self).*find)());
}
script::Value FoundFarms(const CampaignMapMgr::Upgradable& found) {
    if (!found.cityId) return {};
    return script::Table::New(
        {{"cityId", found.cityId},
         {"farms", script::Table::List(std::vector<script::Value>(found.farms.begin(), found.farms.end()))}});
}

}  // namespace

const script::Methods* CampaignMapMgr::ScriptMethods() const {
    static const script::Methods methods{
        {"GetWarCampaignTmpl",
         +[](script::Object& self, script::Args args) -> script::Value {
             return args[0].IsNil() ? Me::Self(self).GetWarCampaignTmpl()
                                    : Me::Self(self).GetWarCampaignTmpl(args[0].Int());
         }},
        {"GetWarCampaignLevelTmpl",
         +[](script::Object& self, script::Args) -> script::Value {
             return Me::Self(self).GetWarCampaignLevelTmpl();
         }},
        {"GetWarCampaignlvTmplByWarlevel",
         +[](script::Object& self, script::Args args) -> script::Value {
             return Me::Self(self).GetWarCampaignlvTmplByWarlevel(args[0].Int());
         }},
        {"GetCountryWorkName",
         +[](script::Object& self, script::Args args) -> script::Value {
             return Me::Self(self).GetCountryWorkName(args[0].Int());
         }},
        {"GetHomePlaceName",
         +[](script::Object& self, script::Args args) -> script::Value {
             return Me::Self(self).GetHomePlaceName(args[0].Int());
         }},
        {"GetWarTitleTmpl",
         +[](script::Object& self, script::Args args) -> script::Value {
             return args[0].IsNil() ? Me::Self(self).GetWarTitles()
                                    : Me::Self(self).GetWarTitleTmpl(args[0].Int());
         }},
        {"GetWarCarTmpl",
         +[](script::Object& self, script::Args args) -> script::Value {
             return Me::Self(self).GetWarCarTmpl(args[0].Int());
         }},
        {"GetWarMapTmpl",
         +[](script::Object& self, script::Args args) -> script::Value {
             return Me::Self(self).GetWarMapTmpl(args[0].Int());
         }},
        {"GetWarTaskTmpl",
         +[](script::Object& self, script::Args args) -> script::Value {
             return Me::Self(self).GetWarTaskTmpl(args[0].Int());
         }},
        {"GetWarCityBuildingPowerTmpl",
         +[](script::Object& self, script::Args args) -> script::Value {
             return Me::Self(self).GetWarCityBuildingPowerTmpl(args[0].Int());
         }},
        {"GetWarCityBuildingTmpls",
         +[](script::Object& self, script::Args args) -> script::Value {
             const auto which = args[1].IsNil()   ? WarTables::Buildings::All
                                : args[1].Truth() ? WarTables::Buildings::Public
                                                  : WarTables::Buildings::Private;
             const std::vector<script::Table> rows =
                 Me::Self(self).GetWarCityBuildingTmpls(args[0].Int(), which);
             return script::Table::List(std::vector<script::Value>(rows.begin(), rows.end()));
         }},
        {"GetWarCityBuildingUpgradeTmpl",
         +[](script::Object& self, script::Args args) -> script::Value {
             return Me::Self(self).GetWarCityBuildingUpgradeTmpl(args[0].Int());
         }},
        {"IsWarBigCity",
         +[](script::Object& self, script::Args args) -> script::Value {
             return Me::Self(self).IsWarBigCity(args[0].Int());
         }},
        {"GetPlayerHomeCityId", Found<&CampaignMapMgr::GetPlayerHomeCityId>},
        {"GetPlayerHomeCityIdNew", Found<&CampaignMapMgr::GetPlayerHomeCityIdNew>},
        {"GetHighestLevelBigCity", Found<&CampaignMapMgr::GetHighestLevelBigCity>},
        {"GetNotPowerHighestLevelBigCity", Found<&CampaignMapMgr::GetNotPowerHighestLevelBigCity>},
        {"GetPowerHighestLevelBigCity", Found<&CampaignMapMgr::GetPowerHighestLevelBigCity>},
        {"GetNotPowerNearestBigCity", Found<&CampaignMapMgr::GetNotPowerNearestBigCity>},
        {"GetPowerNearestBigCity", Found<&CampaignMapMgr::GetPowerNearestBigCity>},
        {"GetNearestEnemySmallCity", Found<&CampaignMapMgr::GetNearestEnemySmallCity>},
        {"GetUpgradablePowerHighestLevelBigCity",
         +[](script::Object& self, script::Args) -> script::Value {
             return FoundFarms(Me::Self(self).GetUpgradablePowerHighestLevelBigCity());
         }},
        {"GetUpgradableGoldHighestLevelBigCity",
         +[](script::Object& self, script::Args) -> script::Value {
             return FoundFarms(Me::Self(self).GetUpgradableGoldHighestLevelBigCity());
         }},
        {"GetRaidStatus", +[](script::Object& self, script::Args) -> script::Value {
             return Me::Self(self).GetRaidStatus();
         }}};
    return &methods;
}
