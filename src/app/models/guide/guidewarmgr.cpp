#include "app/models/guide/guidewarmgr.h"

#include "app/controls/app.h"
#include "app/controls/common/logicglobaldef.h"
#include "app/controls/component/baseutil.h"
#include "app/controls/component/listening.h"
#include "app/controls/component/secondaryview.h"
#include "app/controls/message/messagedelegate.h"
#include "app/controls/message/msgtag.h"
#include "app/models/campaignmap/campaignmapmgr.h"
#include "app/models/playerdata/playerdatamgr.h"
#include "app/models/plot/plotmgr.h"
#include "app/models/support/screens.h"
#include "app/models/support/servertime.h"
#include "app/models/task/taskmgr.h"
#include "engine/engine.h"

namespace {

const ManagerClass<GuideWarMgr> manager{"guide.guidewarmgr"};
constexpr double soon = 0.03;

void Send(int tag, const MessageDelegate::Values& values = {}) {
    MsgDelegate.SendSimpleWaitingMsg(tag, values, true, [](const TqrNetMsg& reply) {
        if (const std::string refusal = reply.ReadString(); !refusal.empty()) FloatMsg(refusal, false);
    });
}

int64_t Of(const char* field) {
    const RecordPtr player = OneRecord("player");
    return player ? player->Int(field) : 0;
}

int64_t At(const std::map<int64_t, int64_t>& cities, int64_t city) {
    if (cities.empty()) return city;
    const auto found = cities.find(city);
    return found == cities.end() ? 0 : found->second;
}

}  // namespace

// ---- when the lessons run

void GuideWarMgr::initPlayer() {
    isGuide = started_ = false;
    shown1_ = finished2_ = enteredByGuide_ = false;
    target1_.reset();
    target2_.reset();
    const RecordPtr player = OneRecord("player");
    if (!player || player->Int("warGuide") != 0) return;
    shown2_ = player->Int("warGuideCamera") > 0;
    isGuide = true;
    MsgDelegate.setMsgTypeMapping(MSG_TAG::War_CityBattleEnter, MSG_TAG::War_Guide_CityBattleEnter);
    MsgDelegate.setMsgTypeMapping(MSG_TAG::War_CityBattleWatchCombat,
                                  MSG_TAG::War_Guide_CityBattleWatchCombat);
    GetManager<PlayerDataMgr>().setCoverMapping("wararmy", "warguidearmy", {"teamId", "armyPlayerId"});
    onCityChanged();
    if (!std::exchange(listening_, true)) {
        ListenPlayerDataChange({"warcity", "warguidearmy"}, [this](const std::string&, const Change&) {
            if (isGuide) onCityChanged();
        });
        ListenPlayerDataChange({"player"}, [this](const std::string&, const Change&) {
            if (started_) checkGuideOver();
        });
    }
    enterGuideWar();
}

void GuideWarMgr::enterGuideWar() {
    if (!isGuide) return;
    const RecordPtr info = War().Info(), season = OneRecord("wartime");
    const bool isOld =
        season && ServerTime() - season->Int("startTime") > LogicGlobalDef.Int("GuildWar_Timeout");
    if (isOld || (info && info->Int("warCount") > 0)) return guideOver(1);
    if (info && info->Int("countryId") > 0) Start();
}

void GuideWarMgr::Start() {
    if (std::exchange(started_, true)) return;
    const std::vector<double> lessons = LogicGlobalDef.List("War_Guide_city_list").Numbers();
    const std::vector<double> cities =
        LogicGlobalDef.List("War_Guide_city_mapping").Sub(War().CountryId()).Numbers();
    guideCities_.clear();
    originals_.clear();
    for (size_t i = 0; i < std::min(cities.size(), lessons.size()); ++i) {
        const auto city = static_cast<int64_t>(cities[i]), lesson = static_cast<int64_t>(lessons[i]);
        guideCities_[city] = lesson;
        originals_[lesson] = city;
    }
}

void GuideWarMgr::Close() {
    isGuide = started_ = false;
    MsgDelegate.removeMsgTypeMapping(MSG_TAG::War_CityBattleEnter);
    MsgDelegate.removeMsgTypeMapping(MSG_TAG::War_CityBattleWatchCombat);
    GetManager<PlayerDataMgr>().removeCoverMapping("wararmy");
}

void GuideWarMgr::guideOver(int reason) {
    if (!isGuide) return;
    Close();
    Send(MSG_TAG::War_Guide_OverWarGuide, {reason});
}

void GuideWarMgr::checkGuideOver() {
    if (!isGuide || Of("warGuide") == 0) return;
    Close();
    if (IsShown("campaignmap.mapscene")) watchPlay();  // else when the player comes back to the map
}

// ---- cities

int64_t GuideWarMgr::getGuideCity(int64_t city) const { return At(guideCities_, city); }
int64_t GuideWarMgr::getOriginalCity(int64_t city) const { return At(originals_, city); }
int64_t GuideWarMgr::Original(int64_t city) const {
    const auto found = originals_.find(city);
    return found == originals_.end() ? city : found->second;
}

int64_t GuideWarMgr::getBigGuideCityId() const { return LogicGlobalDef.List("War_Guide_city_list").Int(5); }

