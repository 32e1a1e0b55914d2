// The hint of a building that is taken first and visited then. A kind adds lines of its own and says which
// panel it opens.
#pragma once
#include "app/controls/hintbase.h"
#include "engine/button.h"

class HintCommonBuilding : public HintBase {
  public:
    explicit HintCommonBuilding(const char* panel, const char* lines = nullptr)
        : panel_(panel), lines_(lines) {}
    void EnterBuilding();  // the panel; nothing happens while the player doesn't hold the building

  protected:
    void onCreate(
        CallArgs args) override;  // the building's id, and what the only button does instead of all others
    virtual void ShowDesc(bool /*isHeld*/) {}
    bool IsHeld() const;

    Member<engine::Button> btnVisit{*this, "btnVisit"};
    Member<engine::Node> nodeDescNotOccupy{*this, "nodeDescNotOccupy"};  // the lines while nobody holds it
    script::Table tmpl;
    int64_t id = 0;

  private:
    void Occupy();

    Member<engine::Text> labelTitle{*this, "labelTitle"}, labelDesc{*this, "labelDesc"},
        labelEnemyLv{*this, "labelEnemyLv"}, labelEnemyNum{*this, "labelEnemyNum"};
    Member<engine::Node> nodeOccupy{*this, "nodeOccupy"}, nodeEnemyInfo{*this, "nodeEnemyInfo"},
        nodeDesc{*this, "nodeDesc"};
    Maybe<engine::Node> nodeAction{*this, "nodeAction"};  // around the buttons
    Member<engine::Button> btnCombat{*this, "btnCombat"}, btnGo{*this, "btnGo"};
    const char *panel_, *lines_;  // the layout of a kind's own lines
};
