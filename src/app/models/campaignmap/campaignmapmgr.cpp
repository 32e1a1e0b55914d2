#include "app/models/campaignmap/campaignmapmgr.h"

#include "app/controls/app.h"
#include "app/controls/common/localization.h"
#include "app/controls/common/logicglobaldef.h"
#include "app/controls/common/viewstack.h"
#include "app/controls/component/baseutil.h"
#include "app/controls/component/listening.h"
#include "app/controls/component/musicutil.h"
#include "app/controls/component/portraitutil.h"
#include "app/controls/component/scenestack.h"
#include "app/controls/component/transutil.h"
#include "app/controls/message/msgtag.h"
#include "app/models/campaignmap/warentry.h"
#include "app/models/campaignmap/warnotices.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guidewarmgr.h"
#include "app/models/playerdata/playerdatamgr.h"
#include "app/models/support/screens.h"
#include "app/models/support/servertime.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/scene.h"

namespace {

const ManagerClass<CampaignMapMgr> manager{"campaignmap.campaignmapmgr"};
constexpr const char *mapScene = "campaignmap.mapscene", *countryPanel = "war.country.uicountry";
constexpr int warServer = 3;          // whose syncs are held back while an ended season is still shown
constexpr int64_t firstSeason = 256;  // a bit of `warResult`

void Listen(const ListenKeys& keys, std::function<void()> then) {
    ListenPlayerDataChange(keys, [then = std::move(then)](const std::string&, const Change&) { then(); });
}

}  // namespace

CampaignMapMgr& War() {
    static CampaignMapMgr* war = nullptr;
    if (!war) war = &static_cast<CampaignMapMgr&>(FindManager(typeid(CampaignMapMgr)));
    return *war;
}

CampaignMapMgr::CampaignMapMgr() : notices_(std::make_unique<WarNotices>()) {}
CampaignMapMgr::~CampaignMapMgr() = default;

void CampaignMapMgr::init() {
    const auto readMap = [this] {
        loadMapConfig();
        RebuildBarriers();
    };
    readMap();
    Listen({"wartime"}, readMap);
    Listen({"playerReset"}, [this, readMap] {
        currentMapId = 0;
        openings_.clear();
        openingKeys_.clear();
        readMap();
        countryLevels_.clear();
        countryLevel_.reset();
        CheckCountryLevel();
        notices_->Reset();
        WarLessons().initPlayer();
    });
    Listen({"dsplayerinfo"}, [this] { CheckUnderAttack(); });
    Listen({"warpathbreak"}, [this] { RebuildBarriers(); });
    notices_->Start();
    CheckCountryLevel();
    Listen({"warcountry"}, [this] { CheckCountryLevel(); });
    barrierAttacks_ = AllRecords("warpathbreakarmy");
    Listen({"warpathbreakarmy"}, [this] { WatchBarrierAttacks(); });
    WatchSeason();
    Listen({"dsplayerinfo"}, [this] { WatchSeason(); });
    WarLessons().initPlayer();
}

// ---- the player's own records

RecordPtr CampaignMapMgr::Info() { return OneRecord("dsplayerinfo", {{"infoPlayerId", PlayerId()}}); }
RecordPtr CampaignMapMgr::Joiner() { return OneRecord("warjoiner", {{"warPlayerId", PlayerId()}}); }
RecordPtr CampaignMapMgr::Country() {
    const RecordPtr joiner = Joiner();
    return joiner ? OneRecord("warcountry", {{"countryId", joiner->Int("countryId")}}) : nullptr;
}
int64_t CampaignMapMgr::CountryId() {
    const RecordPtr info = Info();
    return info ? info->Int("countryId") : 0;
}
RecordPtr CampaignMapMgr::City(int64_t cityId) { return OneRecord("warcity", {{"cityId", cityId}}); }
RecordList CampaignMapMgr::Armies() { return AllRecords("wararmy", {{"armyPlayerId", PlayerId()}}); }

// ---- the map

void CampaignMapMgr::loadMapConfig() {
    const int64_t map = GetMapId();
    if (!map || map == currentMapId) return;
    currentMapId = map;
    m_tMapConfig = WarMapConfig::Read(map, ReadNeededConfig("war/warpathbreak"));
    if (!m_tMapConfig) return;
    for (const auto& [id, city] : m_tMapConfig->cities) {
        if (!city.isWarCity) continue;
        script::Table row = CityRows().Sub(id);
        if (!row) {
            printErrorWithoutThrow("can't find warmap tmpl %d", id);
            continue;
        }
        row.Set("x", city.pos.x);
        row.Set("y", city.pos.y);
        row.Set("isLost", city.isLost);
    }
}

