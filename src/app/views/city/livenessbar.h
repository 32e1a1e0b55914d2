// Shows the player's liveness above the war map. A tap opens the chests that the player gets for it.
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
