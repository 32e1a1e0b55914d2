// A team in the dispatch panel, with its travel time or the reason why it can't go.
#pragma once
#include "app/views/war/teamrow.h"
#include "record/names/army.h"
#include "rules/war/marchplan.h"

struct DispatchTeam {
    PtrTo<record::team> data;
    std::optional<bool> sel;  // chosen; empty until the row has set a default
    bool isGray = false;      // can't be sent there
};

class UIWarDispatchTeamNode final : public TeamRow {
  public:
    void onUpdate(DispatchTeam& team, int64_t city, int64_t country);
    void CheckSoldierAnimation() { soldiers.CheckSoldierAnimation(); }
    engine::NodePtr TouchArea() const { return lyBg->Self(); }

  private:
    void onCreate(CallArgs args) override;
    void onTouch();
    void ShowTravelTime(const MarchPlan& plan);

    DispatchTeam* teamInfo = nullptr;
    int64_t cityId = 0, countryId = 0;
    std::string refusal_;
    script::Function updateFunc;
};
