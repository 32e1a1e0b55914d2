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
        EnterUnlessRunning(viewName, {ViewArg(args)...});
    }
    void EnterUnlessRunning(const std::string& viewName, ViewArgs args);
    // Until the transition view has been cleaned up.
    bool IsTransitionScene() const { return running_ != nullptr; }

    // The scene stack's. The transition view is created with the target's name and arguments.
    void realTransitionScene(bool push, std::function<void()> complete, const std::string& transition,
                             const std::string& viewName, const ViewArgs& args);
    std::function<void()> between;    // the old scene has left, the new one isn't made yet
    std::function<void()> onFailure;  // the target can't be shown

    // The steps, for the transition view.
    void exitOutScene();
    // False when the new scene can't be made: the former one shows again and the transition is over.
    bool setInScene(const std::string& viewName, const ViewArgs& args);
    void finish();  // too early, the former scene shows again

  private:
    void TellFailure();
    std::shared_ptr<engine::TransitionScene> running_;
    bool pushed_ = false;
};

inline TransitionUtil& TransUtil = TransitionUtil::Instance();
