// The player's activity score over the war map; a tap leads to its chests.
#pragma once
#include "engine/loadingbar.h"
#include "engine/widget.h"
#include "packages/mvc/viewbase.h"

class LivenessBar {
  public:
    explicit LivenessBar(ViewBase& view) : view_(view) {}
    void Start();
    void Show(bool shows);
    void Update() { Show(lyActive->IsVisible()); }

  private:
    void Refresh();

    ViewBase& view_;
    Member<engine::Widget> lyActive{view_, "lyActive"};
    Member<engine::LoadingBar> barActive{view_, "barActive"};
    Member<engine::Node> ndActive{view_, "ndActive"}, dotActive{view_, "dotActive"};
};
