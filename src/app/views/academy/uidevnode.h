// A research of the academy: shows the skill and its progress, or an empty place for starting a new research.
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
    void Update(const script::Value& research);  // nil shows an empty place
    void SetBlinking(bool on);  // recommends starting a research here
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

std::shared_ptr<UIDevNode> AddResearchNode(engine::Node& parent);
