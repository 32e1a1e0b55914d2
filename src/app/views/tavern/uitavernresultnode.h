// A card with a recruited hero or with souls of a hero. "tavern.uitavernresultalone" shows a
// single hero as a full figure.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/droptypes.h"

class UITavernResultNode final : public ViewBase {
  public:
    void Update(const Drop& result, int64_t heroLevel);
    // Reveals the card with an animation, or immediately if `effect` is empty. `shown` runs once.
    void Show(const std::string& effect, const std::string& skeleton, std::function<void()> shown);

  private:
    Member<engine::Node> imageHead{*this, "imageHead"}, nodeIcon{*this, "nodeIcon"},
        nodeskeleton{*this, "nodeskeleton"};
    Maybe<engine::Node> nodeFigure{*this, "nodeFigure"};
    Member<engine::Text> labelName{*this, "labelName"}, labelLv{*this, "labelLv"};
    script::Table figure;  // the hero that is shown as a full figure
};
