#include "app/controls/transutil.h"

#include "app/controls/app.h"
#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "base/log.h"
#include "engine/scene.h"

TransitionUtil& TransitionUtil::Instance() {
    static auto* util = new TransitionUtil;
    return *util;
}

void TransitionUtil::EnterUnlessInTransition(const std::string& viewName, ViewArgs args) {
    if (IsTransitionScene()) return printInfo("current scene is over trans, skip");
    scenestack.EnterScene(viewName, std::move(args));
}

void TransitionUtil::realTransitionScene(bool push, Kept<void()> complete, const std::string& transition,
                                         const std::string& viewName, const ViewArgs& args) {
    ViewArgs all{viewName};
    all.insert(all.end(), args.begin(), args.end());
    ViewPtr view = AppStatic->MakeView(transition, all);
    pushed_ = push;
    running_ = engine::TransitionScene::Start(view, push);
    view->OnCleanup([this, complete = std::move(complete)] {
        running_ = nullptr;
        if (complete) complete();
    });
    HoldScreen(*running_, ScreenPriority::Alert);
}

void TransitionUtil::exitOutScene() {
    if (!running_) return;
    if (pushed_ && running_->OutgoingScene()) scenestack.ClearScene(*running_->OutgoingScene());
    running_->ExitOutScene();
    if (auto call = std::exchange(between, nullptr)) call();
}

bool TransitionUtil::setInScene(const std::string& viewName, const ViewArgs& args) {
    if (!running_) return false;
    auto scene = engine::New<engine::Scene>(viewName);
    bool made = base::RunGuarded("scene", [&] { scene->AddChild(AppStatic->MakeView(viewName, args)); });
    if (made) {
        running_->SetInScene(scene);
        return true;
    }
    ReportFailure();
    auto kept = running_;
    kept->Return();
    return false;
}

void TransitionUtil::finish() {
    const auto kept = running_;
    if (!kept) return;
    if (!kept->IncomingScene()) ReportFailure();
    kept->Finish();
}

void TransitionUtil::ReportFailure() {
    if (onFailure) std::exchange(onFailure, nullptr)();
}
