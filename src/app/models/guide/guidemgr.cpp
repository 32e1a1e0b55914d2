#include "app/models/guide/guidemgr.h"

#include "app/controls/eventhandler.h"
#include "app/controls/hintbase.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/reports.h"
#include "app/controls/tab.h"
#include "app/controls/viewstack.h"
#include "app/models/guide/guideview.h"
#include "app/models/raidloot.h"
#include "app/models/screens.h"
#include "base/clock.h"
#include "base/log.h"
#include "engine/engine.h"
#include "native/tags/session.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"
#include "rules/tasks/taskmgr.h"
#include "script/script.h"

using engine::TheEngine;

namespace {

const ManagerClass<GuideMgr> guideMgr{"guide.guidemgr"};

constexpr double recheckSeconds = 3, taskDelay = 1;

}  // namespace

void InstallGuides() {
    Hooks().pauseGuide = [](const std::string& key, bool pause) { Guides().PauseTrigger(pause, key); };
}

void GuideMgr::init() {
    _onFuncOpenChange();
    ListenPlayerDataChange({"openfunc"}, [this] {
        if (!openFuncId_) _onFuncOpenChange();
        Trigger();
    });
    ListenPlayerDataChange({"playerReset"}, [this] {
        openFuncId_.reset();
        _onFuncOpenChange();
        clientGuide_ = nullptr;
        taskTmpl_ = 0;
    });

    auto trigger = [this] { Trigger(); };
    OnSecondaryView([this](ViewBase&) { Trigger(); });
    ViewStack.changeListener.push_back(trigger);
    Tab::OnChange(trigger);
    HintBase::OnChange(trigger);
    EventHandler.RegisterListener("scenestack_EnterScene", [this] {
        brought_.clear();  // its camera stands elsewhere
        Trigger();
    });

    engine::MultiTouchListener touches;
    touches.began = [this](const engine::Touch&) { lastTouch_ = base::TheClock().Monotonic(); };
    touches_ = TheEngine().touches.ListenFixed(-1000, std::move(touches));

    ListenPlayerDataChange({"task"}, [this] { OnTaskChange(); });
    ListenPlayerDataChange({"plot"}, [this] { Trigger(); });
    ListenPlayerDataChange({"player", "item", "homebuilding", "soldier", "hero", "team", "task"},
                           [this] { led_ = deadEnd_ = nullptr; });
    TheEngine().scheduler.Every(recheckSeconds, [this](double) {
        if (!guideView() && haveRealGuide_) Recheck();
    });
    MsgDelegate.AddMsgHandle(MSG_TAG::Base_PushFloatMsg,
                             [this](const TqrNetMsg& message) { OnFloatMsg(message); });
}

void GuideMgr::OnTaskChange() {
    if (taskTmpl_) {
        RecordPtr task = OneRecord("task", {{"tmplId", taskTmpl_}});
        script::Table tmpl = Tasks().GetTaskTmpl(taskTmpl_);
        if (!task || (tmpl && task->Int("value") >= tmpl.Int("value"))) {
            if (tmpl && !tmpl["delayTask"].IsNil()) delayTask_ = true;
            taskTmpl_ = 0;
        }
    }
    havePlayerTarget_ = nullptr;
    Trigger();
}

void GuideMgr::OnFloatMsg(const TqrNetMsg& message) {
    constexpr int64_t raidWon = 3;
    const int64_t id = message.ReadLLong();
    script::Table tmpl = Config("floatmsg", id);
    if (!tmpl) return;
    std::vector<script::Value> texts(static_cast<size_t>(std::clamp<int64_t>(message.ReadLLong(), 0, 9)));
    for (script::Value& text : texts) text = message.ReadString();
    TellPlayer(localization.Describe(tmpl.Text("desc"), texts).Text(), true);
    if (id == raidWon) ShowRaidLoot();
}

// ---- asking for an evaluation

void GuideMgr::Trigger() {
    taskGuideLooks_ = mostLooks;
    Recheck();
}

void GuideMgr::Recheck() {
    if (!isPause()) _triggerNextFrame();
}

void GuideMgr::_triggerNextFrame() {
    if (triggerNext_ || script::GetGlobal("IS_EDITOR").Truth()) return;
    triggerNext_ = true;
    TheEngine().scheduler.Once(0, [this] { Evaluate(); });
}

