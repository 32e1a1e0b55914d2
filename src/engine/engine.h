// The engine: the loop, the scenes and the services that every layer above uses.
//
// The frame rate is fixed at 60. The main program steps in real time; a test steps by hand:
// TheEngine().Step(0.5). Stepping draws nothing; Draw and TakeScreenshot do.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/geometry.h"
#include "base/scheduler.h"
#include "engine/touch.h"

namespace engine {

using base::Scheduler;

class Node;
class Renderer;
class Window;
using NodePtr = std::shared_ptr<Node>;

constexpr double frameSeconds = 1.0 / 60;
constexpr base::Size designSize{1136, 640};

// The size in design units that a screen of this many pixels shows. The height is fixed; when the ratio of
// width to height is below 1.7, the width is fixed instead.
base::Size VisibleSizeFor(base::Size pixels);

class Engine {
  public:
    Engine();
    ~Engine();

    base::Scheduler& scheduler = base::TheScheduler();
    TouchDispatcher touches;

    // Time.
    void RunFrame(double elapsed = frameSeconds);
    // Whole frames, at least one; also advances a ManualClock that is set as base::TheClock().
    void Step(double seconds);
    uint64_t FrameCount() const { return frameCount_; }

    // Scenes. Changes happen at once. A callback may end its own scene, which lives until the end of the
    // frame. A covered scene exits without cleanup and enters again when it is uncovered.
    void RunScene(const NodePtr& scene);  // starts the first scene, or replaces the running one
    void PushScene(const NodePtr& scene);
    void PopScene();
    void PopToRootScene();
    Node* RunningScene() const;
    const std::vector<NodePtr>& Scenes() const { return scenes_; }

    // Screen.
    void SetScreenSize(base::Size pixels);
    base::Size ScreenPixels() const { return pixels_; }
    base::Size VisibleSize() const { return visible_; }
    // Works as long as the caller keeps the returned object.
    [[nodiscard]] std::shared_ptr<void> OnScreenChange(std::function<void()> handler);

    // Keeps an object until the end of the frame.
    void KeepAliveForFrame(std::shared_ptr<void> object);

    // Draws the running scene into the current target. Opens a hidden graphics context
    // if there is none (gl.h).
    void Draw();
    int DrawCalls() const { return drawCalls_; }  // number of draw calls in the last Draw
    void HandleContextLoss();  // all GPU resources are recreated when they are next drawn

    bool ending = false;  // true: the main program leaves its loop
    bool showsStatistics = false;  // frames per second and draw calls, in the lower left corner

  private:
    friend class Node;
    friend class TransitionScene;
    void UpdateNodes(double elapsed);

    std::vector<NodePtr> scenes_;
    std::vector<std::weak_ptr<Node>> workers_;  // nodes with actions or an update, in the order they got them
    std::vector<std::shared_ptr<void>> kept_;
    std::vector<std::weak_ptr<std::function<void()>>> screenHandlers_;
    base::Size pixels_ = designSize, visible_ = designSize;
    uint64_t frameCount_ = 0;
    int drawCalls_ = 0;
};

Engine& TheEngine();

}  // namespace engine
