// The country war: its season, map, tables and rules, read from the records.
//
// A city id may belong to a tutorial city (guidewarmgr.h). It is then replaced by the real city whose place
// the tutorial city takes.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "record/names/country.h"
#include "record/names/player.h"
#include "record/names/season.h"
#include "record/names/warmap.h"
#include "rules/records/cached.h"
#include "rules/records/records.h"
#include "rules/war/warmapconfig.h"
#include "rules/war/wartables.h"

namespace WAR_ACTIVITY_TYPE {
enum : int64_t {
    TypeDef_Holy = 1,
    TypeDef_Monster = 2,
    TypeDef_LostCity = 4,
    TypeDef_Fight = 8,
    TypeDef_CityJewel = 16
};
}

class CampaignMapMgr final : public ManagerBase, public WarTables {
  public:
    // ---- the player's own records; null outside the war
    static PtrTo<record::wartime> Season();
    static PtrTo<record::dsplayerinfo> Profile();
    static PtrTo<record::warjoiner> Joiner();
    static PtrTo<record::warcountry> Country();  // of the joiner
    static int64_t CountryId();  // from "dsplayerinfo"; 0 without a country
    static PtrTo<record::warcity> City(int64_t cityId);
    static PtrsTo<record::wararmy> Armies();

    // ---- map and roads
    // The map of the current season. Between two seasons, and until a login has brought the season's record,
    // the client keeps the last one. Null if there is none.
    const std::shared_ptr<WarMapConfig>& Map();
    const WarMapConfig::City* GetCityConfig(int64_t cityId);
    bool IsWarBigCity(int64_t cityId);
    bool IsLostCity(int64_t cityId) { return GetCityConfig(cityId) && GetCityConfig(cityId)->isLost; }
    const WarMapConfig::Plot* GetWarCitySubTmpl(int64_t plotId);  // a missing plot is reported
    const WarMapConfig::Barrier* GetWarPathBreakTmpl(int64_t pathKey);

    bool IsCityCanMove(int64_t countryId, int64_t cityId);
    using Path = std::vector<int64_t>;  // the cities that an army enters, ending with the target
    // Empty if there is no path. `refusal` is then set to the reason, if there is a text for it.
    std::optional<Path> GetMovePath(int64_t start, int64_t target, int64_t countryId,
                                    std::string* refusal = nullptr);
    std::optional<Path> GetCheckPath(int64_t start, int64_t countryId,
                                     const std::function<bool(int64_t)>& test);
    // Roads in `alsoClosed` are treated as closed, too.
    bool IsCityCantReachByBarrier(int64_t from, int64_t to, const std::set<int64_t>& alsoClosed = {});

    // Cities to which tasks lead the player. The functions return 0 if there is none.
    std::vector<int64_t> OwnBigCities();  // including tutorial cities
    int64_t GetHighestLevelBigCity();
    int64_t GetNotPowerHighestLevelBigCity();
    int64_t GetPowerHighestLevelBigCity();
    struct Upgradable {
        int64_t cityId = 0;
        std::vector<int64_t> farms;
        operator script::Value() const;  // nil if there is no city
    };
    Upgradable GetUpgradablePowerHighestLevelBigCity(int64_t currency = 0);  // `currency` 0: any plot
    Upgradable GetUpgradableGoldHighestLevelBigCity();
    int64_t GetNotPowerNearestBigCity();
    int64_t GetPowerNearestBigCity();
    int64_t GetNearestEnemySmallCity();
    // Returns a large city only if `isLargeMeant` is set or no small one can be attacked.
    int64_t NearestEnemyCity(bool isLargeMeant = false);
    int64_t NearestOwnCity();  // nearest city of the player's country that an army could march to
    bool IsReachable(int64_t cityId);  // true if a path leads there from the capital of the player's country

    int GetRaidStatus();  // 1: raids are allowed; 2 and 3: first and second half of the daily truce
    struct Truce {
        int64_t start, middle, end;
    };
    Truce NextTruce();  // the next occurrence of each time; new raid targets appear at `middle`

    // ---- barriers
    int64_t GetBarrierNear(int64_t cityId);  // key of the city's first closed road; 0 if none
    const std::set<int64_t>& ClosedRoads();  // path keys in both directions

    // ---- the season's course
    std::pair<bool, int64_t> canSurrender();  // also returns the time from which it is allowed

    // ---- the map for data scripts, empty before the first season
    struct MapTables {
        int64_t id = 0;
        std::string language;
        script::Table map, barriers;  // the map's file, and its barriers by path key
    };
    const MapTables& TablesOfMap();
    script::Table CityConfigForScripts(int64_t cityId);
    script::Table ClosedBarriers();  // by the path keys of both directions

    const script::Methods* ScriptMethods() const override;

  private:
    // Armies whose heroes have the highest level.
    PtrsTo<record::wararmy> StrongestArmies();
    int64_t NearestCityFrom(const PtrsTo<record::wararmy>& armies, const std::function<bool(int64_t)>& test,
                            bool testStart);

    std::map<int64_t, std::shared_ptr<WarMapConfig>> maps_;  // by map id
    Cached<std::set<int64_t>> closedRoads_;
    MapTables mapTables_;
};

inline CampaignMapMgr& War() { return GetManager<CampaignMapMgr>(); }
int64_t WarLevel();  // war level of the current season; 0 if there is none