void GuideMgr::PauseTrigger(bool pause, const std::string& name, engine::Node* node) {
    std::string key = name.empty() && node ? node->Name() : name;
    if (pause) {
        isPauseMap_.insert(key);
        if (dynamic_cast<GuideOverlay*>(guideView().get())) _triggerNextFrame();  // the hand goes
        if (!node) return;
        struct Keys {
            std::set<std::string> held;
        };
        if (node->Attach<Keys>().held.insert(key).second)
            node->OnCleanup([this, node, key] {
                node->Attach<Keys>().held.erase(key);
                PauseTrigger(false, key);
            });
    } else if (isPauseMap_.erase(key) && !isPause()) {
        Trigger();
    }
}

void GuideMgr::OnGuideViewClose(const engine::Node& view) {
    if (guideView().get() != &view) return;
    guideView_.reset();
    _triggerNextFrame();
}

void GuideMgr::OnPlotViewClose(const engine::Node& view) {
    engine::NodePtr current = guideView();
    if (current && current.get() != &view) return;
    guideView_.reset();
    _triggerNextFrame();
}

// ---- the evaluation

void GuideMgr::Evaluate() {
    triggerNext_ = false;  // what is asked for from here on comes with the next frame
    const engine::NodePtr shown = guideView();
    if (const auto* hand = dynamic_cast<GuideOverlay*>(shown.get()); hand && hand->IsPressed())
        return _triggerNextFrame();
    TakeAwayShown();
    struct DropPrevious {  // unless it was put back, also after an error
        std::shared_ptr<engine::Node>& overlay;
        ~DropPrevious() {
            if (auto gone = std::exchange(overlay, nullptr)) gone->Cleanup();
        }
    } dropPrevious{previous_};
    SyncPlayerTarget();
    if (isPause() || guideView()) return;

    havePlayerTarget_ = nullptr;
    script::Value result = AskSources();
    TheEngine().scheduler.Cancel(std::exchange(taskScheduleId_, 0));
    if (!result.IsNil()) return Hold(result);
    if (!delayTask_) return _triggerRealGuide();
    taskScheduleId_ = TheEngine().scheduler.Once(taskDelay, [this] {
        delayTask_ = false;
        _triggerRealGuide();
    });
}

void GuideMgr::TakeAwayShown() {
    engine::NodePtr shown = guideView();
    if (!shown) return;
    auto* view = dynamic_cast<GuideView*>(shown.get());
    if (view && !view->ForceClose()) return;
    guideView_.reset();
    if (dynamic_cast<GuideOverlay*>(shown.get())) {
        shown->RemoveFromParent(false);
        previous_ = shown;
    } else {
        shown->RemoveFromParent();
    }
}

// The marker on the world map follows what the last evaluation chose.
void GuideMgr::SyncPlayerTarget() {
    const ViewPtr view = FindSceneView("worldmap.mapscene");
    auto* map = dynamic_cast<TargetMap*>(view.get());
    if (map && (havePlayerTarget_ || map->HasPlayerTarget())) map->SetPlayerTarget(havePlayerTarget_);
}

script::Value GuideMgr::AskSources() {
    for (Source source : {&GuideMgr::TriggerNewSoldier, &GuideMgr::TriggerOccupyBuilding,
                          &GuideMgr::TriggerPlot, &GuideMgr::TriggerFuncOpen, &GuideMgr::PopWarCountryUpgrade,
                          &GuideMgr::TriggerClientGuide, &GuideMgr::TriggerLsTempData})
        if (script::Value result = (this->*source)(); !result.IsNil()) return result;
    return {};
}

void GuideMgr::_triggerRealGuide() {
    if (guideView()) return;
    for (Source source : {&GuideMgr::TriggerGuide, &GuideMgr::PopActivityTypeView})
        if (script::Value result = (this->*source)(); !result.IsNil()) return Hold(result);
}

void GuideMgr::Hold(const script::Value& result) {
    auto view = result.As<engine::Node>();
    if (!view) return;
    guideView_ = view;
    struct Watched {};
    if (view->Attached<Watched>()) return;  // an overlay that was put back
    view->Attach<Watched>();
    view->OnCleanup([this, node = view.get()] {
        node->Detach<Watched>();
        OnGuideViewClose(*node);
    });
}
