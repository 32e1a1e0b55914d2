// A team of a gate battle: whether it is watched or armed, and what beating it brings.
#pragma once
#include "app/views/war/battle/gatefigure.h"

class UIWaroutwardDefNodeIdle final : public GateFigure {
  public:
    void IsVisibleView(bool visible);
    const script::Methods* ScriptMethods() const override;
    int64_t teamId = 0, dataId = 0;  // 0: nobody stands here

  private:
    void onCreate(CallArgs args) override;
};
