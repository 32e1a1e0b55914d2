#include "rules/war/wartables.h"

#include <algorithm>
#include <cmath>

#include "base/chance.h"
#include "base/log.h"
#include "battle/random.h"
#include "config/alliance.h"
#include "config/arena.h"
#include "config/country.h"
#include "config/fights.h"
#include "config/heroes.h"
#include "config/season.h"
#include "config/warmap.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/army/battlefields.h"
#include "rules/records/sortby.h"
#include "rules/tables/configlists.h"
#include "rules/tables/findrow.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"
#include "rules/war/guidewarmgr.h"

namespace {

template <class Row, class Keep>
std::vector<Row> Rows(const ConfigTable<Row>& table, Keep&& keep) {
    std::vector<Row> rows;
    for (Row& row : table.Rows())
        if (keep(row)) rows.push_back(std::move(row));
    return rows;
}

const ConfigLists resultLists{"war/warresultscore", "war/warresultreward"};

const ConfigCompletion buildings{"war/citybuild", [](int64_t city, script::Table& rows) {
                                     for (script::Table& row : rows.Rows()) row.Set("cityId", city);
                                 }};

const ConfigCompletion cityRows{"war/warmap", SetRowIds};

}  // namespace

// ---- the season

config::season WarTables::GetWarCampaignTmpl(int64_t id) {
    return FindRow(Config<config::season>(), &config::season::id, id);
}

config::season WarTables::GetWarCampaignTmpl() {
    const auto season = War().Season();
    return season ? GetWarCampaignTmpl(season->warTmplId()) : nullptr;
}

int64_t WarTables::GetMapId() { return GetWarCampaignTmpl().mapId(); }

std::optional<std::pair<int64_t, int64_t>> WarTables::GetSeasonTime() {
    const auto season = War().Season();
    if (!season) return {};
    return std::pair{season->startTime(), season->endTime()};
}

int64_t WarTables::SeasonWorldLevel() {
    const auto season = War().Season();
    return season ? season->oreLevel() : 1;
}

config::warlevel WarTables::GetWarCampaignlvTmplByWarlevel(int64_t warLevel) {
    return FindRow(Config<config::warlevel>(), &config::warlevel::id, warLevel);
}

config::warlevel WarTables::GetWarCampaignLevelTmpl() {
    if (!War().Season()) return {};
    const config::season season = GetWarCampaignTmpl();
    return GetWarCampaignlvTmplByWarlevel(season ? season.warLevel() : 1);
}

config::warlevel WarTables::WarLevelRow() {
    const auto info = CampaignMapMgr::Profile();
    const config::warlevel own = info ? GetWarCampaignlvTmplByWarlevel(info->warLevel()) : nullptr;
    return own ? own : GetWarCampaignLevelTmpl();
}

config::seasontarget WarTables::GetWarStatusConfig() {
    const int64_t map = GetMapId();
    return map ? FirstRow(ConfigList<config::seasontarget>(map)) : nullptr;
}

std::pair<config::unlockpopup, config::warlevel> WarTables::GetWarNewFunc() {
    if (!War().Season()) return {script::Table::New(), {}};
    return {SingleConfig<config::unlockpopup>(), GetWarCampaignLevelTmpl()};
}

// ---- cities

config::warcity WarTables::GetWarMapTmpl(int64_t cityId) {
    const int64_t id = WarTutorial().RealCityOf(cityId);
    const script::Table lesson = LogicGlobalDef.List("War_Guide_citys").Sub(id);
    return lesson ? lesson : Config<config::warcity>().Sub(id);
}

config::warcity WarTables::CityDefenceTmpl(int64_t cityId) {
    const script::Table lesson = LogicGlobalDef.List("War_Guide_citys").Sub(cityId);
    return lesson ? lesson : GetWarMapTmpl(cityId);
}

bool WarTables::IsTutorialCity(int64_t cityId) { return LogicGlobalDef.List("War_Guide_citys").Has(cityId); }

bool WarTables::IsCityHomePlace(int64_t cityId) {
    return Config<config::homecountry>().Has(WarTutorial().RealCityOf(cityId));
}

std::string WarTables::GetHomePlaceName(int64_t countryId) {
    const config::homecountry row = Config<config::homecountry>().Sub(countryId);
    return row ? row.name() : GetDesc("黑暗军团");
}

