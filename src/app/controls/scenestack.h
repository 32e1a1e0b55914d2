// Every change of screen. The game has a root scene (map, city, login) and at most one up scene over it (a battle, a
// full-screen panel). Scenes that are registered with a transition view change through it; requests that come during a
// change wait until it has ended.
#pragma once
#include <functional>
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

    // The new view, or null when the change goes through a transition or waits. An error leaves the scene that is shown.
    // `between` runs after the old scene has left and before the new one is made, `failed` in place of an error, also behind the doors.
    ViewPtr EnterScene(const std::string& viewName, ViewArgs args = {}, std::function<void()> between = {},
                       std::function<void()> failed = {});
    // For whoever doesn't need the view: what a full-screen panel shows is read before, in the background, so that no frame waits for
    // it. That is a change under way, too.
    void EnterOnceRead(const std::string& viewName, ViewArgs args = {}, std::function<void()> between = {},
                       std::function<void()> failed = {});
    void PopToRoot();
    void ClearScene(engine::Node& scene);  // its views but the root scene's own end
    void TriggerDelayEnterScene();  // the change has ended
    bool IsChanging() const { return waiting_.has_value(); }

    // View names; empty when there is none. While no root scene is recorded, scenes are shown at once.
    std::string rootScene, upScene;

  private:
    struct Request {
        std::string viewName;
        ViewArgs args;
        std::function<void()> between, failed;
    };
    ViewPtr ShowFirst(const std::string& viewName, const ViewArgs& args);
    ViewPtr Change(const std::string& viewName, const ViewArgs& args, std::function<void()> between,
                   std::function<void()> failed);
    ViewPtr PushPlain(const std::string& viewName, const ViewArgs& args);
    ViewPtr ReplacePlain(const std::string& viewName, const ViewArgs& args);
    void EnterWaiting(std::vector<Request> requests);
    void Transit(bool push, const std::string& transition, const std::string& viewName, const ViewArgs& args);

    std::map<std::string, std::string> roots_, ups_;
    std::optional<std::vector<Request>> waiting_;
};

inline SceneStack& scenestack = SceneStack::Instance();
