// List cell for a barrack item that the player can decompose.
#pragma once
#include "engine/button.h"
#include "packages/mvc/viewbase.h"
#include "record/names/goods.h"
#include "rules/records/records.h"

double DecomposeYield(const PtrTo<record::item>& item);  // soldierium for the whole stack

class NodeDecompose final : public ViewBase {
  public:
    void Update(const PtrTo<record::item>& item);
    void ShowCheckbox(bool isBatch, bool isChosen);  // checkbox for decomposing several items at once

  private:
    void onCreate(CallArgs args) override;

    // Layouts have either `ndIcon` and `lbAmt` or `nodeIcon` and `labelAmount`.
    Maybe<engine::Node> ndIcon{*this, "ndIcon"}, nodeIcon{*this, "nodeIcon"}, imgQuality{*this, "imgQuality"},
        ndCyType{*this, "ndCyType"}, imgSel{*this, "imgSel"};
    Maybe<engine::Text> lbAmt{*this, "lbAmt"}, labelAmount{*this, "labelAmount"}, lbName{*this, "lbName"},
        lbCyValue{*this, "lbCyValue"};
    Maybe<engine::Widget> btSel{*this, "btSel"}, button{*this, "button"};
};