const std::shared_ptr<WarMapConfig>& CampaignMapMgr::Map() {
    if (!m_tMapConfig) loadMapConfig();
    return m_tMapConfig;
}

const WarMapConfig::City* CampaignMapMgr::GetCityConfig(int64_t cityId) {
    return Map() ? Map()->Find(WarLessons().Original(cityId)) : nullptr;
}

bool CampaignMapMgr::IsWarBigCity(int64_t cityId) {
    return Map() && Map()->bigCities.contains(WarLessons().Original(cityId));
}

const WarMapConfig::Plot* CampaignMapMgr::GetWarCitySubTmpl(int64_t plotId) {
    if (Map())
        if (const auto found = Map()->citySub.find(plotId); found != Map()->citySub.end())
            return &found->second;
    printErrorWithoutThrow("can't find war city sub config tmpl %d", plotId);
    return nullptr;
}

const WarMapConfig::Barrier* CampaignMapMgr::GetWarPathBreakTmpl(int64_t pathKey) {
    if (!Map()) return nullptr;
    const auto found = Map()->barriers.find(pathKey);
    return found == Map()->barriers.end() ? nullptr : &found->second;
}

// ---- barriers

void CampaignMapMgr::RebuildBarriers() {
    if (!Map()) return;
    std::set<int64_t> opened;
    for (const RecordPtr& record : AllRecords("warpathbreak")) {
        const int64_t key = record->Int("pathKey");
        if (record->Int("newOpen") != 1)
            opened.insert(key);
        else if (openingKeys_.insert(key).second)
            openings_.push_back(record->dataId());
    }
    m_pathBreakMap.clear();
    for (const auto& [key, barrier] : Map()->barriers)
        if (!opened.contains(key)) m_pathBreakMap.insert({barrier.tmplKey, barrier.rvTmplKey});
}

RecordPtr CampaignMapMgr::PathBreakOpeningFront() {
    while (!openings_.empty()) {
        if (RecordPtr record = GetRecord("warpathbreak", openings_.front())) return record;
        openings_.pop_front();  // the season went on without it
    }
    return nullptr;
}

void CampaignMapMgr::PathBreakOpeningPop() {
    if (const RecordPtr record = PathBreakOpeningFront()) {
        openingKeys_.erase(record->Int("pathKey"));
        openings_.pop_front();
    }
}

void CampaignMapMgr::WatchBarrierAttacks() {
    const RecordList former = std::exchange(barrierAttacks_, AllRecords("warpathbreakarmy"));
    for (const RecordPtr& attack : former) {
        if (GetRecord("warpathbreakarmy", attack->dataId())) continue;
        CallLater([key = attack->Int("pathKey")] {
            const WarMapConfig::Barrier* barrier = War().GetWarPathBreakTmpl(key);
            const bool won = OneRecord("warpathbreak", {{"pathKey", key}}) != nullptr;
            TellPlayer(GetDesc(won ? "攻击{1}成功" : "攻击{1}失败", barrier ? barrier->row.Text("name") : ""),
                       true);
        });
    }
}

// ---- under attack

void CampaignMapMgr::CheckUnderAttack() {
    const RecordPtr info = Info();
    const int64_t attacks = info ? info->Int("underAttack") : 0;
    if (attacks > underAttack_) {
        TellPlayer("有敌人向你发起进攻，请做好防守准备", false);
        PlayEffect("audio/sound/base/underattackwarning.mp3");
    }
    underAttack_ = attacks;
}

void CampaignMapMgr::SetUnderAttackWarning(engine::Node& node) {
    warning_ = std::static_pointer_cast<engine::Node>(node.shared_from_this());
    ListenPlayerDataChange(node, {"dsplayerinfo"}, [this, &node] {
        if (warning_.lock().get() == &node) RefreshWarning();
    });
    node.OnCleanup([this, &node] {
        if (warning_.lock().get() == &node) warning_.reset();
    });
    RefreshWarning();
}

void CampaignMapMgr::RefreshWarning() {
    CheckUnderAttack();
    const auto node = warning_.lock();
    if (!node) return;
    SetSkeletonAnima(*node, underAttack_ > 0 ? "skeleton/ui/underattack" : "");
}

// ---- the country's level

