#include "app/models/guide/wartutorialsteps.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guideview.h"
#include "app/models/plotmgr.h"
#include "app/models/screens.h"
#include "app/models/steplists.h"
#include "base/log.h"
#include "config/season.h"
#include "config/tasks.h"
#include "config/warmap.h"
#include "engine/engine.h"
#include "message/season.h"
#include "native/tags/war.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

namespace {

using script::Method;
const ManagerPart<GuideWarMgr> guideWarMgrPart{
    nullptr,
    {{"initPlayer", Method<&WarTutorialSteps::initPlayer>},
     {"enterGuideWar", Method<&WarTutorialSteps::enterGuideWar>},
     {"guideOver", Method<&WarTutorialSteps::guideOver>},
     {"checkGuideOver", Method<&WarTutorialSteps::checkGuideOver>},
     {"closeGuide", Method<&WarTutorialSteps::closeGuide>},
     {"onCityChanged", Method<&WarTutorialSteps::onCityChanged>},
     {"guidePlot", Method<&WarTutorialSteps::guidePlot>},
     {"openGuide1", Method<&WarTutorialSteps::openGuide1>},
     {"openGuide2", Method<&WarTutorialSteps::openGuide2>},
     {"finishGuide2", Method<&WarTutorialSteps::finishGuide2>},
     {"isEnterByGuide", Method<&WarTutorialSteps::isEnterByGuide>},
     {"clearEnterByGuide", Method<&WarTutorialSteps::clearEnterByGuide>},
     {"watchPlay", Method<&WarTutorialSteps::watchPlay>},
     {"watchOver", Method<&WarTutorialSteps::watchOver>}}};

// Requests that are sent with another tag during the tutorial.
constexpr std::pair<int, int> mappedTags[] = {
    {MSG_TAG::War_CityBattleEnter, MSG_TAG::War_Guide_CityBattleEnter},
    {MSG_TAG::War_CityBattleWatchCombat, MSG_TAG::War_Guide_CityBattleWatchCombat},
    {MSG_TAG::War_MoveArmy, MSG_TAG::War_Guide_MoveArmy},
    {MSG_TAG::War_TransArmy, MSG_TAG::War_Guide_TransArmy}};

int64_t PlayerValue(const char* field) {
    const auto player = OneRecord<record::player>();
    return player ? player->Int(field) : 0;
}

}  // namespace

WarTutorialSteps& WarTutorialSteps::Instance() {
    static auto* steps = new WarTutorialSteps;
    return *steps;
}

// ---- when the tutorial runs

void WarTutorialSteps::initPlayer() {
    closeGuide();  // an open guide may belong to the previous player
    plotShown_ = shown1_ = finished2_ = enteredByGuide_ = false;
    state_.reset();
    target1_.reset();
    target2_.reset();
    const auto player = OneRecord<record::player>();
    if (!player || player->warGuide() != TutorialState::Running) return;
    shown2_ = player->warGuideCamera() > 0;
    WarTutorial().isGuide = true;
    for (auto [tag, inTutorial] : mappedTags) MsgDelegate.setMsgTypeMapping(tag, inTutorial);
    GetManager<PlayerDataMgr>().setCoverMapping("wararmy", "warguidearmy", {"teamId", "armyPlayerId"});
    onCityChanged();
    if (!std::exchange(listening_, true)) {
        ListenPlayerDataChange({"warcity", "warguidearmy"}, [this] {
            if (WarTutorial().isGuide) onCityChanged();
        });
        ListenPlayerDataChange({"player"}, [this] {
            if (started_) checkGuideOver();
        });
    }
    enterGuideWar();
}

void WarTutorialSteps::enterGuideWar() {
    if (!WarTutorial().isGuide) return;
    const auto info = War().Profile();
    const auto season = War().Season();
    const bool isOld = season && ServerTime() - season->startTime() > LogicGlobalDef.Int("GuildWar_Timeout");
    if (isOld || (info && info->warCount() > 0)) return guideOver(1);
    const int64_t country = War().CountryId();
    if (!country) return;
    if (const std::string misfit = WarTutorial().DescribeMissingData(country); !misfit.empty()) {
        base::ReportBug("the war tutorial was ended: " + misfit);
        return guideOver(1);
    }
    Start();
}

void WarTutorialSteps::Start() {
    if (std::exchange(started_, true)) return;
    WarTutorial().AssignTutorialCities(War().CountryId());
}

void WarTutorialSteps::closeGuide() {
    WarTutorial().isGuide = started_ = false;
    HighlightTaskBar(false);
    for (auto [tag, inTutorial] : mappedTags) MsgDelegate.removeMsgTypeMapping(tag);
    GetManager<PlayerDataMgr>().removeCoverMapping("wararmy");
}

void WarTutorialSteps::guideOver(int reason) {
    if (!WarTutorial().isGuide) return;
    closeGuide();
    AskServer(request::War_Guide_OverWarGuide{.reason = reason});
}

void WarTutorialSteps::checkGuideOver() {
    if (!WarTutorial().isGuide || PlayerValue("warGuide") == TutorialState::Running) return;
    closeGuide();
    const auto play = [this] {
        // If the map isn't shown, the countries' introduction plays when the player returns to the map.
        if (IsShown("campaignmap.mapscene")) watchPlay();
    };
    // Asks for the screen twice. The celebration of the last city might only be requested now, and must come
    // first.
    ShowWhenScreenIsFree(ScreenPriority::MapNews,
                         [play] { ShowWhenScreenIsFree(ScreenPriority::MapNews, play); });
}

