#include "engine/engine.h"

#include "base/clock.h"
#include "base/framelog.h"
#include "base/log.h"
#include "engine/node.h"

namespace engine {

base::Size VisibleSizeFor(base::Size pixels) {
    if (pixels.width <= 0 || pixels.height <= 0) return designSize;
    float ratio = pixels.width / pixels.height;
    return ratio >= 1.7f ? base::Size{designSize.height * ratio, designSize.height}
                         : base::Size{designSize.width, designSize.width / ratio};
}

Engine::Engine() = default;
Engine::~Engine() = default;

Engine& TheEngine() {
    // Never destroyed: nodes held by static objects may outlast the end of main.
    static Engine* engine = new Engine;
    return *engine;
}

void Engine::KeepAliveForFrame(std::shared_ptr<void> object) { kept_.push_back(std::move(object)); }

void Engine::RunFrame(double elapsed) {
    ++frameCount_;
    base::RunPostedWork();
    scheduler.Advance(elapsed);
    UpdateNodes(elapsed);
    // Destroying an object may add others to the list.
    while (!kept_.empty()) std::exchange(kept_, {}).clear();
    base::FlushLog();
}

void Engine::Step(double seconds) {
    auto* manual = dynamic_cast<base::ManualClock*>(&base::TheClock());
    auto frames = std::max<long>(1, std::lround(seconds / frameSeconds));
    for (long i = 0; i < frames; ++i) {
        if (manual) manual->Advance(frameSeconds);
        RunFrame();
    }
}

void Engine::UpdateNodes(double elapsed) {
    size_t count = workers_.size();  // nodes that are added during this update start in the next frame
    for (size_t i = 0; i < count; ++i) {
        NodePtr node = workers_[i].lock();
        if (!node || !node->UpdateForFrame(elapsed)) workers_[i].reset();
    }
    std::erase_if(workers_, [](const std::weak_ptr<Node>& node) { return node.expired(); });
}

void Engine::RunScene(const NodePtr& scene) {
    if (scenes_.empty()) return PushScene(scene);
    NodePtr former = std::exchange(scenes_.back(), scene);
    KeepAliveForFrame(former);
    if (former->running_) former->Exit();
    former->Cleanup();
    if (!scenes_.empty() && scenes_.back() == scene && !scene->running_) scene->Enter();
}

void Engine::PushScene(const NodePtr& scene) {
    if (!scenes_.empty() && scenes_.back()->running_) scenes_.back()->Exit();
    scenes_.push_back(scene);
    scene->Enter();
}

void Engine::PopScene() {
    if (scenes_.empty()) return;
    NodePtr former = scenes_.back();
    scenes_.pop_back();
    KeepAliveForFrame(former);
    if (former->running_) former->Exit();
    former->Cleanup();
    if (!scenes_.empty() && !scenes_.back()->running_) scenes_.back()->Enter();
}

void Engine::PopToRootScene() {
    while (scenes_.size() > 2) {  // the scenes in between are never shown again
        NodePtr between = scenes_[scenes_.size() - 2];
        scenes_.erase(scenes_.end() - 2);
        KeepAliveForFrame(between);
        between->Cleanup();
    }
    if (scenes_.size() == 2) PopScene();
}

Node* Engine::RunningScene() const { return scenes_.empty() ? nullptr : scenes_.back().get(); }

void Engine::SetScreenSize(base::Size pixels) {
    pixels_ = pixels;
    visible_ = VisibleSizeFor(pixels);
    for (const NodePtr& scene : scenes_) scene->SetSize(visible_);
    std::erase_if(screenHandlers_, [](const auto& handler) { return handler.expired(); });
    for (const auto& handler : std::vector(screenHandlers_))
        if (auto kept = handler.lock()) base::RunGuarded("screen change", *kept);
}

std::shared_ptr<void> Engine::OnScreenChange(std::function<void()> handler) {
    auto kept = std::make_shared<std::function<void()>>(std::move(handler));
    screenHandlers_.push_back(kept);
    return kept;
}

}  // namespace engine
