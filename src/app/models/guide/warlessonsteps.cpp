#include "app/models/guide/warlessonsteps.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guideview.h"
#include "app/models/plotmgr.h"
#include "app/models/screens.h"
#include "app/models/steplists.h"
#include "base/log.h"
#include "engine/engine.h"
#include "native/tags/war.h"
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
    {{"initPlayer", Method<&WarLessonSteps::initPlayer>},
     {"enterGuideWar", Method<&WarLessonSteps::enterGuideWar>},
     {"guideOver", Method<&WarLessonSteps::guideOver>},
     {"checkGuideOver", Method<&WarLessonSteps::checkGuideOver>},
     {"closeGuide", Method<&WarLessonSteps::closeGuide>},
     {"onCityChanged", Method<&WarLessonSteps::onCityChanged>},
     {"guidePlot", Method<&WarLessonSteps::guidePlot>},
     {"openGuide1", Method<&WarLessonSteps::openGuide1>},
     {"openGuide2", Method<&WarLessonSteps::openGuide2>},
     {"finishGuide2", Method<&WarLessonSteps::finishGuide2>},
     {"isEnterByGuide", Method<&WarLessonSteps::isEnterByGuide>},
     {"clearEnterByGuide", Method<&WarLessonSteps::clearEnterByGuide>},
     {"watchPlay", Method<&WarLessonSteps::watchPlay>},
     {"watchOver", Method<&WarLessonSteps::watchOver>}}};

void Send(int tag, const MessageDelegate::Values& values = {}) { AskServer(tag, values); }

int64_t Of(const char* field) {
    const RecordPtr player = OneRecord("player");
    return player ? player->Int(field) : 0;
}

}  // namespace

WarLessonSteps& WarLessonSteps::Instance() {
    static auto* steps = new WarLessonSteps;
    return *steps;
}

// ---- when the lessons run

void WarLessonSteps::initPlayer() {
    closeGuide();  // it may belong to another player
    plotShown_ = shown1_ = finished2_ = enteredByGuide_ = false;
    state_.reset();
    target1_.reset();
    target2_.reset();
    const RecordPtr player = OneRecord("player");
    if (!player || player->Int("warGuide") != 0) return;
    shown2_ = player->Int("warGuideCamera") > 0;
    WarLessons().isGuide = true;
    MsgDelegate.setMsgTypeMapping(MSG_TAG::War_CityBattleEnter, MSG_TAG::War_Guide_CityBattleEnter);
    MsgDelegate.setMsgTypeMapping(MSG_TAG::War_CityBattleWatchCombat,
                                  MSG_TAG::War_Guide_CityBattleWatchCombat);
    GetManager<PlayerDataMgr>().setCoverMapping("wararmy", "warguidearmy", {"teamId", "armyPlayerId"});
    onCityChanged();
    if (!std::exchange(listening_, true)) {
        ListenPlayerDataChange({"warcity", "warguidearmy"}, [this] {
            if (WarLessons().isGuide) onCityChanged();
        });
        ListenPlayerDataChange({"player"}, [this] {
            if (started_) checkGuideOver();
        });
    }
    enterGuideWar();
}

void WarLessonSteps::enterGuideWar() {
    if (!WarLessons().isGuide) return;
    const RecordPtr info = War().Info(), season = War().Season();
    const bool isOld =
        season && ServerTime() - season->Int("startTime") > LogicGlobalDef.Int("GuildWar_Timeout");
    if (isOld || (info && info->Int("warCount") > 0)) return guideOver(1);
    const int64_t country = War().CountryId();
    if (!country) return;
    if (const std::string misfit = WarLessons().Misfit(country); !misfit.empty()) {
        base::ReportBug("the war tutorial was ended: " + misfit);
        return guideOver(1);
    }
    Start();
}

void WarLessonSteps::Start() {
    if (std::exchange(started_, true)) return;
    WarLessons().MapCities(War().CountryId());
}

void WarLessonSteps::closeGuide() {
    WarLessons().isGuide = started_ = false;
    LightTasks(false);
    MsgDelegate.removeMsgTypeMapping(MSG_TAG::War_CityBattleEnter);
    MsgDelegate.removeMsgTypeMapping(MSG_TAG::War_CityBattleWatchCombat);
    GetManager<PlayerDataMgr>().removeCoverMapping("wararmy");
}

void WarLessonSteps::guideOver(int reason) {
    if (!WarLessons().isGuide) return;
    closeGuide();
    Send(MSG_TAG::War_Guide_OverWarGuide, {reason});
}

void WarLessonSteps::checkGuideOver() {
    if (!WarLessons().isGuide || Of("warGuide") == 0) return;
    closeGuide();
    const auto play = [this] {
        // If the map isn't shown, this plays when the player returns to it.
        if (IsShown("campaignmap.mapscene")) watchPlay();
    };
    // The celebration of the last city may be requested only now, and must come first.
    AskForScreen(Turn::MapNews, [play] { AskForScreen(Turn::MapNews, play); });
}