void CampaignMapMgr::CheckCountryLevel() {
    const RecordPtr country = OneRecord("warcountry", {{"countryId", CountryId()}});
    const std::optional<int64_t> level = country ? std::optional(country->Int("level")) : std::nullopt;
    if (level && countryLevel_ && *level != *countryLevel_) {
        countryLevels_.push_back({*countryLevel_, *level});
        Guides().Trigger();  // it shows the change when nothing else is on the screen
    }
    countryLevel_ = level;
}

script::Value CampaignMapMgr::PopWarCountryUpgrade() {
    if (countryLevels_.empty() ||
        !(IsShown(mapScene) || IsShown("city.uicity") || IsShown("worldmap.mapscene")))
        return {};
    engine::Node* scene = engine::TheEngine().RunningScene();
    if (!scene) return {};
    const auto [before, now] = countryLevels_.front();
    countryLevels_.pop_front();
    return Screens().addToScene("war.uiwarcountryupgrade", {scene->Self(), before, now}, 0);
}

// ---- the season's end

bool CampaignMapMgr::isOverCampaignView() {
    return scenestack.upScene == countryPanel || scenestack.rootScene == mapScene;
}

void CampaignMapMgr::WatchSeason() {
    const RecordPtr info = Info();
    const int64_t campaign = info ? info->Int("warCampaignId") : 0;
    if (campaign != lastCampaign_) {
        if (lastCampaign_ > 0 && campaign == 0) {
            campaignNeedReset = true;
            GetManager<PlayerDataMgr>().SetDataCache(warServer, true);
        }
        lastCampaign_ = campaign;
        if (campaignNeedReset && !isOverCampaignView()) destroyWarCampaignData();
    }
    checkExitSeason();
}

void CampaignMapMgr::destroyWarCampaignData() {
    if (!campaignNeedReset) return;
    PlayerDataMgr& store = GetManager<PlayerDataMgr>();
    store.PauseAutoNotify();
    for (const char* tag :
         {"warjoiner", "wartime", "warcountry", "warCountryTask", "warCountryServant", "warCountryDead",
          "warcity", "warPrivateBuild", "warDevotePlayer", "warcityTask", "warcastellan", "wararmy",
          "wartreasure", "warplyPowerCity", "warTaskGetReward", "warPlyTask"})
        store.DeletePlayerDataAll(tag);
    store.ResumeAutoNotify();
    campaignNeedReset = false;
    store.SetDataCache(warServer, false);
}

void CampaignMapMgr::checkExitSeason() {
    const RecordPtr info = Info();
    if (!info || info->Int("warResult") <= 0 || !isOverCampaignView()) return;
    const int64_t result = info->Int("warResult");
    const std::vector<script::Value> shown{info->Int("warResultTmplId"), info->Int("warResultLevel"),
                                           info->Int("warResultCount"), result,
                                           Callback([this] { LeaveSeason(); })};
    MsgDelegate.SendSimpleMsg(MSG_TAG::Base_ClientChangeDsData, "dsplayerinfo", info->dataId(), "warResult",
                              0);
    info->Set("warResult", 0);
    if (isSurrender() || !Screens().createView) return LeaveSeason();
    PopUp(result & firstSeason ? "war.uiwarseasonoverfirst" : "war.uiwarseasonover", shown);
}

void CampaignMapMgr::LeaveSeason() {
    if (!isOverCampaignView()) return destroyWarCampaignData();
    TransDoor::transCallBack = [this] { destroyWarCampaignData(); };
    const RecordPtr map = OneRecord("map");
    EnterScene(map && map->Int("inCity") == 1 ? "city.uicity" : "worldmap.mapscene");
}

std::pair<bool, int64_t> CampaignMapMgr::canSurrender() {
    const script::Table season = GetWarCampaignTmpl();
    const RecordPtr time = OneRecord("wartime");
    if (!season || !time) return {false, 0};
    const int64_t from = time->Int("startTime") + season.Int("escapeTime");
    return {from <= ServerTime(), from};
}

void CampaignMapMgr::markSurrender() { surrendered_ = ServerTime(); }
bool CampaignMapMgr::isSurrender() {
    constexpr int64_t lasts = 5;
    return surrendered_ && ServerTime() - *surrendered_ < lasts;
}

void CampaignMapMgr::GoToCity(int64_t cityId, Arrived arrived) {
    if (moveCameraToCity) {
        if (!scenestack.upScene.empty()) ViewStack.openBottom();  // the map lies below a panel
        return moveCameraToCity(cityId, std::move(arrived));
    }
    initFunc = [this, cityId, arrived] {
        if (moveCameraToCity) moveCameraToCity(cityId, arrived);
    };
    EnterWar();
}
