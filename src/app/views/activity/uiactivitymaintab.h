#pragma once
#include "app/views/activity/activitypage.h"
#include "engine/button.h"

class UIActivityMainTab final : public ViewBase {
  public:
    void onUpdate(const ActivityTab& tab, bool chosen);

  private:
    Member<engine::Text> lbName{*this, "lbName"};
    Member<engine::Button> btTab{*this, "btTab"};
    Member<engine::Node> imgDot{*this, "imgDot"};
};
