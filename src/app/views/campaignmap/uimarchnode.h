// An army marching on a raid road: "campaignmap.uimarchnode" (length of the road, whether the army marches
// from start to end, whether the road leads to the left, callback for the arrival).
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UIMarchNode final : public ViewBase {
  public:
    void onUpdate(int64_t startTime, int64_t endTime);

  private:
    void onCreate(CallArgs args) override;
    const script::Methods* ScriptMethods() const override;
    void UpdatePosition();

    Member<engine::Node> nodeArmy{*this, "nodeArmy"};
    Member<engine::Text> labelMarchTime{*this, "labelMarchTime"};
    double length_ = 0, start_ = 0, end_ = 0;
    bool isForward_ = true;
    script::Function arrived_;
};
