// The equipment workshop. Its forge side and its treasure side have several pages each.
#pragma once
#include "app/controls/tab.h"

class UIEquipShop final : public ViewBase {
  public:
    void lightMakeButton();  // only works on the forging page
    const script::Methods* ScriptMethods() const override;
    script::Value ScriptGet(std::string_view name) override;

  private:
    struct Side : Scope {
        Member<engine::Text> lbSide{*this, "lbSide"};
    };

    void onCreate(CallArgs args) override;
    void ShowLocks(bool hasTreasures);
    void SwingHammer();

    Members<Side> btSide{*this, "btSide"};
    Members<engine::Button> btForge{*this, "btForge"}, btTreasure{*this, "btTreasure"};
    Member<engine::Widget> btSuitLocked{*this, "btSuitLocked"}, btTreasureLocked{*this, "btTreasureLocked"},
        btClose{*this, "btClose"};
    Member<engine::Node> ndSmith{*this, "ndSmith"}, lyForge{*this, "lyForge"},
        lyForgePage{*this, "lyForgePage"}, lyTreasure{*this, "lyTreasure"},
        lyTreasurePage{*this, "lyTreasurePage"};
    Tab sides_, forge_, treasure_;
};