void WarLessonSteps::onCityChanged() {
    if (!FindSceneView("campaignmap.mapscene")) return;
    const std::optional<int> before = std::exchange(state_, WarLessons().checkBigCityState());
    if (state_ != 3 || !before || *before >= 3) return;
    Send(MSG_TAG::War_Guide_DispatchNpcArmy);
    AskForScreen(Turn::News, [] {
        if (WarLessons().isGuide) Plots().ForceOpenPlot(WarLessons().getGuideArmyTmpl().Int("plot2"));
    });
}

void WarLessonSteps::LightTasks(bool on) {
    const engine::NodePtr bar = SearchUINode("city.uicitymainui");
    if (auto* lights = dynamic_cast<TaskLights*>(bar.get())) lights->LightTasks("guowangrenwu", on);
}

// ---- stories and overlays

void WarLessonSteps::TellNextCity() {
    const int64_t city = WarLessons().NextEnemyCity();
    if (WarLessons().IsOpen(city))
        return FloatMsg(GetDesc("现在可以进攻{1}", GetDesc(War().GetWarMapTmpl(city).Text("name"))));
    const auto before = [](const script::Table& task) { return Tasks().GetTaskTmpl(task.Int("prevId")); };
    const script::Table opening =
        Tasks().GetTaskTmpl(LogicGlobalDef.List("War_Guide_citys").Sub(city).Sub("guideTasks").Int(1));
    script::Table last = opening ? before(opening) : nullptr;
    while (last && !OneRecord("task", {{"tmplId", last.Int("id")}}) && TaskMgr::IsReached(last))
        last = before(last);
    if (!last) return;
    const std::string desc = GetDesc(last.Text("desc"));  // the first line is a label
    FloatMsg(GetDesc("完成“{1}”之后，就能进攻下一座城市", desc.substr(desc.find('\n') + 1)));
}

void WarLessonSteps::guidePlot() {
    if (!WarLessons().isGuide || std::exchange(plotShown_, true)) return;
    AskForScreen(Turn::News, [this] {
        if (!WarLessons().isGuide) return;
        const ViewPtr plot = Plots().ForceOpenPlot(WarLessons().getGuideArmyTmpl().Int("plot"));
        if (!plot) return openGuide2();
        plot->OnCleanup([this] { openGuide2(); });
    });
}

void WarLessonSteps::openGuide1(engine::Node* target) {
    if (target) target1_ = std::static_pointer_cast<engine::Node>(target->shared_from_this());
    AskForScreen(Turn::Guide, [this] { ShowOverlay("guide1", target1_, shown1_); });
}

void WarLessonSteps::openGuide2(engine::Node* target) {
    if (target) target2_ = std::static_pointer_cast<engine::Node>(target->shared_from_this());
    if (plotShown_) AskForScreen(Turn::Guide, [this] { ShowSecond(); });
}

void WarLessonSteps::finishGuide2() {
    finished2_ = true;
    if (const engine::NodePtr overlay = overlay2_.lock()) overlay->RemoveFromParent();
}

ViewPtr WarLessonSteps::ShowOverlay(const char* step, const std::weak_ptr<engine::Node>& target,
                                    bool& shown) {
    const auto node = target.lock();
    if (!WarLessons().isGuide || shown || !node) return nullptr;
    shown = true;
    const ViewPtr overlay =
        AppStatic->createView("guide.uiguidetask", WarLessons().getGuideArmyTmpl().Sub(step), node);
    node->OnCleanup([weak = std::weak_ptr<ViewBase>(overlay)] {
        if (const auto shownOverlay = weak.lock()) shownOverlay->RemoveFromParent();
    });
    return overlay;
}

void WarLessonSteps::ShowSecond() {
    if (finished2_) return;
    const ViewPtr overlay = ShowOverlay("guide2", target2_, shown2_);
    if (!overlay) return;
    overlay2_ = overlay;
    MsgDelegate.SendSimpleMsg(MSG_TAG::War_Guide_OverCameraGuide);
    overlay->OnCleanup([this] { enteredByGuide_ = true; });
}

// ---- the countries' introduction

void WarLessonSteps::watchPlay() {
    if (Of("warGuide") == 2) return watchOver();
    if (Of("warGuide") != 1) return;
    Send(MSG_TAG::War_Guide_StartWatch);
    CloseAllSecondaryViews();
    const script::Table season = War().GetWarCampaignTmpl();
    if (season && season.Has("countryAmt")) PopUp("war.uiwarplay", {season.Int("countryAmt")});
}

void WarLessonSteps::watchOver() {
    if (Of("warGuide") != 2) return;
    Send(MSG_TAG::War_Guide_OverWatch);
    Steps().DoTaskTmplGoTo(Config("war/warplay").Sub("afterPlay"));
}
