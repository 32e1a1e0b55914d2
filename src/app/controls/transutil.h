// Runs a transition scene: a view that hides the change from one scene to the next.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "packages/mvc/viewargs.h"

namespace engine {
class TransitionScene;
}

class TransitionUtil {
  public:
    static TransitionUtil& Instance();

    // Enters a scene unless a transition runs: then the request is dropped.
    template <class... T>
    void TransitionScene(const std::string& viewName, const T&... args) {
        EnterUnlessInTransition(viewName, {ViewArg(args)...});
    }
    void EnterUnlessInTransition(const std::string& viewName, ViewArgs args);
    // True until the transition view was cleaned up.
    bool IsTransitionScene() const { return running_ != nullptr; }

    // Starts a transition; only the scene stack calls this. The transition view is created with the target's
    // name and arguments.
    void realTransitionScene(bool push, Kept<void()> complete, const std::string& transition,
                             const std::string& viewName, const ViewArgs& args);
    std::function<void()> between;  // called after the old scene has exited, before the new one is created
    std::function<void()> onFailure;  // called if the target can't be shown

    // Makes the old scene exit. The transition view calls this function and the next two, in this order.
    void exitOutScene();
    // Creates and shows the new scene. If that fails, returns false: the previous scene is shown again, and
    // the transition is over.
    bool setInScene(const std::string& viewName, const ViewArgs& args);
    void finish();  // without a new scene, the previous one is shown again

  private:
    void ReportFailure();
    std::shared_ptr<engine::TransitionScene> running_;
    bool pushed_ = false;
};

inline TransitionUtil& TransUtil = TransitionUtil::Instance();
