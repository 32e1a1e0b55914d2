#include "app/models/guide/guidemgr.h"

#include "app/controls/eventhandler.h"
#include "app/controls/hintbase.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/controls/tab.h"
#include "app/controls/viewstack.h"
#include "app/controls/waitingutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guideview.h"
#include "app/models/leveloffers.h"
#include "app/models/mapnews.h"
#include "app/models/newsoldiers.h"
#include "app/models/plotmgr.h"
#include "config/tasks.h"
#include "engine/engine.h"
#include "native/tags/session.h"
#include "record/guide.h"
#include "rules/economy/costmgr.h"
#include "rules/records/records.h"
#include "rules/tasks/taskmgr.h"
#include "script/script.h"

using engine::TheEngine;

namespace {

const ManagerClass<GuideMgr> guideMgr{"guide.guidemgr"};

constexpr double recheckSeconds = 3, taskDelay = 1;

}  // namespace

void GuideMgr::init() {
    funcs_->Read();
    ListenPlayerDataChange({"openfunc", "playerReset"}, [this] {
        funcs_->Read();
        Trigger();
    });

    auto trigger = [this] { Trigger(); };
    OnScreenOwnerChange(trigger);
    OnSecondaryViewChange([this](ViewBase& popup) { ForgetView(popup); });
    ViewStack.changeListener.push_back(trigger);
    Tab::OnChange(trigger);
    HintBase::OnChange(trigger);
    EventHandler.RegisterListener("scenestack_EnterScene", [this] {
        sight_.Forget();  // the new scene's camera may not show the targets yet
        client_->looks = mostLooks;
        Trigger();
    });

    ListenPlayerDataChange({"task"}, [this] { OnTaskChange(); });
    ListenPlayerDataChange({"plot"}, [this] { Trigger(); });
    ListenPlayerDataChange({"player", "item", "homebuilding", "soldier", "hero", "team", "task"},
                           [this] { way_.Forget(); });
    TheEngine().scheduler.Every(recheckSeconds, [this](double) {
        if (!guideView() && (haveRealGuide_ || client_->steps)) _triggerNextFrame();
    });
}

void GuideMgr::OnTaskChange() {
    if (*taskTmpl_) {
        auto task = OneRecord<record::task>({.tmplId = *taskTmpl_});
        config::task tmpl = Tasks().GetTaskTmpl(*taskTmpl_);
        if (!task || (tmpl && task->value() >= tmpl.value())) {
            lack_->reset();
            if (tmpl && tmpl.Has("delayTask")) *delayTask_ = true;
            *taskTmpl_ = 0;
        }
    }
    havePlayerTarget_ = nullptr;
    Trigger();
}

// ---- requests for an evaluation

void GuideMgr::Trigger() {
    if (!pauses_.empty()) return;
    taskGuideLooks_ = mostLooks;
    _triggerNextFrame();
}

void GuideMgr::_triggerNextFrame() {
    if (triggerNext_ || script::GetGlobal("IS_EDITOR").IsTrue()) return;
    triggerNext_ = true;
    TheEngine().scheduler.Once(0, [this] { ShowNextGuide(); });
}

void GuideMgr::PauseTrigger(bool pause, const std::optional<std::string>& key, engine::Node* node) {
    const std::string held = key ? *key : node ? node->Name() : "";
    if (pause) {
        pauses_.insert(held);
        if (node) node->OnCleanup([this, held] { PauseTrigger(false, held, nullptr); });
    } else if (pauses_.erase(held) && pauses_.empty()) {
        Trigger();
    }
}

void GuideMgr::OnGuideViewClose(const engine::Node& view) {
    if (guideView().get() != &view) return;
    guideView_.reset();
    _triggerNextFrame();
}

void GuideMgr::ForgetView(const engine::Node& view) {
    sight_.Forget(view.Name());
    Trigger();
}

void GuideMgr::OnPlotViewClose(const engine::Node& view) {
    if (guideView()) return OnGuideViewClose(view);
    _triggerNextFrame();
}

// ---- the evaluation

