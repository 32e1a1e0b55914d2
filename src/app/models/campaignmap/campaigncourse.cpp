#include "app/models/campaignmap/campaigncourse.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/musicutil.h"
#include "app/controls/portraitutil.h"
#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/warentry.h"
#include "app/models/campaignmap/warnotices.h"
#include "app/models/campaignmap/warreturn.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/models/screens.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "message/season.h"
#include "record/country.h"
#include "record/player.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/localization.h"
#include "rules/world/mapmanager.h"

namespace {

constexpr const char *mapScene = "campaignmap.mapscene", *countryPanel = "war.country.uicountry";
// Number of the war server. The record store holds its data back while an ended season is still shown.
constexpr int warServer = 3;
constexpr int64_t firstSeason = 256;  // a bit of `warResult`

const ManagerPart<CampaignMapMgr> courseStart{[] { Campaign().Start(); }};

}  // namespace

CampaignCourse& CampaignCourse::Instance() {
    War();  // creates the war's manager, whose start calls Start()
    static auto* campaign = new CampaignCourse;
    return *campaign;
}

CampaignCourse::CampaignCourse() : notices_(std::make_unique<WarNotices>()) {}
CampaignCourse::~CampaignCourse() = default;

void CampaignCourse::Start() {
    UpdateBarrierOpenings();
    ListenPlayerDataChange({"wartime", "warpathbreak", "playerReset"}, [this] { UpdateBarrierOpenings(); });
    // After a login the server no longer sends the records of the watched battle.
    ListenPlayerDataChange({"loggedIn"}, [this] { watchBattleCityId = watchBattleRef = 0; });
    ListenPlayerDataChange({"dsplayerinfo"}, [this] { CheckUnderAttack(); });
    notices_->Start();
    CheckCountryLevel();
    ListenPlayerDataChange({"warcountry", "playerReset"}, [this] { CheckCountryLevel(); });
    *barrierAttacks_ = AllRecords<record::warpathbreakarmy>();
    ListenPlayerDataChange({"warpathbreakarmy", "playerReset"}, [this] { ReportEndedBarrierAttacks(); });
    CheckSeasonChange();
    ListenPlayerDataChange({"dsplayerinfo", "playerReset"}, [this] { CheckSeasonChange(); });
    // The player can also leave the war's screens on their own. The ended season's data is then deleted here.
    ViewStack.changeListener.push_back([this] {
        if (!isOverCampaignView()) destroyWarCampaignData();
    });
    ListenPlayerDataChange({"playerReset"}, [] { TutorialSteps().initPlayer(); });
    TutorialSteps().initPlayer();
}

// ---- barriers

void CampaignCourse::UpdateBarrierOpenings() {
    if (!War().Map()) return;
    std::erase_if(*openings_, [this](const auto& opening) {  // removes barriers of an ended season
        return !GetRecord<record::warpathbreak>(opening.first) && openingKeys_->erase(opening.second);
    });
    for (const auto& record : AllRecords<record::warpathbreak>({.newOpen = 1}))
        if (const int64_t road = record->pathKey(); openingKeys_->insert(road).second)
            openings_->emplace_back(record->dataId(), road);
}

PtrTo<record::warpathbreak> CampaignCourse::PathBreakOpeningFront() {
    return openings_->empty() ? nullptr : GetRecord<record::warpathbreak>(openings_->front().first);
}

void CampaignCourse::PathBreakOpeningPop() {
    if (const auto record = PathBreakOpeningFront()) {
        openingKeys_->erase(record->pathKey());
        openings_->pop_front();
    }
}

void CampaignCourse::ReportEndedBarrierAttacks() {
    const PtrsTo<record::warpathbreakarmy> former =
        std::exchange(*barrierAttacks_, AllRecords<record::warpathbreakarmy>());
    for (const auto& attack : former) {
        if (GetRecord<record::warpathbreakarmy>(attack->dataId())) continue;
        ShowWhenScreenIsFree(ScreenPriority::Announcement, [key = attack->pathKey()] {
            const WarMapConfig::Barrier* barrier = War().GetWarPathBreakTmpl(key);
            if (!barrier) return;  // the barrier's season has ended
            const bool won = OneRecord<record::warpathbreak>({.pathKey = key}) != nullptr;
            TellPlayer(GetDesc(won ? "攻击{1}成功" : "攻击{1}失败", barrier->row.Text("name")), true);
        });
    }
}

// ---- under attack

void CampaignCourse::CheckUnderAttack() {
    const auto info = War().Profile();
    const int64_t attacks = info ? info->underAttack() : 0;
    if (attacks > *underAttack_)
        ShowWhenScreenIsFree(ScreenPriority::Announcement, [] {
            TellPlayer("有敌人向你发起进攻，请做好防守准备", false);
            PlayEffect("audio/sound/base/underattackwarning.mp3");
        });
    *underAttack_ = attacks;
}

void CampaignCourse::SetUnderAttackWarning(engine::Node& node) {
    warning_ = std::static_pointer_cast<engine::Node>(node.shared_from_this());
    node.OnCleanup([this, &node] {
        if (warning_.lock().get() == &node) warning_.reset();
    });
    const auto middle = [] {
        const engine::Size screen = engine::TheEngine().VisibleSize();
        return engine::Vec2{screen.width / 2, screen.height / 2};
    };
    warningScreen_ = engine::TheEngine().OnScreenChange([this, middle, before = middle()]() mutable {
        const engine::Vec2 moved = middle() - std::exchange(before, middle());
        if (const auto shown = warning_.lock()) shown->SetPosition(shown->Position() + moved);
        RefreshUnderAttackWarning();
    });
    RefreshUnderAttackWarning();
}

