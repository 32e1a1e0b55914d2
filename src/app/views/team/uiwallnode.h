// One place on the wall: the team that defends there, or a button to choose one.
#pragma once
#include "app/views/team/defenderrow.h"
#include "app/views/team/teampower.h"
#include "engine/button.h"

class UIWallNode final : public ViewBase {
  public:
    void Show(int64_t place);

  private:
    struct Option : Scope {
        Member<engine::Text> btnTitle{*this, "btnTitle"};
    };
    void onCreate(CallArgs) override;
    void Choose();
    void SetDefenceTeam(int64_t teamId);

    DefenderRow row{*this};
    TeamPower power{*this};
    Member<engine::Text> labelStatus{*this, "labelStatus"};
    Members<Option> btnOpt{*this, "btnOpt"};
    // Only exists in layouts that reuse the team page's row. It is always hidden on the wall.
    Maybe<engine::Node> btSpeedUp{*this, "btSpeedUp"};
    int64_t place_ = 0;
};
