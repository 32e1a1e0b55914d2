// Changes from one screen to another. The game has a root scene (map, city, login) and at most one up scene
// over it (a battle, a full-screen panel). Scenes that are registered with a transition view change through
// it; requests that come during a change wait until it has ended.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "packages/mvc/viewargs.h"
#include "packages/mvc/viewclass.h"

namespace engine {
class Node;
}

class SceneStack {
  public:
    static SceneStack& Instance();

    void RegisterRootScene(const std::string& viewName, const std::string& transition) {
        roots_[viewName] = transition;
    }
    void RegisterUpScene(const std::string& viewName, const std::string& transition) {
        ups_[viewName] = transition;
    }

    // Enters a scene. Returns the new view, or null if the change uses a transition or has to wait. After an
    // error, the current scene stays. `between` runs after the old scene has exited and before the new one is
    // created. `failed` is called instead of throwing an error, also during a transition.
    ViewPtr EnterScene(const std::string& viewName, ViewArgs args = {}, Kept<void()> between = {},
                       Kept<void()> failed = {});
    // Enters a scene, for callers that don't need the view. The pictures of a full-screen panel are loaded in
    // the background first, so that no frame waits for them. Meanwhile, IsChanging() is true.
    void EnterWhenLoaded(const std::string& viewName, ViewArgs args = {}, Kept<void()> between = {},
                         Kept<void()> failed = {});
    void PopToRoot();
    void ClearScene(engine::Node& scene);  // removes its views, except for the root scene's own
    void TriggerDelayEnterScene();  // call when a change has ended
    bool IsChanging() const { return waiting_.has_value(); }

    // View names; empty if there is none. As long as there is no root scene, scenes are shown without a
    // transition.
    std::string rootScene, upScene;

  private:
    struct Request {
        std::string viewName;
        ViewArgs args;
        Kept<void()> between, failed;
    };
    ViewPtr ShowFirstScene(const std::string& viewName, const ViewArgs& args);
    ViewPtr ChangeScene(const std::string& viewName, const ViewArgs& args, Kept<void()> between,
                        Kept<void()> failed);
    ViewPtr PushWithoutTransition(const std::string& viewName, const ViewArgs& args);
    ViewPtr ReplaceWithoutTransition(const std::string& viewName, const ViewArgs& args);
    void EnterWaitingScenes(std::vector<Request> requests);
    void ChangeByTransition(bool push, const std::string& transition, const std::string& viewName,
                            const ViewArgs& args);

    std::map<std::string, std::string> roots_, ups_;
    std::optional<std::vector<Request>> waiting_;
};

inline SceneStack& scenestack = SceneStack::Instance();
