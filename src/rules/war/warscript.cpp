// Methods of the country war's manager for data scripts.
#include "config/alliance.h"
#include "config/country.h"
#include "config/season.h"
#include "config/warmap.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

namespace {

using script::Args;
using script::Field;
using script::Method;
using script::Object;
using script::Results;
using script::Table;
using script::Value;

CampaignMapMgr& WarOf(Object& object) { return static_cast<CampaignMapMgr&>(object); }

template <auto find>
constexpr script::Member Found = script::OrNil<Method<find>>;

// Returns nil instead of an empty list.
template <class List>
Value NilIfEmpty(const List& list) {
    return list.empty() ? Value() : script::ToScript(list).first;
}

template <class A, class B>
Results PairResults(const std::pair<A, B>& values) {
    return {values.first, values.second};
}

Results MovePath(int64_t start, int64_t target, int64_t countryId) {
    std::string refusal;
    const auto path = War().GetMovePath(start, target, countryId, &refusal);
    if (path) return script::ToScript(*path);
    return refusal.empty() ? Results() : Results{Value(), refusal};
}

// The city's row, including its position on the season's map.
Table CityRow(int64_t cityId) {
    const Table placed = War().CityConfigForScripts(cityId).Sub("warMapTmpl");
    return placed ? placed : War().GetWarMapTmpl(cityId);
}

Table ActivityTypes() {
    using namespace WAR_ACTIVITY_TYPE;
    return Table::New({{"TypeDef_Holy", TypeDef_Holy},
                       {"TypeDef_Monster", TypeDef_Monster},
                       {"TypeDef_LostCity", TypeDef_LostCity},
                       {"TypeDef_Fight", TypeDef_Fight},
                       {"TypeDef_CityJewel", TypeDef_CityJewel}});
}

}  // namespace

CampaignMapMgr::Upgradable::operator script::Value() const {
    if (!cityId) return {};
    return Table::New({{"cityId", cityId}, {"farms", script::ToScript(farms).first}});
}