void GuideMgr::ShowNextGuide() {
    triggerNext_ = false;  // further requests are for the next frame
    const engine::NodePtr shown = guideView();
    if (const auto* hand = dynamic_cast<GuideOverlay*>(shown.get()); hand && hand->IsPressed())
        return _triggerNextFrame();
    RemoveShownGuide();
    // Cleans up the previous overlay at the end of this function, also after an error. An overlay that was
    // put back on the scene is kept.
    struct DropPrevious {
        std::shared_ptr<engine::Node>& overlay;
        ~DropPrevious() {
            if (auto gone = std::exchange(overlay, nullptr)) gone->Cleanup();
        }
    } dropPrevious{previous_};
    SyncPlayerTarget();
    if (IsWaiting()) return _triggerNextFrame();  // the expected reply may already complete the step
    if (guideView() || !pauses_.empty() || !IsScreenFree(ScreenPriority::Guide)) return;

    if (const engine::NodePtr top = TopView()) way_.NoteTopView(top->Name(), sight_.LastTouchTime());
    // Not during a fight: the hand must first lead the player out of it, even if they can pay by now.
    if (*lack_ && IsScreenFree(ScreenPriority::Celebration) && CostMgr::CanPay({**lack_})) lack_->reset();
    havePlayerTarget_ = nullptr;
    script::Value result =
        ShowFirstDue({{ScreenPriority::Celebration, TriggerNewSoldier},
                      {ScreenPriority::Celebration, [] { return MapNews().TriggerOccupyBuilding(); }},
                      {ScreenPriority::Guide, [] { return Plots().TriggerPlot(); }},
                      {ScreenPriority::News, [this] { return funcs_->ShowNextUnlock(); }},
                      {ScreenPriority::MapNews, [] { return Campaign().PopWarCountryUpgrade(); }},
                      {ScreenPriority::Guide, [this] { return TriggerClientGuide(); }},
                      {ScreenPriority::Guide, [this] { return TriggerLsTempData(); }}});
    TheEngine().scheduler.Cancel(std::exchange(taskScheduleId_, 0));
    if (!result.IsNil()) return KeepGuideView(result);
    if (!*delayTask_) return _triggerRealGuide();
    taskScheduleId_ = TheEngine().scheduler.Once(taskDelay, [this] {
        *delayTask_ = false;
        _triggerRealGuide();
    });
}

void GuideMgr::RemoveShownGuide() {
    engine::NodePtr shown = guideView();
    if (!shown || HoldsScreen(*shown)) return;
    guideView_.reset();
    if (dynamic_cast<GuideOverlay*>(shown.get())) {
        shown->RemoveFromParent(false);
        previous_ = shown;
    } else {
        shown->RemoveFromParent();
    }
}

// Moves the marker on the world map to the target of the last evaluation.
void GuideMgr::SyncPlayerTarget() {
    const ViewPtr view = FindSceneView("worldmap.mapscene");
    auto* map = dynamic_cast<TargetMap*>(view.get());
    if (map && (havePlayerTarget_ || map->HasPlayerTarget())) map->SetPlayerTarget(havePlayerTarget_);
}

script::Value GuideMgr::ShowFirstDue(std::initializer_list<Source> sources) {
    for (const auto& [turn, ask] : sources)
        if (IsScreenFree(turn))
            if (script::Value result = ask(); !result.IsNil()) return result;
    return {};
}

void GuideMgr::_triggerRealGuide() {
    if (guideView()) return;
    KeepGuideView(ShowFirstDue({{ScreenPriority::Guide, [this] { return TriggerGuide(); }},
                                {ScreenPriority::MapNews, PopActivityTypeView}}));
}

void GuideMgr::KeepGuideView(const script::Value& result) {
    auto view = result.As<engine::Node>();
    if (!view) return;
    guideView_ = view;
    struct Watched {};
    if (view->Attached<Watched>()) return;  // an overlay that was put back has its handler already
    view->Attach<Watched>();
    view->OnCleanup([this, node = view.get()] {
        node->Detach<Watched>();
        OnGuideViewClose(*node);
    });
}
