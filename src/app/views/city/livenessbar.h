// The player's activity score over the war map; a tap leads to its chests.
#pragma once
#include "engine/loadingbar.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class LivenessBar {
  public:
    explicit LivenessBar(ViewBase& view) : view_(view) {}
    void Start();
    void Show(bool shows);

  private:
    void Refresh();

    ViewBase& view_;
    Member<engine::Widget> lyActive{view_, "lyActive"};
    Member<engine::Text> lbActive{view_, "lbActive"};
    Member<engine::LoadingBar> barActive{view_, "barActive"};
    Member<engine::Node> dotActive{view_, "dotActive"};
};
