#pragma once
#include "engine/node.h"

namespace engine {

// The root node of a screen: as large as the visible area, with its origin at the lower left.
class Scene : public Node {
  public:
    explicit Scene(std::string name = {});
};

// The running scene while one scene replaces another, with a view on top that hides the change. The old scene
// stays visible behind the view until the new one is set.
class TransitionScene : public Scene {
  public:
    // `pushed`: the old scene stays on the stack below the new one and returns later. Otherwise it
    // ends with the transition.
    static std::shared_ptr<TransitionScene> Start(const NodePtr& view, bool pushed);

    Node* OutgoingScene() const { return out_.get(); }
    Node* IncomingScene() const { return in_.get(); }
    void ExitOutScene();  // the old scene exits
    void SetInScene(const NodePtr& scene);  // the new scene enters and is shown from now on
    void Finish();  // the new scene replaces this one; without a new scene, the old one returns
    void Return();  // cancels the transition: the old scene is shown again
    void Visit(Renderer& renderer) override;

  protected:
    void CleanedUp() override;  // another scene has replaced this one: ends the scenes that it holds

  private:
    static void End(NodePtr& scene);
    NodePtr out_, in_;
    bool pushed_ = false;
};

}  // namespace engine
