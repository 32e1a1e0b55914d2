// A place for research: a skill on its way, or room for a new one.
#pragma once
#include "engine/text.h"
#include "engine/widget.h"
#include "packages/mvc/viewbase.h"

namespace engine {
class Image;
class RadialProgress;
}  // namespace engine

class UIDevNode final : public ViewBase {
  public:
    void Update(const script::Value& research);  // nil: an empty place
    void Invite(bool on);                        // the next one that should be used
    Member<engine::Widget> button{*this, "button"};

  private:
    void onCreate(CallArgs) override;

    Member<engine::Image> spriteProgress{*this, "spriteProgress"};
    Maybe<engine::Image> imgAdd{*this, "imgAdd"};
    Member<engine::Node> spriteQuality{*this, "spriteQuality"}, nodeIcon{*this, "nodeIcon"},
        schoolNode{*this, "schoolNode"};
    Member<engine::Text> labelProgress{*this, "labelProgress"};
    std::shared_ptr<engine::RadialProgress> progress_;
};

std::shared_ptr<UIDevNode> AddDevNode(engine::Node& parent);
