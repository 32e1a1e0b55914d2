#include "rules/war/wartables.h"

#include <algorithm>
#include <cmath>

#include "base/chance.h"
#include "base/log.h"
#include "battle/random.h"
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

template <class Keep>
std::vector<script::Table> Rows(const script::Table& table, Keep&& keep) {
    std::vector<script::Table> rows;
    for (script::Table& row : table.Rows())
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

script::Table WarTables::GetWarCampaignTmpl(int64_t id) {
    return FindRow(Config("war/warcampaign"), "id", id);
}

script::Table WarTables::GetWarCampaignTmpl() {
    const auto season = War().Season();
    return season ? GetWarCampaignTmpl(season->warTmplId()) : script::Table();
}

int64_t WarTables::GetMapId() {
    const script::Table season = GetWarCampaignTmpl();
    return season ? season.Int("mapId") : 0;
}

std::optional<std::pair<int64_t, int64_t>> WarTables::GetSeasonTime() {
    const auto season = War().Season();
    if (!season) return {};
    return std::pair{season->startTime(), season->endTime()};
}

int64_t WarTables::SeasonWorldLevel() {
    const auto season = War().Season();
    return season ? season->oreLevel() : 1;
}

script::Table WarTables::GetWarCampaignlvTmplByWarlevel(int64_t warLevel) {
    return FindRow(Config("war/warcampaignlevel"), "id", warLevel);
}

script::Table WarTables::GetWarCampaignLevelTmpl() {
    if (!War().Season()) return {};
    const script::Table season = GetWarCampaignTmpl();
    return GetWarCampaignlvTmplByWarlevel(season ? season.Int("warLevel") : 1);
}

script::Table WarTables::WarLevelRow() {
    const auto info = CampaignMapMgr::Profile();
    const script::Table own = info ? GetWarCampaignlvTmplByWarlevel(info->warLevel()) : script::Table();
    return own ? own : GetWarCampaignLevelTmpl();
}

script::Table WarTables::GetWarStatusConfig() {
    const int64_t map = GetMapId();
    return map ? FirstRow(Config("war/wartargetconfig", map)) : script::Table();
}

std::pair<script::Table, script::Table> WarTables::GetWarNewFunc() {
    if (!War().Season()) return {script::Table::New(), {}};
    return {Config("war/warnewfunc"), GetWarCampaignLevelTmpl()};
}

// ---- cities

script::Table WarTables::GetWarMapTmpl(int64_t cityId) {
    const int64_t id = WarTutorial().RealCityOf(cityId);
    const script::Table lesson = LogicGlobalDef.List("War_Guide_citys").Sub(id);
    return lesson ? lesson : Config("war/warmap").Sub(id);
}

script::Table WarTables::CityDefenceTmpl(int64_t cityId) {
    const script::Table lesson = LogicGlobalDef.List("War_Guide_citys").Sub(cityId);
    return lesson ? lesson : GetWarMapTmpl(cityId);
}

bool WarTables::IsTutorialCity(int64_t cityId) { return LogicGlobalDef.List("War_Guide_citys").Has(cityId); }

bool WarTables::IsCityHomePlace(int64_t cityId) {
    return Config("place/pkplace").Has(WarTutorial().RealCityOf(cityId));
}

std::string WarTables::GetHomePlaceName(int64_t countryId) {
    const script::Table row = Config("place/pkplace").Sub(countryId);
    return row ? row.Text("name") : GetDesc("黑暗军团");
}

script::Table WarTables::GetWarCityArmyTmpl(int64_t cityId) {
    const script::Table row = CityDefenceTmpl(cityId);
    return row ? Config("war/warcityarmy", row.Int("army")) : script::Table();
}

int64_t WarTables::GetCityNpcLv(int64_t cityId) {
    const script::Table army = War().Season() ? GetWarCityArmyTmpl(cityId) : script::Table();
    if (!FirstRow(army)) return 0;
    const int64_t team = FirstRow(army).Int("teamId"),
                  level = Battles().PlayerLvMonsterHeroLv(team, SeasonWorldLevel());
    // The strength of tutorial guards doesn't depend on the world's level.
    return level ? level : Config("combatteam", team).Sub("hero").Int("level");
}

int64_t WarTables::GetCityNpcAmount(int64_t cityId) {
    int64_t amount = 0;
    if (War().Season())
        for (const script::Table& row : GetWarCityArmyTmpl(cityId).Rows()) amount += row.Int("amount");
    return amount;
}

script::Table WarTables::GetWarCityBuildingPowerTmpl(int64_t cityId) {
    const script::Table row = GetWarMapTmpl(cityId);
    return Config("war/citylevel", GetMapId()).Sub(row ? row.Int("level") : 1);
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
    return CityDefenceTmpl(guideCityId).Int("durable");
}

// ---- buildings of cities

std::vector<script::Table> WarTables::GetWarCityBuildingTmpls(int64_t cityId, Buildings which) {
    const int64_t id = WarTutorial().RealCityOf(cityId);
    const script::Table file = Config("war/citybuild", id);
    if (!file) printMismatch("can't find warcity %d citybuild", id);
    return Rows(file, [&](const script::Table& row) {
        return which == Buildings::All || (row.Int("ispublic") == 1) == (which == Buildings::Public);
    });
}

std::optional<int64_t> WarTables::CityOfPlot(int64_t plotId) {
    const WarMapConfig::Plot* plot = War().GetWarCitySubTmpl(plotId);
    if (!plot) return {};
    return plot->cityId;
}

script::Table WarTables::GetWarCityBuildingTmpl(int64_t buildingId, int64_t cityId) {
    if (const auto city = cityId ? std::optional(cityId) : CityOfPlot(buildingId))
        for (const script::Table& row : GetWarCityBuildingTmpls(*city))
            if (row.Int("tmplid") == buildingId) return row;
    if (buildingId) printMismatch("can't find war city building tmpl %d", buildingId);
    return {};
}

script::Table WarTables::GetWarCityBuildingUpgradeTmpl(int64_t buildingId, int64_t cityId) {
    const script::Table building = GetWarCityBuildingTmpl(buildingId, cityId);
    if (!building.Int("buildtype") || !building.Has("paramtype")) return {};
    return Config("war/warbuild/" + building.Text("buildtype") + "_" + building.Text("paramtype"));
}

double WarTables::SumWarCityPublicBuild(int64_t cityId, int64_t buildType, const std::string& column) {
    const auto city = OneRecord<record::warcity>({.cityId = cityId});
    double sum = 0;
    if (!city) return sum;
    for (const auto& built : AllRecords<record::warPublicBuild>({.warcityId = city->dataId()})) {
        const int64_t id = built->tmplId();
        const script::Table building = GetWarCityBuildingTmpl(id, cityId);
        if (!building || building.Int("buildtype") != buildType) continue;
        const script::Table row = GetWarCityBuildingUpgradeTmpl(id, cityId).Sub(built->level());
        if (row && !row.Has(column))
            printMismatch("find war city build %d upgrade tmpl column %s not exist", id, column);
        if (row) sum += row.Number(column);
    }
    return sum;
}

double WarTables::GetWarBuildOreAddPrecent(int64_t group) {
    if (!War().Season()) return 0;
    const script::Table rows = Config("war/warbuildore", group);
    return rows ? rows.Sub(SeasonWorldLevel()).Number("addPercent") : 0;
}

// ---- players and countries

script::Table WarTables::GetWarTitles() { return Config("war/wartitle", std::max<int64_t>(1, GetMapId())); }

script::Table WarTables::GetWarTitleTmpl(int64_t titleId) {
    const script::Table titles = GetWarTitles();
    if (!titles) return {};
    return titles.Has(titleId) ? titles.Sub(titleId) : titles.Sub(1);
}

std::string WarTables::GetCountryWorkName(int64_t titleId) {
    const script::Table title = GetWarTitleTmpl(titleId);
    return title ? title.Text("name") : "";
}

script::Table WarTables::GetCountryWorkTmpl(int64_t countryLevel) {
    return Config("war/countrywork", GetMapId()).Sub(countryLevel);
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

script::Table WarTables::GetWarTaskDropTmpl(int64_t id) {
    const script::Table season = GetWarCampaignTmpl();
    if (!season) return {};
    const auto rows = Rows(Config("war/wartaskdrop", id), [&](const script::Table& row) {
        return row.Int("warLevel") <= season.Int("warLevel");
    });
    return rows.empty() ? script::Table() : rows.back();
}

script::Table WarTables::GetWarDevoteRankTmpls(int kind) {
    const script::Table season = GetWarCampaignTmpl();
    if (!season || (kind != 1 && kind != 2)) return {};
    return Config(kind == 1 ? "war/wartotaldevoterank" : "war/wardaydevoterank", season.Int("warLevel"));
}

script::Table WarTables::GetWarDevoteRankTmpl(int kind, int64_t rank) {
    if (const script::Table rows = GetWarDevoteRankTmpls(kind))
        for (const script::Entry& row : rows.Entries())
            if (row.key.Int() >= rank) return row.value.AsTable();
    return {};
}

script::Table WarTables::GetWarRankRewar(int64_t cityLevel, int64_t rank, int64_t isWin) {
    const auto rows = Rows(Config("war/warreward"), [&](const script::Table& row) {
        return row.Int("cityLv") == cityLevel && row.Int("rank") == rank && row.Int("isWin", -1) == isWin;
    });
    return rows.empty() ? script::Table() : rows.back();
}

script::Table WarTables::GetWarCityNpcDropCofig(int64_t id) {
    std::map<int64_t, script::Table> byLevel;
    for (const script::Table& step : Config("war/warnpcdrop").Sub(id).Sub("worldlvgroup").Rows())
        if (const auto drops = step.Sub("droplist").Rows(); !drops.empty())
            byLevel[step.Int("worldlevel")] = drops.back();
    if (const auto found = byLevel.find(SeasonWorldLevel()); found != byLevel.end()) return found->second;
    int64_t last = 0;  // levels beyond the table count as its highest level
    while (byLevel.contains(last + 1)) ++last;
    return last ? byLevel[last] : script::Table();
}

std::vector<script::Table> WarTables::GetLostCityReward(int64_t worldLevel) {
    auto rows = Rows(Config("war/warlostcityreward"), [&](const script::Table& row) {
        return row.Int("isWin") == 1 && row.Int("oreLevel") == worldLevel;
    });
    std::stable_sort(rows.begin(), rows.end(), [](const script::Table& a, const script::Table& b) {
        // Rank 0 is for everyone else and comes last.
        const auto place = [](const script::Table& row) {
            return row.Int("rank") ? row.Int("rank") : INT64_MAX;
        };
        return place(a) < place(b);
    });
    return rows;
}

script::Table WarTables::getWarResultRewardTmpl(int kind) {
    const script::Table level = WarLevelRow();
    return Config(kind == 0 ? "war/warresultscore" : "war/warresultreward", level ? level.Int("id") : 1);
}

std::vector<script::Table> WarTables::getWarLevelUpRewardTmpl() {
    const script::Table level = WarLevelRow();
    auto rows = Config("war/warlevelupreward", level ? level.Int("upreward", 2) : 2).Rows();
    SortBy(rows, "score");
    return rows;
}

script::Table WarTables::GetWarCountryFightTmpl() {
    return Config("war/warcountryfight").Sub(std::max<int64_t>(1, GetMapId()));
}

std::vector<script::Table> WarTables::getWarActivityTimeTmpl(int64_t kind) {
    const script::Table season = GetWarCampaignTmpl();
    if (!season) return {};
    auto rows = Rows(Config("war/warcampaignactivitytime", season.Int("id")),
                     [&](const script::Table& row) { return row.Int("type") == kind; });
    SortBy(rows, "weekStartTime");
    return rows;
}

CostList WarTables::GetInvestigateCost(int64_t playerLevel) {
    auto rows = Rows(Config("raid/investigatecost"),
                     [&](const script::Table& row) { return row.Int("playerLv") <= playerLevel; });
    if (rows.empty()) return {};
    SortBy(rows, "playerLv");
    return ReadCosts(rows.back().Sub("cost"));
}

// ---- what heroes say

std::optional<WarTables::Remark> WarTables::GetHeroTips(const script::Table& teamInfo,
                                                        const script::Value& hero) {
    std::vector<Remark> remarks;
    uint32_t key = 1;
    for (const script::Entry& entry : Config("hero/herotips").Entries()) {
        const script::Table row = entry.value.AsTable();
        const script::Function says = row.Func("showDesc");
        const script::Table texts = says ? says.TryCall(teamInfo, hero).AsTable() : script::Table();
        if (!texts || !texts.Length()) continue;
        for (const std::string& text : texts.Texts())
            remarks.push_back(
                {0, text, row.Number("showTime"),
                 row.Number("hideTime") + base::RandomBetween(0.f, 1.f) * row.Number("hideTimeRand")});
        key = battle::Random::NextSeed(key) + static_cast<uint32_t>(entry.key.Int());
    }
    if (remarks.empty()) return {};
    Remark chosen = base::RandomElement(remarks);
    chosen.key = key;
    chosen.text = GetDesc(chosen.text);
    return chosen;
}
