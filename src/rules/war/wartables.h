// Data tables of the country war.
#pragma once
#include <optional>

#include "config/names/alliance.h"
#include "config/names/country.h"
#include "config/names/season.h"
#include "config/names/warmap.h"
#include "rules/economy/cost.h"
#include "rules/tables/config.h"

class WarTables {
  public:
    // The current season. Tables are null without one.
    config::season GetWarCampaignTmpl();
    config::season GetWarCampaignTmpl(int64_t id);
    int64_t GetMapId();  // 0 without a season
    std::optional<std::pair<int64_t, int64_t>> GetSeasonTime();
    config::warlevel GetWarCampaignLevelTmpl();
    config::warlevel GetWarCampaignlvTmplByWarlevel(int64_t warLevel);
    config::seasontarget GetWarStatusConfig();
    int64_t SeasonWorldLevel();  // world level of the season; 1 without a season

    // Cities, including those of the tutorial: {name, level, force, army, durable, ...}
    config::warcity GetWarMapTmpl(int64_t cityId);
    // Like GetWarMapTmpl(), but tutorial cities have their own army and wall.
    config::warcity CityDefenceTmpl(int64_t cityId);
    bool IsTutorialCity(int64_t cityId);
    bool IsCityHomePlace(int64_t cityId);  // true for a capital
    std::string GetHomePlaceName(int64_t countryId);
    ConfigTable<config::garrisonteam> GetWarCityArmyTmpl(int64_t cityId);
    config::citylevel GetWarCityBuildingPowerTmpl(int64_t cityId);  // conditions for a fief in the city
    config::warbuilding GetWarCityBuildingTmpl(int64_t buildingId, int64_t cityId = 0);
    enum class Buildings { All, Public, Private };
    std::vector<config::warbuilding> GetWarCityBuildingTmpls(int64_t cityId,
                                                             Buildings which = Buildings::All);
    ConfigTable<config::warbuildinglevel> GetWarCityBuildingUpgradeTmpl(int64_t buildingId,
                                                                        int64_t cityId = 0);
    double SumWarCityPublicBuild(int64_t cityId, int64_t buildType, const std::string& column);
    double GetWarBuildOreAddPrecent(int64_t group);
    int64_t GetCityNpcLv(int64_t cityId);
    int64_t GetCityNpcAmount(int64_t cityId);
    bool GetGuideCityCanMove(int64_t guideCityId);
    std::optional<int64_t> GetGuideCityDurable(int64_t guideCityId);  // empty if it isn't a tutorial city

    // Players and countries.
    ConfigTable<config::wartitle> GetWarTitles();
    config::wartitle GetWarTitleTmpl(int64_t titleId);
    std::string GetCountryWorkName(int64_t titleId);
    config::countrylevel GetCountryWorkTmpl(int64_t countryLevel);
    config::chariot GetWarCarTmpl(int64_t kind);
    int64_t GetPlayerHomeCityId();     // where the player resides; 0 if nowhere
    int64_t GetPlayerHomeCityIdNew();  // capital of the player's country; 0 if none
    int64_t GetCountryRank(int64_t countryId);
    int64_t getTotalForce();
    int64_t GetCurWarActivityType();

    // Tasks, ranks and rewards.
    config::seasontask GetWarTaskTmpl(int64_t id);
    config::seasontaskreward GetWarTaskDropTmpl(int64_t id);
    config::treasurerules GetWarTreasureConfig();
    config::countryplace GetWarCountryRankTmpl(int64_t rank);
    script::Table GetWarDevoteRankTmpls(int kind);  // `kind` 1: of the season, 2: of the day
    config::seasondevotion GetWarDevoteRankTmpl(int kind, int64_t rank);
    script::Table GetWarPreoverRankTmpls() { return Config("war/wartargetpreoverrank"); }
    ConfigTable<config::battledevotion> GetWarBattleRankTmpls(int64_t level);
    // `isWin`: 1 for winners, 0 for losers.
    config::battlereward GetWarRankRewar(int64_t cityLevel, int64_t rank, int64_t isWin);
    script::Table GetWarCityNpcDropCofig(int64_t id);
    std::vector<config::lostcityreward> GetLostCityReward(int64_t worldLevel);
    script::Table getWarResultRewardTmpl(int kind);
    std::vector<config::promotionreward> getWarLevelUpRewardTmpl();
    config::frontierrewards GetWarCountryFightTmpl();
    config::cityjewel GetWarJewelTmpl(int64_t id);
    std::vector<config::eventstart> getWarActivityTimeTmpl(int64_t kind);
    // The table of what each war level unlocks, and the row of the season's war level.
    std::pair<config::unlockpopup, config::warlevel> GetWarNewFunc();

    // Rules.
    config::declarationrule GetWarDeclareTmpl(int64_t id);
    config::cityposts GetCityWorkTmpl(int64_t cityLevel);
    script::Table GetTransArmyTmpl(int64_t id) { return Config("war/transarmy").Sub(id); }
    config::siegerules GetWarCityCofig();
    CostList GetInvestigateCost(int64_t playerLevel);  // price for spying on a lord

    // What a hero in the team bar says. `key` changes when other remarks become available.
    struct Remark {
        int64_t key;
        std::string text;
        double showTime, hideTime;
        operator script::Results() const { return {key, text, showTime, hideTime}; }
    };
    std::optional<Remark> GetHeroTips(const script::Table& teamInfo, const script::Value& hero);

  private:
    config::warlevel WarLevelRow();  // row of the player's war level, otherwise of the season's
    std::optional<int64_t> CityOfPlot(int64_t plotId);
};
