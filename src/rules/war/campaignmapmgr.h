// The country war: its season, map, tables and rules, read from the records.
//
// City ids pass through the war lessons first (guidewarmgr.h): a lesson's city stands for one of the player's
// country.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "rules/records/kept.h"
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
    static RecordPtr Season();  // "wartime"
    static RecordPtr Info();  // "dsplayerinfo"
    static RecordPtr Joiner();  // "warjoiner"
    static RecordPtr Country();  // "warcountry" of the joiner's country
    static int64_t CountryId();  // of "dsplayerinfo", 0 without one
    static RecordPtr City(int64_t cityId);  // "warcity"
    static RecordList Armies();  // "wararmy" of the player

    // ---- map and roads
    const std::shared_ptr<WarMapConfig>&
    Map();  // after a season its own until the next; null before the first
    const WarMapConfig::City* GetCityConfig(int64_t cityId);
    bool IsWarBigCity(int64_t cityId);
    bool IsLostCity(int64_t cityId) { return GetCityConfig(cityId) && GetCityConfig(cityId)->isLost; }
    const WarMapConfig::Plot* GetWarCitySubTmpl(int64_t plotId);  // reports a missing one
    const WarMapConfig::Barrier* GetWarPathBreakTmpl(int64_t pathKey);

    bool IsCityCanMove(int64_t countryId, int64_t cityId);
    // Cities from the first to enter up to the target. `refusal` says why there is none, if there is a text
    // for it.
    using Path = std::vector<int64_t>;
    std::optional<Path> GetMovePath(int64_t start, int64_t target, int64_t countryId,
                                    std::string* refusal = nullptr);
    std::optional<Path> GetCheckPath(int64_t start, int64_t countryId,
                                     const std::function<bool(int64_t)>& test);
    // Besides the closed roads those of `alsoClosed` count.
    bool IsCityCantReachByBarrier(int64_t from, int64_t to, const std::set<int64_t>& alsoClosed = {});

    // Cities that tasks lead to; 0 when there is none.
    std::vector<int64_t> OwnBigCities();  // lessons' cities too
    int64_t GetHighestLevelBigCity();
    int64_t GetNotPowerHighestLevelBigCity();
    int64_t GetPowerHighestLevelBigCity();
    struct Upgradable {
        int64_t cityId = 0;
        std::vector<int64_t> farms;
        operator script::Value() const;  // nil without a city
    };
    Upgradable GetUpgradablePowerHighestLevelBigCity(int64_t currency = 0);  // 0: plots of any kind
    Upgradable GetUpgradableGoldHighestLevelBigCity();
    int64_t GetNotPowerNearestBigCity();
    int64_t GetPowerNearestBigCity();
    int64_t GetNearestEnemySmallCity();
    int64_t NearestEnemyCity(bool isLargeMeant = false);  // else a large one only while no small one is open
    int64_t NearestOwnCity();  // to which an army could march
    bool IsReachable(int64_t cityId);  // from his capital

    int GetRaidStatus();  // 1 raids allowed, 2 and 3 the first and the second half of the daily truce
    struct Truce {
        int64_t start, middle, end;
    };
    Truce NextTruce();  // each the next one from now; in the middle new targets come

    // ---- barriers
    int64_t GetBarrierNear(int64_t cityId);  // the first barred road of a city, 0: none
    const std::set<int64_t>& ClosedRoads();  // path keys in both directions

    // ---- the season's course
    std::pair<bool, int64_t> canSurrender();  // and from when on

    // ---- the map as data texts read it, empty before the first season
    struct MapTables {
        int64_t id = 0;
        std::string language;
        script::Table map, barriers;  // its file, and the rows of its barriers by path key
    };
    const MapTables& TablesOfMap();
    script::Table CityEntry(int64_t cityId);
    script::Table ClosedBarriers();  // by the path keys of both directions

    const script::Methods* ScriptMethods() const override;

  private:
    RecordList StrongestArmies();  // by their heroes' levels
    int64_t NearestFrom(const RecordList& armies, const std::function<bool(int64_t)>& test, bool testStart);

    std::shared_ptr<WarMapConfig> m_tMapConfig;
    std::map<int64_t, std::shared_ptr<WarMapConfig>> maps_;
    int64_t currentMapId = 0;
    Kept<std::set<int64_t>> closedRoads_;
    MapTables mapTables_;
};

inline CampaignMapMgr& War() { return GetManager<CampaignMapMgr>(); }
int64_t WarLevel();  // of the campaign that runs; 0: none does
