// The forging page of the equipment workshop.
#pragma once
#include "app/views/bag/equipforgeslot.h"

class UIEquipShopBlacksmith final : public ViewBase {
  public:
    void lightMakeButton();  // draws the eye to the places where something could be forged
    const script::Methods* ScriptMethods() const override;

  private:
    void onCreate(CallArgs args) override;
    void Refresh();
    void ShowForged();
    void ShowBonus();

    Members<ForgeSlot> slot{*this, "slot"};
    Member<engine::Node> ndBonus{*this, "ndBonus"}, ndNoBonus{*this, "ndNoBonus"};
    Member<engine::Text> lbBonus{*this, "lbBonus"}, lbBonusTime{*this, "lbBonusTime"};
    Member<engine::Widget> btInfo{*this, "btInfo"};
    int64_t asked_ = 0;  // the piece that shows as soon as it comes
};
