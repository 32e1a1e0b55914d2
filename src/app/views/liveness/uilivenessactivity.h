// An event of the war season: its time, its rewards and whether it is running.
#pragma once
#include "config/names/liveness.h"
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UILivenessActivity final : public ViewBase {
  public:
    void onUpdate(const config::eventcard& event);

  private:
    struct Reward : Scope {
        Member<engine::Node> ndItem{*this, "ndItem"};
        Member<engine::Text> lbamount{*this, "lbamount"};
    };
    void ShowInfo(const config::eventcard& event);

    Member<engine::Text> actvityName{*this, "actvityName"}, activityTime{*this, "activityTime"};
    Member<engine::Button> btnInfo{*this, "btnInfo"};
    Members<Reward> panel{*this, "panel"};
    Member<engine::Node> ndimgicon{*this, "ndimgicon"}, isOpen{*this, "isOpen"}, notOpen{*this, "notOpen"};
};