ConfigTable<config::garrisonteam> WarTables::GetWarCityArmyTmpl(int64_t cityId) {
    const config::warcity row = CityDefenceTmpl(cityId);
    if (!row) return {};
    return ConfigList<config::garrisonteam>(row.army());
}

int64_t WarTables::GetCityNpcLv(int64_t cityId) {
    const config::garrisonteam guards = War().Season() ? FirstRow(GetWarCityArmyTmpl(cityId)) : nullptr;
    if (!guards) return 0;
    const int64_t team = guards.teamId(), level = Battles().PlayerLvMonsterHeroLv(team, SeasonWorldLevel());
    // The strength of tutorial guards doesn't depend on the world's level.
    return level ? level : Config<config::guardteam>(team).hero().level();
}

int64_t WarTables::GetCityNpcAmount(int64_t cityId) {
    int64_t amount = 0;
    if (War().Season())
        for (const config::garrisonteam& row : GetWarCityArmyTmpl(cityId).Rows()) amount += row.amount();
    return amount;
}

config::chariot WarTables::GetWarCarTmpl(int64_t kind) { return Config<config::chariot>().Sub(kind); }

config::citylevel WarTables::GetWarCityBuildingPowerTmpl(int64_t cityId) {
    const config::warcity row = GetWarMapTmpl(cityId);
    return ConfigList<config::citylevel>(GetMapId()).Sub(row ? row.level() : 1);
}

bool WarTables::GetGuideCityCanMove(int64_t guideCityId) {
    for (const script::Entry& lesson : LogicGlobalDef.List("War_Guide_citys").Entries()) {
        if (lesson.key.Int() >= guideCityId) break;
        const auto city = OneRecord<record::warcity>({.cityId = lesson.key.Int()});
        if (city && city->countryId() == 0) return false;
    }
    return true;
}

std::optional<int64_t> WarTables::GetGuideCityDurable(int64_t guideCityId) {
    if (!WarTutorial().isGuideCity(guideCityId)) return {};
    return CityDefenceTmpl(guideCityId).durable();
}

// ---- buildings of cities

std::vector<config::warbuilding> WarTables::GetWarCityBuildingTmpls(int64_t cityId, Buildings which) {
    const int64_t id = WarTutorial().RealCityOf(cityId);
    const auto file = ConfigList<config::warbuilding>(id);
    if (!file) printMismatch("can't find warcity %d citybuild", id);
    return Rows(file, [&](const config::warbuilding& row) {
        return which == Buildings::All || (row.ispublic() == 1) == (which == Buildings::Public);
    });
}

std::optional<int64_t> WarTables::CityOfPlot(int64_t plotId) {
    const WarMapConfig::Plot* plot = War().GetWarCitySubTmpl(plotId);
    if (!plot) return {};
    return plot->cityId;
}

config::warbuilding WarTables::GetWarCityBuildingTmpl(int64_t buildingId, int64_t cityId) {
    if (const auto city = cityId ? std::optional(cityId) : CityOfPlot(buildingId))
        for (const config::warbuilding& row : GetWarCityBuildingTmpls(*city))
            if (row.tmplid() == buildingId) return row;
    if (buildingId) printMismatch("can't find war city building tmpl %d", buildingId);
    return {};
}

ConfigTable<config::warbuildinglevel> WarTables::GetWarCityBuildingUpgradeTmpl(int64_t buildingId,
                                                                               int64_t cityId) {
    const config::warbuilding building = GetWarCityBuildingTmpl(buildingId, cityId);
    if (!building.buildtype() || !building.Has("paramtype")) return {};
    return Config("war/warbuild/" + std::to_string(building.buildtype()) + "_" + building.paramtype());
}

double WarTables::SumWarCityPublicBuild(int64_t cityId, int64_t buildType, const std::string& column) {
    const auto city = OneRecord<record::warcity>({.cityId = cityId});
    double sum = 0;
    if (!city) return sum;
    for (const auto& built : AllRecords<record::warPublicBuild>({.warcityId = city->dataId()})) {
        const int64_t id = built->tmplId();
        const config::warbuilding building = GetWarCityBuildingTmpl(id, cityId);
        if (!building || building.buildtype() != buildType) continue;
        const script::Table row = GetWarCityBuildingUpgradeTmpl(id, cityId).Sub(built->level());
        if (row && !row.Has(column))
            printMismatch("find war city build %d upgrade tmpl column %s not exist", id, column);
        if (row) sum += row.Number(column);
    }
    return sum;
}