bool GuideWarMgr::checkCityOwnCountry(int64_t city) const {
    const RecordPtr record = War().City(city);
    return record && record->Int("countryId") == War().CountryId();
}

int GuideWarMgr::checkBigCityState() const {
    if (Of("warGuide") > 0) return 0;
    const std::vector<double> cities = LogicGlobalDef.List("War_Guide_city_list").Numbers();
    bool allSmall = true;
    for (size_t i = 0; i < 4 && allSmall; ++i) {
        const auto city = static_cast<int64_t>(cities.at(i));
        if (!War().City(city)) return 0;
        allSmall = checkCityOwnCountry(city);
    }
    const RecordPtr big = War().City(getBigGuideCityId());
    const bool ownsBig = big && big->Int("countryId") == War().CountryId();
    if (!allSmall) return ownsBig ? 5 : 1;
    if (ownsBig) return 4;
    const RecordList armies = AllRecords("warguidearmy");
    const bool marches =
        std::ranges::any_of(armies, [](const RecordPtr& army) { return army->Int("pathKey") != 0; });
    return !armies.empty() && (marches || (big && big->Int("attackCountry") != 0)) ? 3 : 2;
}

void GuideWarMgr::onCityChanged() {
    if (!FindSceneView("campaignmap.mapscene")) return;
    const std::optional<int> before = std::exchange(state_, checkBigCityState());
    if (state_ != 3 || !before || *before >= 3) return;
    Send(MSG_TAG::War_Guide_DispatchNpcArmy);
    Plots().ForceOpenPlot(lessons_->Int("plot2"));
}

// ---- stories and overlays

void GuideWarMgr::guidePlot() {
    if (!isGuide || std::exchange(plotShown_, true)) return;
    if (const ViewPtr plot = Plots().ForceOpenPlot(lessons_->Int("plot")))
        plot->OnCleanup([this] { openGuide2(); });
}

void GuideWarMgr::openGuide1(engine::Node* target) {
    if (target) target1_ = std::static_pointer_cast<engine::Node>(target->shared_from_this());
    CallLater([this] { ShowOverlay("guide1", target1_, shown1_, false); }, soon);
}

void GuideWarMgr::openGuide2(engine::Node* target) {
    if (target) target2_ = std::static_pointer_cast<engine::Node>(target->shared_from_this());
    if (plotShown_) CallLater([this] { ShowOverlay("guide2", target2_, shown2_, true); }, soon);
}

void GuideWarMgr::ShowOverlay(const char* step, std::weak_ptr<engine::Node>& target, bool& shown,
                              bool isSecond) {
    const auto node = target.lock();
    if (!isGuide || shown || !node || FindSceneView("plot.uiplot")) return;
    shown = true;
    const ViewPtr overlay = AppStatic->createView("guide.uiguidetask", lessons_->Sub(step), node);
    if (!overlay) return;
    node->OnCleanup([weak = std::weak_ptr<ViewBase>(overlay)] {
        if (const auto shownOverlay = weak.lock()) shownOverlay->RemoveFromParent();
    });
    if (!isSecond) return;
    MsgDelegate.SendSimpleMsg(MSG_TAG::War_Guide_OverCameraGuide);
    overlay->OnCleanup([this] { enteredByGuide_ = true; });
    FollowOverlay(overlay);
}

void GuideWarMgr::FollowOverlay(const engine::NodePtr& overlay) {
    SetFrequenceCall(*overlay, soon, [this, node = overlay.get()] {
        if (finished2_) node->RemoveFromParent();
    });
}

// ---- the countries' introduction

void GuideWarMgr::watchPlay() {
    if (Of("warGuide") == 2) return watchOver();
    if (Of("warGuide") != 1) return;
    Send(MSG_TAG::War_Guide_StartWatch);
    CloseAllSecondaryViews();
    const script::Table season = War().GetWarCampaignTmpl();
    if (season && season.Has("countryAmt")) PopUp("war.uiwarplay", {season.Int("countryAmt")});
}

void GuideWarMgr::watchOver() {
    if (Of("warGuide") != 2) return;
    Send(MSG_TAG::War_Guide_OverWatch);
    Tasks().DoTaskTmplGoTo(ReadNeededConfig("war/warplay").Sub("afterPlay"));
}

script::Value GuideWarMgr::ScriptGet(std::string_view name) {
    return name == "isGuide" ? script::Value(isGuide) : script::Value();
}

const script::Methods* GuideWarMgr::ScriptMethods() const {
    static const script::Methods methods{
        {"getGuideCity", script::Method<&GuideWarMgr::getGuideCity>},
        {"getOriginalCity", script::Method<&GuideWarMgr::getOriginalCity>},
        {"isGuideCity", script::Method<&GuideWarMgr::isGuideCity>},
        {"checkCityOwnCountry", script::Method<&GuideWarMgr::checkCityOwnCountry>},
        {"checkBigCityState", script::Method<&GuideWarMgr::checkBigCityState>},
        {"getBigGuideCityId", script::Method<&GuideWarMgr::getBigGuideCityId>},
        {"enterGuideWar", script::Method<&GuideWarMgr::enterGuideWar>},
        {"watchOver", script::Method<&GuideWarMgr::watchOver>},
        {"watchPlay", script::Method<&GuideWarMgr::watchPlay>}};
    return &methods;
}