const script::Methods* CampaignMapMgr::ScriptMethods() const {
    static const script::Methods methods{
        {"WAR_ACTIVITY_TYPE", Field<&ActivityTypes>},
        {"AREA_SIZE", Field<[] {
             return Table::New({{"width", WarMapConfig::areaSize}, {"height", WarMapConfig::areaSize}});
         }>},

        // The season
        {"GetWarCampaignTmpl",  // the current season if no id is given
         [](Object& o, Args a) {
             return a[0].IsNil() ? WarOf(o).GetWarCampaignTmpl() : WarOf(o).GetWarCampaignTmpl(a[0].Int());
         }},
        {"GetMapId", Found<&CampaignMapMgr::GetMapId>},
        {"GetSeasonTime", Method<[]() -> Results {
             const auto time = War().GetSeasonTime();
             return time ? PairResults(*time) : Results();
         }>},
        {"GetWarCampaignLevelTmpl", Method<&CampaignMapMgr::GetWarCampaignLevelTmpl>},
        {"GetWarCampaignlvTmplByWarlevel", Method<&CampaignMapMgr::GetWarCampaignlvTmplByWarlevel>},
        {"GetWarStatusConfig", Method<&CampaignMapMgr::GetWarStatusConfig>},
        {"GetWarNewFunc", Method<[] { return PairResults(War().GetWarNewFunc()); }>},
        {"GetCurWarActivityType", Method<&CampaignMapMgr::GetCurWarActivityType>},
        {"getWarActivityTimeTmpl", Method<&CampaignMapMgr::getWarActivityTimeTmpl>},
        {"canSurrender",  // also returns the time from which it is allowed, if there is a season
         Method<[] {
             const auto allowed = War().canSurrender();
             return allowed.second ? PairResults(allowed) : Results(false);
         }>},

        // The map and its roads
        {"m_tMapConfig", Field<[] { return War().TablesOfMap().map; }>},
        {"currentMapId", Field<[] { return War().TablesOfMap().id; }>},
        {"m_pathBreakMap", Field<&CampaignMapMgr::ClosedBarriers>},
        {"loadMapConfig", Method<[] { War().Map(); }>},
        {"GetCityConfig", Method<&CampaignMapMgr::CityConfigForScripts>},
        {"IsWarBigCity", Method<&CampaignMapMgr::IsWarBigCity>},
        {"GetWarCitySubTmpl", Method<[](int64_t plotId) {
             const bool isThere = War().GetWarCitySubTmpl(plotId) != nullptr;
             return isThere ? War().TablesOfMap().map.Sub("citySub").Sub(plotId) : Table();
         }>},
        {"GetWarPathBreakTmpl",  // all barriers if no key is given
         [](Object& o, Args a) {
             const Table& barriers = WarOf(o).TablesOfMap().barriers;
             return a[0].IsNil() ? barriers : barriers.Sub(a[0].Int());
         }},
        {"BuildPathKey", Method<&BuildPathKey>},
        {"GetPathCity", Method<[](int64_t pathKey) { return PairResults(GetPathCity(pathKey)); }>},
        {"IsCityCanMove", Method<&CampaignMapMgr::IsCityCanMove>},
        {"GetMovePath", Method<&MovePath>},
        {"GetCheckPath", script::Calling<Method<&CampaignMapMgr::GetCheckPath>, 2>},
        {"GetRaidStatus", Method<&CampaignMapMgr::GetRaidStatus>},

        // Target cities of tasks
        {"GetHighestLevelBigCity", Found<&CampaignMapMgr::GetHighestLevelBigCity>},
        {"GetNotPowerHighestLevelBigCity", Found<&CampaignMapMgr::GetNotPowerHighestLevelBigCity>},
        {"GetPowerHighestLevelBigCity", Found<&CampaignMapMgr::GetPowerHighestLevelBigCity>},
        {"GetUpgradablePowerHighestLevelBigCity",
         Method<&CampaignMapMgr::GetUpgradablePowerHighestLevelBigCity>},
        {"GetUpgradableGoldHighestLevelBigCity",
         Method<&CampaignMapMgr::GetUpgradableGoldHighestLevelBigCity>},
        {"GetNotPowerNearestBigCity", Found<&CampaignMapMgr::GetNotPowerNearestBigCity>},
        {"GetPowerNearestBigCity", Found<&CampaignMapMgr::GetPowerNearestBigCity>},
        {"GetNearestEnemySmallCity", Found<&CampaignMapMgr::GetNearestEnemySmallCity>},

        // Cities, their garrisons and buildings
        {"GetWarMapTmpl", Method<&CityRow>},
        {"IsCityHomePlace", Method<&CampaignMapMgr::IsCityHomePlace>},
        {"GetWarCityArmyTmpl", Method<&CampaignMapMgr::GetWarCityArmyTmpl>},
        {"GetCityNpcLv", Method<&CampaignMapMgr::GetCityNpcLv>},
        {"GetCityNpcAmount", Method<&CampaignMapMgr::GetCityNpcAmount>},
        {"GetWarCityNpcDropCofig", Method<&CampaignMapMgr::GetWarCityNpcDropCofig>},
        {"GetGuideCityDurable", Method<&CampaignMapMgr::GetGuideCityDurable>},
        {"GetGuideCityCanMove", Method<&CampaignMapMgr::GetGuideCityCanMove>},
        {"GetWarCityCofig", Method<&CampaignMapMgr::GetWarCityCofig>},
        {"GetWarCityBuildingPowerTmpl", Method<&CampaignMapMgr::GetWarCityBuildingPowerTmpl>},
        {"GetWarCityBuildingTmpl", Method<&CampaignMapMgr::GetWarCityBuildingTmpl>},
        // Second argument: true for public buildings, false for private ones, nil for all.
        {"GetWarCityBuildingTmpls",
         [](Object& o, Args a) {
             const Buildings which = a[1].IsNil()    ? Buildings::All
                                     : a[1].IsTrue() ? Buildings::Public
                                                     : Buildings::Private;
             return script::ToScript(WarOf(o).GetWarCityBuildingTmpls(a[0].Int(), which));
         }},
        {"GetWarCityBuildingUpgradeTmpl", Method<&CampaignMapMgr::GetWarCityBuildingUpgradeTmpl>},
        {"SumWarCityPublicBuild", Method<&CampaignMapMgr::SumWarCityPublicBuild>},
        {"GetWarBuildOreAddPrecent", Method<&CampaignMapMgr::GetWarBuildOreAddPrecent>},
        {"GetCityWorkTmpl", Method<&CampaignMapMgr::GetCityWorkTmpl>},
        {"GetWarJewelTmpl", Method<&CampaignMapMgr::GetWarJewelTmpl>},

        // Countries and their lords
        {"GetHomePlaceName", Method<&CampaignMapMgr::GetHomePlaceName>},
        {"GetPlayerHomeCityId", Found<&CampaignMapMgr::GetPlayerHomeCityId>},
        {"GetPlayerHomeCityIdNew", Found<&CampaignMapMgr::GetPlayerHomeCityIdNew>},
        {"GetCountryRank", Method<&CampaignMapMgr::GetCountryRank>},
        {"getTotalForce", Method<&CampaignMapMgr::getTotalForce>},
        {"GetCountryWorkName", Method<&CampaignMapMgr::GetCountryWorkName>},
        {"GetCountryWorkTmpl", Method<&CampaignMapMgr::GetCountryWorkTmpl>},
        {"GetWarTitleTmpl",  // all titles if no id is given
         [](Object& o, Args a) {
             return a[0].IsNil() ? Table(WarOf(o).GetWarTitles()) : WarOf(o).GetWarTitleTmpl(a[0].Int());
         }},
        {"GetWarCarTmpl", Method<&CampaignMapMgr::GetWarCarTmpl>},
        {"GetWarDeclareTmpl", Method<&CampaignMapMgr::GetWarDeclareTmpl>},
        {"GetTransArmyTmpl", Method<&CampaignMapMgr::GetTransArmyTmpl>},
        {"GetInvestigateCost",
         Method<[](int64_t level) { return NilIfEmpty(War().GetInvestigateCost(level)); }>},
        {"GetHeroTips", Method<&CampaignMapMgr::GetHeroTips>},

        // Tasks, ranks and rewards
        {"GetWarTaskTmpl", Method<&CampaignMapMgr::GetWarTaskTmpl>},
        {"GetWarTaskDropTmpl", Method<&CampaignMapMgr::GetWarTaskDropTmpl>},
        {"GetWarTreasureConfig", Method<&CampaignMapMgr::GetWarTreasureConfig>},
        {"GetWarCountryRankTmpl", Method<&CampaignMapMgr::GetWarCountryRankTmpl>},
        {"GetWarDevoteRankTmpls", Method<&CampaignMapMgr::GetWarDevoteRankTmpls>},
        {"GetWarDevoteRankTmpl", Method<&CampaignMapMgr::GetWarDevoteRankTmpl>},
        {"GetWarPreoverRankTmpls", Method<&CampaignMapMgr::GetWarPreoverRankTmpls>},
        {"GetWarBattleRankTmpls", Method<&CampaignMapMgr::GetWarBattleRankTmpls>},
        {"GetWarRankRewar", Method<&CampaignMapMgr::GetWarRankRewar>},
        {"GetLostCityReward",
         Method<[](int64_t level) { return NilIfEmpty(War().GetLostCityReward(level)); }>},
        {"GetWarCountryFightTmpl", Method<&CampaignMapMgr::GetWarCountryFightTmpl>},
        {"getWarResultRewardTmpl", Method<&CampaignMapMgr::getWarResultRewardTmpl>},
        {"getWarLevelUpRewardTmpl", Method<&CampaignMapMgr::getWarLevelUpRewardTmpl>},
    };
    return &methods;
}
