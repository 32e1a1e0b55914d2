// Hints with a title, a text and one action.
#pragma once
#include "app/controls/hintbase.h"
#include "config/lands.h"
#include "engine/button.h"

class SimpleHint : public HintBase {
  protected:
    // Shows the building's texts. Returns whether the hint has an action of its own. `args` can replace it
    // (ReplaceActions).
    bool Show(CallArgs args, const char* action);
    void RepeatStory() const;  // repeats the story of a place that the player holds
    config::landplace building;
    int64_t id = 0;
    Member<engine::Button> btnOccupy{*this, "btnOccupy"};

  private:
    Member<engine::Text> labelTitle{*this, "labelTitle"}, labelInfo{*this, "labelInfo"};
    Member<engine::Button> btnGo{*this, "btnGo"};
    Maybe<engine::Node> nodeAction{*this, "nodeAction"};  // contains the buttons
};
