#pragma once
#include "app/views/activity/activitypage.h"
#include "engine/text.h"

class UIActivityMainTab final : public ViewBase {
  public:
    void onUpdate(const ActivityTab& tab, bool chosen);

  private:
    Member<engine::Text> lbName{*this, "lbName"};
    Member<engine::Node> imgSel{*this, "imgSel"}, imgDot{*this, "imgDot"};
};
