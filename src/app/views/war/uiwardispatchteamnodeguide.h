// A team of the war's lessons: all are free to go, and need no time for it.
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
