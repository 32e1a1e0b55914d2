// The player's way through the country war: the season's course, cities and their
// battles, the war map's scene.
#pragma once
#include <deque>
#include <memory>
#include <optional>
#include <set>

#include "engine/node.h"
#include "packages/mvc/viewclass.h"
#include "record/names/player.h"
#include "record/names/warmap.h"
#include "rules/records/perplayer.h"
#include "rules/war/campaignmapmgr.h"

class WarNotices;

// An action that the player can take on a city.
struct CityOption {
    const char *icon, *title;
    static const CityOption& From(const script::Value& entry);  // from an entry of the list that scripts see
};
namespace CITY_OPT_TYPE {
inline constexpr CityOption MOVEARMY{"nation/opt_march", "调兵"}, MOVEARMYATK{"nation/opt_atk", "城战"},
    MOVEARMYDEF{"nation/opt_def", "城战"}, VISITBATTLE{"nation/opt_war", "战况"},
    VISITCITY{"nation/opt_info", "详情"}, MOVECITY{"nation/opt_trans", "转移"},
    MOVECITYSTOP{"nation/opt_transstop", "终止"}, CITYPOWER{"nation/opt_citypower", "领主"},
    CITYBUILD{"nation/opt_citybuild", "建造"}, CITYTRANS{"nation/opt_citytrans", "瞬移"};
}

// Shows the result of the ended season, unless `quiet`, and tells the server that the player has seen it.
void AcknowledgeSeasonResult(const PtrTo<record::dsplayerinfo>& info, Kept<void()> then, bool quiet = false);

class CampaignCourse {
  public:
    static CampaignCourse& Instance();  // may be called during its own start
    CampaignCourse();
    ~CampaignCourse();
    void Start();

    // Event key: closes option panels and army markers.
    static constexpr const char* CLOSEOPTVIEW = "clostOptView";

    // ---- barriers
    PtrTo<record::warpathbreak> PathBreakOpeningFront();  // an opened barrier whose opening wasn't shown yet
    void PathBreakOpeningPop();
    bool IsCityCantReachByBarrier(int64_t from, int64_t to) {
        return War().IsCityCantReachByBarrier(from, to, *openingKeys_);
    }

    // ---- the season's course
    script::Value PopWarCountryUpgrade();  // shows one change of the country's level, if there is any
    void SetUnderAttackWarning(engine::Node& node);
    bool isOverCampaignView();
    void destroyWarCampaignData();
    void checkExitSeason();
    void markSurrender();
    bool isSurrender();

    // ---- cities and their battles
    void triggerWarCityOpt(const CityOption& option, int64_t cityId);
    void EnterCityBattle(int64_t cityId);
    // The server sends the records of a city's battle while the city is watched. WatchCityBattleIn stops
    // watching when the view is cleaned up, WatchCityBattle when it is called with `on` false.
    void WatchCityBattleIn(engine::Node& view, int64_t cityId);
    void WatchCityBattle(int64_t cityId, bool on, Kept<void()> replied = nullptr);
    bool IsWatchingCityBattle(int64_t cityId) const;
    PerPlayer<int64_t> lastWatched;  // id of the city that was watched last
    int64_t nextSeen = 0;  // a city whose battle is shown soon: its ground is loaded in advance
    PerPlayer<bool> hasSeenTasks;  // the player has seen the season's tasks
    void VisitPlayerArmy(int64_t playerId, base::Vec2 position);
    bool checkAttackWarCityGuide(int64_t cityId);
    void SetWarCityIconScale(int64_t cityId, engine::Node& node);  // `node` shows the city's picture

    // ---- notices and pushes
    WarNotices& Notices() { return *notices_; }
    bool IsCommunicateDot();

    // ---- the war map's scene
    // `opened`: the city's tooltip, if it has one.
    using ArrivalCallback = Kept<void(const ViewPtr& opened)>;
    // Set while the war map is shown.
    Kept<void(int64_t cityId, bool taps, ArrivalCallback arrived)> moveCameraToCity;
    // Set while the war map is shown.
    Kept<void(int64_t cityId, const std::string& taker, int64_t jewel)> showJewelTaken;
    // Moves the camera to the city, after entering the war map if necessary, and taps the city.
    void GoToCity(int64_t cityId, ArrivalCallback arrived = nullptr) {
        MoveToCity(cityId, true, std::move(arrived));
    }
    void ShowCity(int64_t cityId) {
        MoveToCity(cityId, false, nullptr);
    }  // like GoToCity, but without the tap
    int64_t openCityId = 0;  // the city whose hint is open

  private:
    void MoveToCity(int64_t cityId, bool taps, ArrivalCallback arrived);
    void UpdateBarrierOpenings();
    void ReportEndedBarrierAttacks();
    void CheckCountryLevel();
    void CheckSeasonChange();
    void CheckUnderAttack();
    void RefreshUnderAttackWarning();
    void LeaveSeason();

    PerPlayer<std::set<int64_t>> openingKeys_;
    PerPlayer<std::deque<std::pair<int64_t, int64_t>>> openings_;  // "warpathbreak" records and their roads
    PerPlayer<PtrsTo<record::warpathbreakarmy>> barrierAttacks_;

    PerPlayer<int64_t> underAttack_;
    std::weak_ptr<engine::Node> warning_;
    std::shared_ptr<void> warningScreen_;
    PerPlayer<std::deque<std::pair<int64_t, int64_t>>> countryLevels_;  // old and new level
    PerPlayer<int64_t> leveledCountry_, countryLevel_;  // the country's record, 0 for none, and its level
    PerPlayer<int64_t> lastCampaign_;
    PerPlayer<std::optional<int64_t>> surrendered_;

    void ShowCityBattle(int64_t cityId);  // the city must be watched
    int64_t watchBattleCityId = 0;
    int watchBattleRef = 0;
    std::optional<base::Vec2> visitPos;
    PerPlayer<std::set<int64_t>> toldAttacks_;

    std::unique_ptr<WarNotices> notices_;
};

inline CampaignCourse& Campaign() { return CampaignCourse::Instance(); }
