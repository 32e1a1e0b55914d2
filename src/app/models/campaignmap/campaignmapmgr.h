// The country war: its season, map, tables and rules, followed from the server's records. Every war screen
// asks here.
//
// City ids pass through the war lessons first (guidewarmgr.h): a lesson's city stands for one of the player's
// country.
#pragma once
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "app/controls/message/messagedelegate.h"
#include "app/models/campaignmap/warmapconfig.h"
#include "app/models/campaignmap/wartables.h"
#include "app/models/support/records.h"
#include "engine/node.h"
#include "packages/mvc/viewclass.h"

class WarNotices;

namespace WAR_ACTIVITY_TYPE {
enum : int64_t {
    TypeDef_Holy = 1,
    TypeDef_Monster = 2,
    TypeDef_LostCity = 4,
    TypeDef_Fight = 8,
    TypeDef_CityJewel = 16
};
}

// What can be done with a city.
struct CityOption {
    const char *icon, *title;
};
namespace CITY_OPT_TYPE {
inline constexpr CityOption MOVEARMY{"nation/opt_march", "调兵"}, MOVEARMYATK{"nation/opt_atk", "城战"},
    MOVEARMYDEF{"nation/opt_def", "城战"}, VISITBATTLE{"nation/opt_war", "战况"},
    VISITCITY{"nation/opt_info", "详情"}, MOVECITY{"nation/opt_trans", "转移"},
    MOVECITYSTOP{"nation/opt_transstop", "终止"}, CITYPOWER{"nation/opt_citypower", "领主"},
    CITYBUILD{"nation/opt_citybuild", "建造"}, CITYTRANS{"nation/opt_citytrans", "瞬移"};
}

class CampaignMapMgr final : public ManagerBase, public WarTables {
  public:
    CampaignMapMgr();
    ~CampaignMapMgr() override;
    void init() override;

    static constexpr const char* CLOSEOPTVIEW =
        "clostOptView";  // event key: option panels and army markers close

    // ---- the player's own records; null outside the war
    static RecordPtr Info();                // "dsplayerinfo"
    static RecordPtr Joiner();              // "warjoiner"
    static RecordPtr Country();             // "warcountry" of the joiner's country
    static int64_t CountryId();             // of "dsplayerinfo", 0 without one
    static RecordPtr City(int64_t cityId);  // "warcity"
    static RecordList Armies();             // "wararmy" of the player

    // ---- map and roads
    const std::shared_ptr<WarMapConfig>& Map();  // null outside a season
    void loadMapConfig();
    const WarMapConfig::City* GetCityConfig(int64_t cityId);
    bool IsWarBigCity(int64_t cityId);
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
    bool IsCityCantReachByBarrier(int64_t from, int64_t to);

    // Cities that tasks lead to; 0 when there is none.
    int64_t GetHighestLevelBigCity();
    int64_t GetNotPowerHighestLevelBigCity();
    int64_t GetPowerHighestLevelBigCity();
    struct Upgradable {
        int64_t cityId = 0;
        std::vector<int64_t> farms;
    };
    Upgradable GetUpgradablePowerHighestLevelBigCity(int64_t currency = 0);  // 0: plots of any kind
    Upgradable GetUpgradableGoldHighestLevelBigCity();
    int64_t GetNotPowerNearestBigCity();
    int64_t GetPowerNearestBigCity();
    int64_t GetNearestEnemySmallCity();

    int GetRaidStatus();  // 1 raids allowed, 2 and 3 the first and the second half of the daily truce

    // ---- barriers
    const std::set<int64_t>& ClosedRoads() const { return m_pathBreakMap; }  // path keys in both directions
    RecordPtr PathBreakOpeningFront();  // opened, its opening not shown yet
    void PathBreakOpeningPop();

    // ---- the season's course
    script::Value PopWarCountryUpgrade();  // shows one change of the country's level, if there is any
    void SetUnderAttackWarning(engine::Node& node);
    bool isOverCampaignView();
    void destroyWarCampaignData();
    void checkExitSeason();
    std::pair<bool, int64_t> canSurrender();  // and from when on
    void markSurrender();
    bool isSurrender();

    // ---- cities and their battles
    void triggerWarCityOpt(const CityOption& option, int64_t cityId);
    void EnterCityBattle(int64_t cityId);
    // The server sends a battle's records while its city is watched. Views take the watch and release it.
    void WatchCityBattle(int64_t cityId, bool on, std::function<void()> replied = nullptr);
    void VisitPlayerArmy(int64_t playerId, base::Vec2 position);
    void onTouchCity(const WarMapConfig::City& city, base::Vec2 position);
    bool checkAttackWarCityGuide(int64_t cityId);

    // ---- notices and pushes
    WarNotices& Notices() { return *notices_; }
    bool IsCommunicateDot();

    // ---- the war map's scene
    // Run once: while the scene is being built, and 0.3 s after it was entered.
    std::function<void()> initFunc, delayInitFunc;
    using Arrived = std::function<void(const ViewPtr& opened)>;  // the city's tooltip, if it has one
    std::function<void(int64_t cityId, Arrived arrived)> moveCameraToCity;  // set while it is shown
    std::function<void(int64_t cityId, const std::string& taker, int64_t jewel)> showJewelTaken;  // likewise
    // The camera moves there, if need be after entering the war map, and taps it.
    void GoToCity(int64_t cityId, Arrived arrived = nullptr);
    int64_t openCityId = 0;  // whose hint is open

    script::Value ScriptGet(std::string_view name) override;
    const script::Methods* ScriptMethods() const override;

  private:
    void RebuildBarriers();
    void WatchBarrierAttacks();
    void CheckCountryLevel();
    void WatchSeason();
    void CheckUnderAttack();
    void RefreshWarning();
    void LeaveSeason();

    std::vector<int64_t> OwnBigCities();
    int64_t NearestFrom(const RecordList& armies, const std::function<bool(int64_t)>& test, bool testStart);
    bool IsReachable(int64_t cityId);

    std::shared_ptr<WarMapConfig> m_tMapConfig;
    int64_t currentMapId = 0;
    std::set<int64_t> m_pathBreakMap, openingKeys_;
    std::deque<int64_t> openings_;  // dataIds of "warpathbreak"
    RecordList barrierAttacks_;

    int64_t underAttack_ = 0;
    std::weak_ptr<engine::Node> warning_;
    std::deque<std::pair<int64_t, int64_t>> countryLevels_;  // old and new
    std::optional<int64_t> countryLevel_;
    int64_t lastCampaign_ = 0;
    bool campaignNeedReset = false;
    std::optional<int64_t> surrendered_;

    int64_t watchBattleCityId = 0;
    int watchBattleRef = 0;
    std::optional<base::Vec2> visitPos;
    script::Table attackGuides_;

    std::unique_ptr<WarNotices> notices_;
};

CampaignMapMgr& War();  // may be asked while the model itself starts
