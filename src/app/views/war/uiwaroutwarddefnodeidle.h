// A team of a gate battle. Marks tell whether it is watched or armed, and what the reward for beating it is.
#pragma once
#include "app/views/war/battle/gatefigure.h"

class UIWaroutwardDefNodeIdle final : public GateFigure {
  public:
    void IsVisibleView(bool visible);
    const script::Methods* ScriptMethods() const override;
    int64_t teamId = 0, dataId = 0;  // 0: this place is empty

  private:
    void onCreate(CallArgs args) override;
};
