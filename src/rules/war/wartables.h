// The country war's config tables, each read when first asked for and kept for the run.
#pragma once
#include <optional>

#include "rules/economy/cost.h"
#include "rules/tables/config.h"

class WarTables {
  public:
    // The running season. Without one these give no table, or what is said.
    script::Table GetWarCampaignTmpl();
    script::Table GetWarCampaignTmpl(int64_t id);
    int64_t GetMapId();  // 0
    std::optional<std::pair<int64_t, int64_t>> GetSeasonTime();
    script::Table GetWarCampaignLevelTmpl();
    script::Table GetWarCampaignlvTmplByWarlevel(int64_t warLevel);
    script::Table GetWarStatusConfig();
    int64_t OreLevel();  // the season's world level, 1

    // Cities. {name, level, force, army, durable, id, x, y, ...}
    script::Table GetWarMapTmpl(int64_t cityId);
    bool IsCityHomePlace(int64_t cityId);  // a capital
    std::string GetHomePlaceName(int64_t countryId);
    script::Table GetWarCityArmyTmpl(int64_t cityId);
    script::Table GetWarCityBuildingPowerTmpl(int64_t cityId);  // what a fief there asks for
    script::Table GetWarCityBuildingTmpl(int64_t buildingId, int64_t cityId = 0);
    enum class Buildings { All, Public, Private };
    std::vector<script::Table> GetWarCityBuildingTmpls(int64_t cityId, Buildings which = Buildings::All);
    script::Table GetWarCityBuildingUpgradeTmpl(int64_t buildingId, int64_t cityId = 0);  // rows by level
    double SumWarCityPublicBuild(int64_t cityId, int64_t buildType, const char* column);
    double GetWarBuildOreAddPrecent(int64_t group);
    int64_t GetCityNpcLv(int64_t cityId);
    int64_t GetCityNpcAmount(int64_t cityId);
    script::Value GetGuideCityDurable(int64_t cityId);  // nil unless it is a lesson's city
    bool GetGuideCityCanMove(int64_t guideCityId);

    // Players and countries.
    script::Table GetWarTitles();
    script::Table GetWarTitleTmpl(int64_t titleId);
    std::string GetCountryWorkName(int64_t titleId);
    script::Table GetCountryWorkTmpl(int64_t countryLevel);
    script::Table GetWarCarTmpl(int64_t kind) { return chariots_->Sub(kind); }
    int64_t GetPlayerHomeCityId();     // where the player resides, 0
    int64_t GetPlayerHomeCityIdNew();  // his country's capital, 0
    int64_t GetCountryRank(int64_t countryId);
    int64_t getTotalForce();
    int64_t GetCurWarActivityType();

    // Tasks, ranks and rewards.
    script::Table GetWarTaskTmpl(int64_t id) { return tasks_.Get(id); }
    script::Table GetWarTaskDropTmpl(int64_t id);
    script::Table GetWarTreasureConfig() { return treasure_->Sub(1); }
    script::Table GetWarCountryRankTmpl(int64_t rank) { return countryRanks_->Sub(rank); }
    script::Table GetWarDevoteRankTmpls(int kind);  // 1 the season's, 2 the day's
    script::Table GetWarDevoteRankTmpl(int kind, int64_t rank);
    script::Table GetWarPreoverRankTmpls() { return preoverRanks_.Get(); }
    script::Table GetWarBattleRankTmpls(int64_t level) { return battleRanks_.Get(level); }
    script::Table GetWarRankRewar(int64_t cityLevel, int64_t rank, bool isWin);
    script::Table GetWarCityNpcDropCofig(int64_t id);
    std::vector<script::Table> GetLostCityReward(int64_t worldLevel);
    script::Table getWarResultRewardTmpl(int kind);
    std::vector<script::Table> getWarLevelUpRewardTmpl();
    script::Table GetWarCountryFightTmpl();
    script::Table GetWarJewelTmpl(int64_t id) { return jewels_.Get(id); }
    std::vector<script::Table> getWarActivityTimeTmpl(int64_t kind);
    std::pair<script::Table, script::Table> GetWarNewFunc();  // the table and the season's war level

    // Rules.
    script::Table GetWarDeclareTmpl(int64_t id) { return declares_->Sub(id); }
    script::Table GetTransArmyTmpl(int64_t id) { return transports_->Sub(id); }
    script::Table GetWarCityCofig() { return cityRules_->Sub(1); }
    CostList GetInvestigateCost(int64_t playerLevel);  // of spying out a lord

    // What a hero of the team bar says: the key changes with what there is to say.
    struct Remark {
        int64_t key;
        std::string text;
        double showTime, hideTime;
    };
    std::optional<Remark> GetHeroTips(const script::Table& teamInfo, const script::Value& hero);

  protected:
    script::Table& CityRows();  // with the lessons' cities

  private:
    script::Table WarLevelRow();  // the player's, else the season's
    std::optional<int64_t> PlotCity(int64_t plotId);

    ConfigTable campaigns_{"war/warcampaign"}, levels_{"war/warcampaignlevel"}, capitals_{"place/pkplace"},
        chariots_{"war/warchariotlevel"}, treasure_{"war/wartreasure/wartreasureconfig"},
        countryRanks_{"war/warcountryrank"}, preoverRanks_{"war/wartargetpreoverrank"},
        declares_{"war/wardeclare"}, transports_{"war/transarmy"}, cityRules_{"war/warcitycofig"},
        rankRewards_{"war/warreward"}, npcDrops_{"war/warnpcdrop"}, spyCosts_{"raid/investigatecost"},
        lostCityRewards_{"war/warlostcityreward"}, countryFights_{"war/warcountryfight"},
        newFunctions_{"war/warnewfunc"}, remarks_{"hero/herotips"};
    Templates titles_{"war/wartitle"}, countryLevels_{"war/countrywork"}, tasks_{"war/wartask"},
        taskDrops_{"war/wartaskdrop"}, ore_{"war/warbuildore"}, targets_{"war/wartargetconfig"},
        battleRanks_{"war/warbattledevotereward"}, garrisons_{"war/warcityarmy"},
        jewels_{"war/warcityjewelitem"}, scores_{"war/warresultscore"}, rewards_{"war/warresultreward"},
        eventTimes_{"war/warcampaignactivitytime"}, levelUps_{"war/warlevelupreward"},
        fiefs_{"war/citylevel"}, cityBuildings_{"war/citybuild"}, totalRanks_{"war/wartotaldevoterank"},
        dayRanks_{"war/wardaydevoterank"};
    script::Table cityRows_;
};