void CampaignCourse::RefreshUnderAttackWarning() {
    const auto node = warning_.lock();
    if (!node) return CheckUnderAttack();
    const KeepCurrent kept(*node, [this] { RefreshUnderAttackWarning(); });
    CheckUnderAttack();
    const engine::Size screen = engine::TheEngine().VisibleSize();
    node->SetScale(screen.width / 1136, screen.height / 640);  // the effect is drawn for 1136 x 640
    SetSkeletonAnima(*node, *underAttack_ > 0 ? "skeleton/ui/underattack" : "");
}

// ---- the country's level

void CampaignCourse::CheckCountryLevel() {
    const auto country = OneRecord<record::warcountry>({.countryId = War().CountryId()});
    const int64_t row = country ? country->dataId() : 0, level = country ? country->level() : 0;
    // Levels are only compared within one season: the next season has new countries, whose levels start over.
    if (row && row == *leveledCountry_ && level != *countryLevel_) {
        countryLevels_->push_back({*countryLevel_, level});
        Guides().Trigger();  // shows the change when nothing else is on the screen
    }
    *leveledCountry_ = row;
    *countryLevel_ = level;
}

script::Value CampaignCourse::PopWarCountryUpgrade() {
    if (countryLevels_->empty()) return {};
    const auto [before, now] = countryLevels_->front();
    countryLevels_->pop_front();
    return Screens().addToScene("war.uiwarcountryupgrade", {before, now}, 0);
}

// ---- the season's end

bool CampaignCourse::isOverCampaignView() {
    return scenestack.upScene == countryPanel || scenestack.rootScene == mapScene;
}

void CampaignCourse::CheckSeasonChange() {
    const auto info = War().Profile();
    const int64_t campaign = info ? info->warCampaignId() : 0;
    if (campaign != *lastCampaign_) {
        if (*lastCampaign_ > 0 && campaign == 0) GetManager<PlayerDataMgr>().SetDataCache(warServer, true);
        *lastCampaign_ = campaign;
        countryLevels_->clear();  // changes in the last season are no longer shown
        *hasSeenTasks = false;
        *lastWatched = 0;
        if (!isOverCampaignView()) destroyWarCampaignData();
    }
    checkExitSeason();
}

// Deletes the records of the ended season, and lets the store apply the data that it has held back. Does
// nothing if no data is held back: after a login, the records already belong to the next season.
void CampaignCourse::destroyWarCampaignData() {
    PlayerDataMgr& store = GetManager<PlayerDataMgr>();
    if (!store.IsDataCache(warServer)) return;
    store.PauseAutoNotify();
    for (const char* tag :
         {"warjoiner", "wartime", "warcountry", "warCountryTask", "warCountryServant", "warCountryDead",
          "warcity", "warPrivateBuild", "warDevotePlayer", "warcityTask", "warcastellan", "wararmy",
          "wartreasure", "warplyPowerCity", "warTaskGetReward", "warPlyTask"})
        store.DeletePlayerDataAll(tag);
    store.ResumeAutoNotify();
    store.SetDataCache(warServer, false);
}

void AcknowledgeSeasonResult(const PtrTo<record::dsplayerinfo>& info, Kept<void()> then, bool quiet) {
    const int64_t result = info->warResult();
    TellServer(request::Base_ClientChangeDsData{
        .tag = "dsplayerinfo", .recordId = info->dataId(), .column = "warResult", .value = 0});
    info->Set({.warResult = 0});
    if (quiet) return then();
    PopUp(result & firstSeason ? "war.uiwarseasonoverfirst" : "war.uiwarseasonover",
          {info->warResultTmplId(), info->warResultLevel(), info->warResultCount(), result,
           Callback(std::move(then))});
}

void CampaignCourse::checkExitSeason() {
    const auto info = War().Profile();
    if (!info || info->warResult() <= 0 || !isOverCampaignView()) return;
    // Shows the result only when the screen is free. Otherwise a running change of scene would close the
    // popup with the result, which would start another change of scene.
    if (!IsScreenFree(ScreenPriority::Celebration))
        return ShowWhenScreenIsFree(ScreenPriority::Celebration, [this] { checkExitSeason(); });
    const bool quiet = isSurrender() || !Screens().createView;
    // The priority "News" waits until all popups are closed. The player may be writing a letter in one of
    // them.
    const ScreenPriority home = quiet ? ScreenPriority::Celebration : ScreenPriority::News;
    AcknowledgeSeasonResult(
        info, [this, home] { ShowWhenScreenIsFree(home, [this] { LeaveSeason(); }); }, quiet);
}

void CampaignCourse::LeaveSeason() {
    if (!isOverCampaignView()) return destroyWarCampaignData();
    AppStatic->EnterSceneWithArgs(MapManager::IsOnLand() ? "worldmap.mapscene" : "city.uicity", {},
                                  [this] { destroyWarCampaignData(); });
}

void CampaignCourse::markSurrender() { *surrendered_ = ServerTime(); }
bool CampaignCourse::isSurrender() {
    constexpr int64_t lasts = 5;
    if (MsgDelegate.IsWaiting(request::War_SeasonEscape::messageTag)) return true;
    return *surrendered_ && ServerTime() - **surrendered_ < lasts;
}

void CampaignCourse::MoveToCity(int64_t cityId, bool taps, ArrivalCallback arrived) {
    if (moveCameraToCity) {
        if (!scenestack.upScene.empty()) ViewStack.openBottom();  // closes the panel above the map
        return moveCameraToCity(cityId, taps, std::move(arrived));
    }
    EnterWar(Callback([this, cityId, taps, arrived] { moveCameraToCity(cityId, taps, arrived); }));
}
