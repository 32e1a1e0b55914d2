// Who marches on a raid's road: "campaignmap.uimarchnode" (the road's length, whether he walks from its beginning to its end,
// whether it leads to the left, a callback for the arrival).
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UIMarchNode final : public ViewBase {
  public:
    void onUpdate(int64_t startTime, int64_t endTime);

  private:
    void onCreate(CallArgs args) override;
    const script::Methods* ScriptMethods() const override;
    void March();

    Member<engine::Node> nodeArmy{*this, "nodeArmy"};
    Member<engine::Text> labelMarchTime{*this, "labelMarchTime"};
    double length_ = 0, start_ = 0, end_ = 0;
    bool isForward_ = true;
    script::Function arrived_;
};
