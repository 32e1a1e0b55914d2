// The forging page of the equipment workshop.
#pragma once
#include "app/views/bag/equipforgeslot.h"

class UIEquipShopBlacksmith final : public ViewBase {
  public:
    void lightMakeButton();  // highlights the buttons of empty forge slots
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
    int64_t requestedPiece_ = 0;  // id of the requested piece, which is shown once it has arrived
};