void WarTutorialSteps::onCityChanged() {
    if (!FindSceneView("campaignmap.mapscene")) return;
    const std::optional<int> before = std::exchange(state_, WarTutorial().checkBigCityState());
    if (state_ != GuideWarMgr::BigCityAttacked || !before || *before >= GuideWarMgr::BigCityAttacked) return;
    AskServer(request::War_Guide_DispatchNpcArmy());
    ShowWhenScreenIsFree(ScreenPriority::News, [] {
        if (WarTutorial().isGuide) Plots().ForceOpenPlot(WarTutorial().getGuideArmyTmpl().plot2());
    });
}

void WarTutorialSteps::HighlightTaskBar(bool on) {
    const engine::NodePtr bar = SearchUINode("city.uicitymainui");
    if (auto* lights = dynamic_cast<TaskLights*>(bar.get())) lights->HighlightTaskBar("guowangrenwu", on);
}

// ---- stories and overlays

std::string WarTutorialSteps::DescribeNextCityToAttack() const {
    const int64_t city = WarTutorial().NextEnemyCity();
    if (WarTutorial().IsOpen(city))
        return GetDesc("现在可以进攻{1}", GetDesc(War().GetWarMapTmpl(city).name()));
    const auto before = [](const config::task& task) { return Tasks().GetTaskTmpl(task.prevId()); };
    const config::task opening =
        Tasks().GetTaskTmpl(LogicGlobalDef.List("War_Guide_citys").Sub(city).Sub("guideTasks").Int(1));
    config::task last = opening ? before(opening) : nullptr;
    while (last && !OneRecord<record::task>({.tmplId = last.id()}) && TaskMgr::IsReached(last))
        last = before(last);
    if (!last) return {};
    const std::string desc = GetDesc(last.desc());  // the first line is a label
    return GetDesc("完成“{1}”之后，就能进攻下一座城市", desc.substr(desc.find('\n') + 1));
}

void WarTutorialSteps::guidePlot() {
    if (!WarTutorial().isGuide || std::exchange(plotShown_, true)) return;
    ShowWhenScreenIsFree(ScreenPriority::News, [this] {
        if (!WarTutorial().isGuide) return;
        const ViewPtr plot = Plots().ForceOpenPlot(WarTutorial().getGuideArmyTmpl().plot());
        if (!plot) return openGuide2();
        plot->OnCleanup([this] { openGuide2(); });
    });
}

void WarTutorialSteps::openGuide1(engine::Node* target) {
    if (target) target1_ = std::static_pointer_cast<engine::Node>(target->shared_from_this());
    ShowWhenScreenIsFree(ScreenPriority::Guide, [this] { ShowOverlay("guide1", target1_, shown1_); });
}

void WarTutorialSteps::openGuide2(engine::Node* target) {
    if (target) target2_ = std::static_pointer_cast<engine::Node>(target->shared_from_this());
    if (plotShown_) ShowWhenScreenIsFree(ScreenPriority::Guide, [this] { ShowSecondOverlay(); });
}

void WarTutorialSteps::finishGuide2() {
    finished2_ = true;
    if (const engine::NodePtr overlay = overlay2_.lock()) overlay->RemoveFromParent();
}

ViewPtr WarTutorialSteps::ShowOverlay(const char* step, const std::weak_ptr<engine::Node>& target,
                                      bool& shown) {
    const auto node = target.lock();
    if (!WarTutorial().isGuide || shown || !node) return nullptr;
    shown = true;
    const ViewPtr overlay =
        AppStatic->createView("guide.uiguidetask", WarTutorial().getGuideArmyTmpl().Sub(step), node);
    node->OnCleanup([weak = std::weak_ptr<ViewBase>(overlay)] {
        if (const auto shownOverlay = weak.lock()) shownOverlay->RemoveFromParent();
    });
    return overlay;
}

void WarTutorialSteps::ShowSecondOverlay() {
    if (finished2_) return;
    const ViewPtr overlay = ShowOverlay("guide2", target2_, shown2_);
    if (!overlay) return;
    overlay2_ = overlay;
    TellServer(request::War_Guide_OverCameraGuide());
    overlay->OnCleanup([this] { enteredByGuide_ = true; });
}

// ---- the countries' introduction

void WarTutorialSteps::watchPlay() {
    if (PlayerValue("warGuide") == TutorialState::IntroductionSeen) return watchOver();
    if (PlayerValue("warGuide") != TutorialState::IntroductionDue) return;
    AskServer(request::War_Guide_StartWatch());
    CloseAllSecondaryViews();
    const config::season season = War().GetWarCampaignTmpl();
    if (season && season.Has("countryAmt")) PopUp("war.uiwarplay", {season.countryAmt()});
}

void WarTutorialSteps::watchOver() {
    if (PlayerValue("warGuide") != TutorialState::IntroductionSeen) return;
    AskServer(request::War_Guide_OverWatch());
    Steps().DoTaskTmplGoTo(SingleConfig<config::warintroduction>().afterPlay());
}