double WarTables::GetWarBuildOreAddPrecent(int64_t group) {
    if (!War().Season()) return 0;
    return ConfigList<config::fiefbonus>(group).Sub(SeasonWorldLevel()).addPercent();
}

// ---- players and countries

ConfigTable<config::wartitle> WarTables::GetWarTitles() {
    return ConfigList<config::wartitle>(std::max<int64_t>(1, GetMapId()));
}

config::wartitle WarTables::GetWarTitleTmpl(int64_t titleId) {
    const auto titles = GetWarTitles();
    return titles.Sub(titles.Has(titleId) ? titleId : 1);
}

std::string WarTables::GetCountryWorkName(int64_t titleId) { return GetWarTitleTmpl(titleId).name(); }

config::countrylevel WarTables::GetCountryWorkTmpl(int64_t countryLevel) {
    return ConfigList<config::countrylevel>(GetMapId()).Sub(countryLevel);
}

int64_t WarTables::GetPlayerHomeCityId() {
    const auto joiner = CampaignMapMgr::Joiner();
    return joiner ? joiner->cityId() : 0;
}

int64_t WarTables::GetPlayerHomeCityIdNew() {
    const auto country = CampaignMapMgr::Country();
    return country ? country->homeCity() : 0;
}

int64_t WarTables::GetCountryRank(int64_t countryId) {
    return std::max(1, RankOf(RankedCountries(), countryId));
}

int64_t WarTables::getTotalForce() { return CountryForce(CampaignMapMgr::CountryId()); }

int64_t WarTables::GetCurWarActivityType() {
    const auto events = OneRecord<record::waractivity>();
    return events ? std::max<int64_t>(0, events->activityType()) : 0;
}

// ---- tasks, ranks and rewards

config::seasontask WarTables::GetWarTaskTmpl(int64_t id) { return Config<config::seasontask>(id); }
config::treasurerules WarTables::GetWarTreasureConfig() { return FirstRow(Config<config::treasurerules>()); }
config::countryplace WarTables::GetWarCountryRankTmpl(int64_t rank) {
    return Config<config::countryplace>().Sub(rank);
}
ConfigTable<config::battledevotion> WarTables::GetWarBattleRankTmpls(int64_t level) {
    return ConfigList<config::battledevotion>(level);
}
config::cityjewel WarTables::GetWarJewelTmpl(int64_t id) { return Config<config::cityjewel>(id); }
config::declarationrule WarTables::GetWarDeclareTmpl(int64_t id) {
    return Config<config::declarationrule>().Sub(id);
}
config::cityposts WarTables::GetCityWorkTmpl(int64_t cityLevel) {
    return Config<config::cityposts>(cityLevel);
}
config::siegerules WarTables::GetWarCityCofig() { return FirstRow(Config<config::siegerules>()); }

config::seasontaskreward WarTables::GetWarTaskDropTmpl(int64_t id) {
    const config::season season = GetWarCampaignTmpl();
    if (!season) return {};
    const auto rows =
        Rows(ConfigList<config::seasontaskreward>(id),
             [&](const config::seasontaskreward& row) { return row.warLevel() <= season.warLevel(); });
    return rows.empty() ? config::seasontaskreward() : rows.back();
}

script::Table WarTables::GetWarDevoteRankTmpls(int kind) {
    const config::season season = GetWarCampaignTmpl();
    if (!season || (kind != 1 && kind != 2)) return {};
    return Config(kind == 1 ? "war/wartotaldevoterank" : "war/wardaydevoterank", season.warLevel());
}

config::seasondevotion WarTables::GetWarDevoteRankTmpl(int kind, int64_t rank) {
    if (const script::Table rows = GetWarDevoteRankTmpls(kind))
        for (const script::Entry& row : rows.Entries())
            if (row.key.Int() >= rank) return row.value.AsTable();
    return {};
}

