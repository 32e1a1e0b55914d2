#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/city.h"
#include "rules/records/records.h"

class UISideBarRaidNode final : public ViewBase {
  public:
    void onUpdate(const record::raidtarget& target);
    static float RowHeight(const record::raidtarget& target) {
        return target.targetPlayerRaidTimes() > 0 ? 105 : 69;
    }

  protected:
    void onCreate(CallArgs args) override;

  private:
    Member<engine::Text> lbName{*this, "lbName"}, lbTimes{*this, "lbTimes"};
    Member<Node> ndPlayerInfo{*this, "ndPlayerInfo"}, ndRecord{*this, "ndRecord"},
        ndAttack{*this, "ndAttack"}, ndRaid{*this, "ndRaid"};
    engine::Color plain;
    float high = 0;
};
