#include "app/controls/scenestack.h"

#include "app/controls/app.h"
#include "app/controls/eventhandler.h"
#include "app/controls/rooms.h"
#include "app/controls/screenturn.h"
#include "app/controls/transutil.h"
#include "app/controls/waitingutil.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/layout.h"
#include "engine/picture.h"
#include "engine/scene.h"
#include "packages/mvc/flowhooks.h"

using engine::TheEngine;

SceneStack& SceneStack::Instance() {
    static auto* stack = new SceneStack;
    return *stack;
}

ViewPtr SceneStack::EnterScene(const std::string& viewName, ViewArgs args, Kept<void()> between,
                               Kept<void()> failed) {
    if (TheFlowHooks().sceneEntered) TheFlowHooks().sceneEntered(viewName, args);
    if (waiting_) {
        waiting_->push_back({viewName, std::move(args), std::move(between), std::move(failed)});
        return nullptr;
    }
    AppStatic->preEnterScene();
    bool isFirst = rootScene.empty();
    if (isFirst && between) between();
    ViewPtr view;
    const auto enter = [&] {
        view = isFirst ? ShowFirstScene(viewName, args)
                       : ChangeScene(viewName, args, std::move(between), failed);
    };
    if (!failed)
        enter();
    else if (!base::RunGuarded("scene", enter))
        return failed(), nullptr;
    EventHandler.Execute("scenestack_EnterScene");
    return view;
}

void SceneStack::EnterWhenLoaded(const std::string& viewName, ViewArgs args, Kept<void()> between,
                                 Kept<void()> failed) {
    // Replaces a waiting request for the same view. Some views request a panel whenever a record changes, and
    // would otherwise open it once for each record that arrives while a panel is loaded.
    if (waiting_ && !waiting_->empty() && waiting_->back().viewName == viewName && !between)
        return void(waiting_->back().args = std::move(args));
    const bool isPlain = !rootScene.empty() && !roots_.contains(viewName) && !ups_.contains(viewName);
    const auto isRead = isPlain && !waiting_ ? PreloadViewPictures(viewName) : nullptr;
    if (!isRead || isRead())
        return void(EnterScene(viewName, std::move(args), std::move(between), std::move(failed)));
    engine::ThePictures().PurgeUnused();  // now, so that it doesn't hold up the frame that opens the panel
    waiting_.emplace().push_back({viewName, std::move(args), std::move(between), std::move(failed)});
    const auto wait = engine::New<engine::Node>();
    TheEngine().RunningScene()->AddChild(wait);
    HoldScreen(*wait, ScreenPriority::Alert);
    StartWait(viewName);
    const auto timer = std::make_shared<base::Scheduler::Id>();
    *timer = TheEngine().scheduler.Every(0, [=, this](double) {
        if (!isRead()) return;
        TheEngine().scheduler.Cancel(*timer);
        StopWait(viewName);
        wait->RemoveFromParent();
        std::vector<Request> requests = *std::exchange(waiting_, std::nullopt);
        const Request panel = std::move(requests.front());
        requests.erase(requests.begin());
        // The panel isn't shown if another root scene was requested meanwhile. If that is the login, for
        // example, the records that the panel needs are gone.
        const auto isRoot = [this](const Request& request) { return roots_.contains(request.viewName); };
        if (std::ranges::none_of(requests, isRoot))
            base::RunGuarded("scene", [&] { EnterScene(viewName, panel.args, panel.between, panel.failed); });
        EnterWaitingScenes(std::move(requests));
    });
}

void SceneStack::EnterWaitingScenes(std::vector<Request> requests) {
    for (Request& request : requests)
        base::RunGuarded("scene", [&] {
            EnterWhenLoaded(request.viewName, std::move(request.args), std::move(request.between),
                            std::move(request.failed));
        });
}