config::battlereward WarTables::GetWarRankRewar(int64_t cityLevel, int64_t rank, int64_t isWin) {
    const auto rows = Rows(Config<config::battlereward>(), [&](const config::battlereward& row) {
        return row.cityLv() == cityLevel && row.rank() == rank && row.isWin(-1) == isWin;
    });
    return rows.empty() ? config::battlereward() : rows.back();
}

script::Table WarTables::GetWarCityNpcDropCofig(int64_t id) {
    std::map<int64_t, script::Table> byLevel;
    for (const config::garrisonloot& step : Config<config::warloot>().Sub(id).worldlvgroup().Rows())
        if (const auto drops = step.droplist().Rows(); !drops.empty())
            byLevel[step.worldlevel()] = drops.back();
    if (const auto found = byLevel.find(SeasonWorldLevel()); found != byLevel.end()) return found->second;
    int64_t last = 0;  // levels beyond the table count as its highest level
    while (byLevel.contains(last + 1)) ++last;
    return last ? byLevel[last] : script::Table();
}

std::vector<config::lostcityreward> WarTables::GetLostCityReward(int64_t worldLevel) {
    auto rows = Rows(Config<config::lostcityreward>(), [&](const config::lostcityreward& row) {
        return row.isWin() == 1 && row.oreLevel() == worldLevel;
    });
    std::stable_sort(rows.begin(), rows.end(),
                     [](const config::lostcityreward& a, const config::lostcityreward& b) {
        // Rank 0 is for everyone else and comes last.
                         const auto place = [](const config::lostcityreward& row) {
                             return row.rank() ? row.rank() : INT64_MAX;
                         };
                         return place(a) < place(b);
                     });
    return rows;
}

script::Table WarTables::getWarResultRewardTmpl(int kind) {
    const config::warlevel level = WarLevelRow();
    return Config(kind == 0 ? "war/warresultscore" : "war/warresultreward", level ? level.id() : 1);
}

std::vector<config::promotionreward> WarTables::getWarLevelUpRewardTmpl() {
    const config::warlevel level = WarLevelRow();
    auto rows = ConfigList<config::promotionreward>(level ? level.upreward(2) : 2).Rows();
    SortBy(rows, &config::promotionreward::score);
    return rows;
}

config::frontierrewards WarTables::GetWarCountryFightTmpl() {
    return Config<config::frontierrewards>().Sub(std::max<int64_t>(1, GetMapId()));
}

std::vector<config::eventstart> WarTables::getWarActivityTimeTmpl(int64_t kind) {
    const config::season season = GetWarCampaignTmpl();
    if (!season) return {};
    auto rows = Rows(ConfigList<config::eventstart>(season.id()),
                     [&](const config::eventstart& row) { return row.type() == kind; });
    SortBy(rows, &config::eventstart::weekStartTime);
    return rows;
}

CostList WarTables::GetInvestigateCost(int64_t playerLevel) {
    auto rows = Rows(Config<config::spyprice>(),
                     [&](const config::spyprice& row) { return row.playerLv() <= playerLevel; });
    if (rows.empty()) return {};
    SortBy(rows, &config::spyprice::playerLv);
    return ReadCosts(rows.back().cost());
}

// ---- what heroes say

std::optional<WarTables::Remark> WarTables::GetHeroTips(const script::Table& teamInfo,
                                                        const script::Value& hero) {
    std::vector<Remark> remarks;
    uint32_t key = 1;
    for (const script::Entry& entry : Config<config::heroremark>().Entries()) {
        const config::heroremark row = entry.value.AsTable();
        const script::Function says = row.showDesc();
        const script::Table texts = says ? says.TryCall(teamInfo, hero).AsTable() : script::Table();
        if (!texts || !texts.Length()) continue;
        for (const std::string& text : texts.Texts())
            remarks.push_back({0, text, row.showTime(),
                               row.hideTime() + base::RandomBetween(0.f, 1.f) * row.hideTimeRand()});
        key = battle::Random::NextSeed(key) + static_cast<uint32_t>(entry.key.Int());
    }
    if (remarks.empty()) return {};
    Remark chosen = base::RandomElement(remarks);
    chosen.key = key;
    chosen.text = GetDesc(chosen.text);
    return chosen;
}
