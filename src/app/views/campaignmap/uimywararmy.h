#pragma once
#include "engine/text.h"
#include "engine/widget.h"
#include "packages/mvc/viewbase.h"
#include "record/names/warmap.h"
#include "rules/records/records.h"

class UIMyWarArmy final : public ViewBase {
  public:
    void onUpdate(const record::wararmy& army, base::Vec2 place);
    void UpdateScale(float cameraScale);

  protected:
    void onCreate(CallArgs args) override;

  private:
    Member<engine::Widget> lyBg{*this, "lyBg"};
    Members<Node> ndArmy{*this, "ndArmy"};
    Member<Node> lyHint{*this, "lyHint"}, timeBg{*this, "timeBg"}, lbTime{*this, "lbTime"},
        lbArmyAmt{*this, "lbArmyAmt"};
};