ViewPtr SceneStack::ShowFirstScene(const std::string& viewName, const ViewArgs& args) {
    ViewPtr view = AppStatic->MakeView(viewName, args);
    view->showWithScene();
    if (viewName == "MainScene") return view;
    bool isRoot = roots_.contains(viewName);
    (isRoot ? rootScene : upScene) = viewName;
    if (isRoot) upScene.clear();
    return view;
}

ViewPtr SceneStack::ChangeScene(const std::string& viewName, const ViewArgs& args, Kept<void()> between,
                                Kept<void()> failed) {
    engine::ThePictures().PurgeUnused();
    printInfo("EnterScene %s textureCacheInfo : %s", viewName, engine::ThePictures().Describe());
    auto root = roots_.find(viewName);
    auto up = ups_.find(viewName);
    bool toRoot = root != roots_.end(), toUp = up != ups_.end(), covered = !upScene.empty();
    if (toRoot) PopToRoot();
    waiting_.emplace();
    std::string formerRoot = rootScene, formerUp = upScene;
    (toRoot ? rootScene : upScene) = viewName;
    const auto goBack = [=, this] {
        if (toRoot && rootScene == viewName) rootScene = formerRoot;
        if (!toRoot && upScene == viewName) upScene = formerUp;
    };
    // A transition may also fail later: then the previous scene is shown again.
    TransUtil.onFailure = [goBack, failed = std::move(failed)] {
        goBack();
        if (failed) failed();
    };
    TransUtil.between = std::move(between);
    try {
        if (toRoot) return ChangeByTransition(false, root->second, viewName, args), nullptr;
        if (toUp) return ChangeByTransition(!covered, up->second, viewName, args), nullptr;
        if (auto call = std::exchange(TransUtil.between, nullptr)) call();
        return covered ? ReplaceWithoutTransition(viewName, args) : PushWithoutTransition(viewName, args);
    } catch (...) {
        TransUtil.onFailure = nullptr;
        goBack();
        TriggerDelayEnterScene();
        throw;
    }
}

void SceneStack::ChangeByTransition(bool push, const std::string& transition, const std::string& viewName,
                                    const ViewArgs& args) {
    TransUtil.realTransitionScene(push, [this] { TriggerDelayEnterScene(); }, transition, viewName, args);
}

ViewPtr SceneStack::PushWithoutTransition(const std::string& viewName, const ViewArgs& args) {
    ViewPtr view = AppStatic->MakeView(viewName, args);
    KeepRoomLoaded(viewName);
    ClearScene(*TheEngine().RunningScene());
    auto scene = engine::New<engine::Scene>(viewName);
    scene->AddChild(view);
    TheEngine().PushScene(scene);
    TriggerDelayEnterScene();
    return view;
}

ViewPtr SceneStack::ReplaceWithoutTransition(const std::string& viewName, const ViewArgs& args) {
    ViewPtr view = AppStatic->MakeView(viewName, args);
    KeepRoomLoaded(viewName);
    view->showWithScene();
    TriggerDelayEnterScene();
    return view;
}

void SceneStack::PopToRoot() {
    if (TheFlowHooks().poppedToRoot) TheFlowHooks().poppedToRoot();
    if (upScene.empty()) return;
    TheEngine().PopToRootScene();
    upScene.clear();
}

void SceneStack::ClearScene(engine::Node& scene) {
    for (const engine::NodePtr& child : std::vector(scene.Children())) {
        auto view = std::dynamic_pointer_cast<ViewBase>(child);
        if (!view || view->getName() == rootScene) continue;
        printInfo("clear view %s", view->getName());
        view->RemoveFromParent();
    }
}

void SceneStack::TriggerDelayEnterScene() {
    if (engine::Node* shown = TheEngine().RunningScene(); shown && !upScene.empty())
        HoldScreen(*shown, ScreenPriority::MapNews);
    TheEngine().scheduler.Once(0, [this] {
        engine::ThePictures().PurgeUnused();  // the previous scene is gone
        engine::ForgetLayouts();
        if (auto requests = std::exchange(waiting_, std::nullopt)) EnterWaitingScenes(std::move(*requests));
    });
}
