// Runs lists of steps: enter a scene, open a view, call a function by name. A list that changes the root
// scene is run again when the new scene is shown; views that are already open are then skipped.
#include "app/controls/app.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/warreturn.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/screens.h"
#include "app/models/steplists.h"
#include "base/log.h"
#include "config/tasks.h"
#include "engine/engine.h"
#include "rules/tables/arguments.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"
#include "rules/tasks/taskmgr.h"
#include "base/mismatch.h"

using engine::TheEngine;

namespace {

enum ClientOptType : int { Scene = 1, View, ViewCall, Float, ManagerCall, FloatUnlessOpen };

constexpr const char* rootScenes[] = {"campaignmap.mapscene", "city.uicity", "worldmap.mapscene"};

bool IsRootScene(const std::string& view) {
    return std::find(std::begin(rootScenes), std::end(rootScenes), view) != std::end(rootScenes);
}

ViewPtr ShownRootScene() {
    for (const char* name : rootScenes)
        if (ViewPtr view = FindSceneView(name)) return view;
    return nullptr;
}

// Lists may lead to screens that this client doesn't have yet, which isn't an error.
bool TellIfViewMissing(const std::string& view) {
    if (ViewClass::Find(view)) return false;
    printInfo("a list of steps leads to the unknown view %s", view);
    TellPlayer("功能暂未开启", false);
    return true;
}

// A check that fails with an error counts as false.
bool CheckPasses(const script::Function& function) try {
    return function() != script::Value(false);
} catch (const script::Error& error) {
    printMismatch("%s", error.what());
    return false;
}

// One run of a list, with the views that it has opened.
struct Run {
    std::map<std::string, ViewPtr> opened;

    void Open(const config::liststep& step, bool asScene) {
        std::vector<script::Value> arguments = ListArguments(step.param(), 2);
        std::string name = step.param().Text(1);
        ViewPtr view =
            asScene ? scenestack.EnterScene(name, arguments) : AppStatic->MakeNamedView(name, arguments);
        if (view) opened[view->getName()] = view;
    }

    engine::NodePtr FindView(const std::string& name) {
        if (ViewPtr view = FindSceneView(name)) return view;
        if (auto found = opened.find(name); found != opened.end()) return found->second;
        return SearchUINode(name);
    }

    void CallView(const config::liststep& step) {
        engine::NodePtr view = FindView(step.viewName());
        std::string function = step.funcName();
        if (view && view->HasScriptFunction(function))
            CallMethod(*view, function, ListArguments(step.param()));
    }

    void CallManager(const config::liststep& step) {
        std::string name = step.mgrName(), function = step.funcName();
        ManagerBase& manager = AppStatic->getManager(name);
        if (manager.HasScriptFunction(function))
            CallMethod(manager, function, ListArguments(step.param()));
        else
            base::ReportBug(base::Format("can't find mgr %s function %s at task goto", name,
                                         function));  // the list may come from a newer server
    }
};

// Shows a floating text. `param` contains the text, then a boolean as for TellPlayer or a colour. Without
// either, the layout's colour is used.
void FloatText(const script::Table& param) {
    const script::Value colour = param[2];
    if (colour.type() == script::Type::Boolean) return TellPlayer(GetDesc(param.Text(1)), colour.IsTrue());
    CallMethod(*ScriptModule::Find("common.BaseUtil").AsObject(), "FloatMsg", ListArguments(param));
}

void TellUnlessOpen(const config::liststep& step) {
    const script::Table param = step.param();
    if (!param || FindSceneView(step.viewName())) return;
    std::vector<script::Value> values;
    for (int i = 2; !param[i].IsNil(); ++i) values.push_back(param[i]);
    TellPlayer(localization.TranslateWithValues(param.Text(1), values), false);
}

}  // namespace

bool IsRootSceneShown() { return ShownRootScene() != nullptr; }

void StepLists::GoToTask(const config::task& task) {
    if (TaskMgr::WaitsForWar(task)) return TellPlayer(WarResumeText(), false);
    DoTaskTmplGoTo(task.goto_());
}

void StepLists::DoTaskTmplGoTo(const script::Table& list) {
    if (!list) return;
    Guides().ShowWayAgain();
    Run run;
    for (int i = 1; !list[i].IsNil(); ++i) {
        if (script::Function function = list.Func(i)) {
            if (!CheckPasses(function)) return;
            continue;
        }
        const config::liststep step = list.Sub(i);
        if (!step) continue;
        const std::string target = step.param().Text(1);
        switch (step.type()) {
            case Scene:
                if (FindSceneView(target)) break;
                if (TellIfViewMissing(target)) return;
                if (!list[i + 1].IsNil() && IsRootScene(target)) StoreForResume(list);
                run.Open(step, true);
                break;
            case View:
                if (FindSceneView(target)) break;
                if (TellIfViewMissing(target)) return;
                run.Open(step, false);
                break;
            case ViewCall: run.CallView(step); break;
            case Float: FloatText(step.param()); break;
            case ManagerCall: run.CallManager(step); break;
            case FloatUnlessOpen: TellUnlessOpen(step); break;
        }
    }
}

// ---- after a change of scene

// Keeps the list until the new scene is shown. It continues after everything that the new scene shows by
// itself.
void StepLists::StoreForResume(const script::Table& list) {
    taskGotoForResume_ = list;
    const ViewPtr left = ShownRootScene();
    ShowWhenScreenIsFree(ScreenPriority::News,
                         [this, left = left ? left->LifeToken() : std::weak_ptr<void>()] {
                             const ViewPtr scene = ShownRootScene();
                             if (scene && scene->LifeToken().lock() != left.lock()) return ResumeGoTo();
                             taskGotoForResume_ = nullptr;  // the player has stayed in the old scene
                         });
}

void StepLists::ResumeGoTo() {
    script::Table list = taskGotoForResume_;
    struct ClearWhenDone {  // clears the stored list even if it fails or enters another scene
        script::Table& slot;
        ~ClearWhenDone() { slot = nullptr; }
    } empty{taskGotoForResume_};
    DoTaskTmplGoTo(list);
}

// ---- lists by id, and functions that lists call

void StepLists::TriggerOpt(const script::Value& opt) {
    if (opt == script::Value(0)) return;
    const config::steplist tmpl =
        opt.type() == script::Type::Number ? Config<config::steplist>(opt.Int()) : opt.AsTable();
    if (!tmpl) throw base::Mismatch("can't find client opt tmpl %s", opt.Text());
    DoTaskTmplGoTo(tmpl.opt());
}

void StepLists::CloseView(const std::string& viewName) {
    if (ViewPtr view = FindSceneView(viewName)) view->RemoveFromParent();
}

void StepLists::ClearUpView() {
    if (!scenestack.upScene.empty())
        ViewStack.openBottom();
    else if (engine::Node* scene = TheEngine().RunningScene())
        scenestack.ClearScene(*scene);
}
