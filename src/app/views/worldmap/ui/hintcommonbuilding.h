// The hint of a building that the player takes first and visits then. Each kind adds its own description and
// names the panel that it opens.
#pragma once
#include "app/controls/hintbase.h"
#include "config/lands.h"
#include "engine/button.h"

class HintCommonBuilding : public HintBase {
  public:
    explicit HintCommonBuilding(const char* panel, const char* lines = nullptr)
        : panel_(panel), lines_(lines) {}
    void EnterBuilding();  // opens the panel; does nothing while the player doesn't hold the building

  protected:
    void onCreate(CallArgs args) override;  // args: building id, `go` for ReplaceActions()
    virtual void ShowDesc(bool /*isHeld*/) {}
    bool IsHeld() const;

    Member<engine::Button> btnVisit{*this, "btnVisit"};
    // Description while the player doesn't hold the building.
    Member<engine::Node> nodeDescNotOccupy{*this, "nodeDescNotOccupy"};
    config::landplace tmpl;
    int64_t id = 0;

  private:
    void Occupy();

    Member<engine::Text> labelTitle{*this, "labelTitle"}, labelDesc{*this, "labelDesc"},
        labelEnemyLv{*this, "labelEnemyLv"}, labelEnemyNum{*this, "labelEnemyNum"};
    Member<engine::Node> nodeOccupy{*this, "nodeOccupy"}, nodeEnemyInfo{*this, "nodeEnemyInfo"},
        nodeDesc{*this, "nodeDesc"};
    Maybe<engine::Node> nodeAction{*this, "nodeAction"};  // contains the buttons
    Member<engine::Button> btnCombat{*this, "btnCombat"}, btnGo{*this, "btnGo"};
    const char *panel_, *lines_;  // the panel's view, and the layout of the kind's own description
};
