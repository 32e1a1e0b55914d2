// Hints with a title, a line and one thing to do.
#pragma once
#include "app/controls/hintbase.h"
#include "engine/button.h"

class SimpleHint : public HintBase {
  protected:
    // The building's texts; true when the player may act here, false when all he can do is to go there.
    bool Show(CallArgs args, const char* action);
    void TellAgain() const;  // the story of a place that the player holds
    script::Table building;
    int64_t id = 0;
    Member<engine::Button> btnOccupy{*this, "btnOccupy"};

  private:
    Member<engine::Text> labelTitle{*this, "labelTitle"}, labelInfo{*this, "labelInfo"};
    Member<engine::Button> btnGo{*this, "btnGo"};
    Maybe<engine::Node> nodeAction{*this, "nodeAction"};  // around the buttons
};
