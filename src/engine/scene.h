#pragma once
#include "engine/node.h"

namespace engine {

// The root of what is shown: as large as the visible area, its origin at the lower left.
class Scene : public Node {
  public:
    explicit Scene(std::string name = {});
};

// Stands between the scene being left and the one being entered, with a view on top that hides the change.
// It is itself the running scene. The old scene stays visible behind it until the new one is set.
class TransitionScene : public Scene {
  public:
    // Pushed: the old scene stays below and returns later. Otherwise it ends with the transition.
    static std::shared_ptr<TransitionScene> Start(const NodePtr& view, bool pushed);

    Node* OutScene() const { return out_.get(); }
    Node* InScene() const { return in_.get(); }
    void ExitOut();                       // the old scene leaves the screen's life
    void SetIn(const NodePtr& scene);     // the new scene lives and shows from now on
    void Finish();  // the new scene takes this one's place, which is cleaned up; without one the old scene returns
    void Return();  // instead of finishing: the old scene shows again
    void Visit(Renderer& renderer) override;

  protected:
    void CleanedUp() override;  // another scene has taken its place: both that it holds end too

  private:
    static void End(NodePtr& scene);
    NodePtr out_, in_;
    bool pushed_ = false;
};

}  // namespace engine
