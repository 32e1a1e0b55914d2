// A recruited hero, or the souls of one, on a card. A hero with whom nobody else came stands on his feet ("tavern.uitavernresultalone").
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/droptypes.h"

class UITavernResultNode final : public ViewBase {
  public:
    void Update(const Drop& result, int64_t heroLevel);
    // With an effect of the skeleton, or at once when it has no name. `shown` runs once.
    void Show(const std::string& effect, const std::string& skeleton, std::function<void()> shown);

  private:
    Member<engine::Node> imageHead{*this, "imageHead"}, nodeIcon{*this, "nodeIcon"},
        nodeskeleton{*this, "nodeskeleton"};
    Maybe<engine::Node> nodeFigure{*this, "nodeFigure"};
    Member<engine::Text> labelName{*this, "labelName"}, labelLv{*this, "labelLv"};
    script::Table figure;  // the hero who will stand there
};
