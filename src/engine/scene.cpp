#include "engine/scene.h"

#include "engine/engine.h"

namespace engine {

Scene::Scene(std::string name) {
    SetAnchor({0, 0});
    SetSize(TheEngine().VisibleSize());
    SetName(std::move(name));
}

std::shared_ptr<TransitionScene> TransitionScene::Start(const NodePtr& view, bool pushed) {
    auto scene = New<TransitionScene>();
    scene->SetName("transition");
    scene->pushed_ = pushed;
    scene->AddChild(view, 1);
    Engine& engine = TheEngine();
    if (!engine.scenes_.empty()) {
        scene->out_ = engine.scenes_.back();
        if (!pushed) engine.scenes_.pop_back();
    }
    engine.scenes_.push_back(scene);
    scene->Enter();
    return scene;
}

void TransitionScene::ExitOutScene() {
    if (out_ && out_->running_) out_->Exit();
}

void TransitionScene::SetInScene(const NodePtr& scene) {
    ExitOutScene();
    in_ = scene;
    in_->Enter();
}

void TransitionScene::Finish() {
    if (!in_) return Return();
    auto self = Self();
    auto& scenes = TheEngine().scenes_;
    auto place = std::find(scenes.begin(), scenes.end(), self);
    if (place == scenes.end()) return;  // something else has ended the transition
    ExitOutScene();
    *place = std::exchange(in_, nullptr);
    TheEngine().KeepAliveForFrame(self);
    Exit();
    Cleanup();
    if (!scenes.empty() && !scenes.back()->running_) scenes.back()->Enter();
}

void TransitionScene::Return() {
    auto& scenes = TheEngine().scenes_;
    auto place = std::find(scenes.begin(), scenes.end(), Self());
    if (place == scenes.end()) return;
    TheEngine().KeepAliveForFrame(Self());
    End(in_);
    if (out_ && !pushed_)
        *place = out_;
    else
        scenes.erase(place);
    out_ = nullptr;
    Exit();
    Cleanup();
    if (!scenes.empty() && !scenes.back()->running_) scenes.back()->Enter();
}

void TransitionScene::End(NodePtr& scene) {
    const NodePtr ended = std::exchange(scene, nullptr);
    if (!ended) return;
    TheEngine().KeepAliveForFrame(ended);
    ended->Exit();
    ended->Cleanup();
}

void TransitionScene::CleanedUp() {
    if (!pushed_) End(out_);
    out_ = nullptr;
    End(in_);
}

void TransitionScene::Visit(Renderer& renderer) {
    if (in_)
        in_->Visit(renderer);
    else if (out_)
        out_->Visit(renderer);
    Scene::Visit(renderer);
}

}  // namespace engine
