// A team in the war's tutorial. All teams can go, and arrive at once.
#pragma once
#include "app/views/war/uiwardispatchteamnode.h"

class UIWarDispatchTeamNodeGuide final : public TeamRow {
  public:
    void onUpdate(DispatchTeam& team, int64_t city);
    void onTouch();

  private:
    void onCreate(CallArgs args) override;

    DispatchTeam* teamInfo = nullptr;
    int64_t cityId = 0;
};
