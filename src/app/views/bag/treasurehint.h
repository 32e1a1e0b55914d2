// Base class for tooltips of artifacts, drawings and runes: name, picture and attributes.
#pragma once
#include "app/controls/hintbase.h"
#include "app/views/bag/runetexts.h"
#include "app/views/base/itemwidgets.h"
#include "engine/text.h"

class TreasureHint : public HintBase {
  protected:
    void ShowPiece(const script::Table& tmpl) { SetPiece(tmpl, *ndIcon, *lbName, *iconBg); }
    Members<engine::RichText> lbAttr{*this, "lbAttr"};

  private:
    Member<engine::Text> lbName{*this, "lbName"};
    Member<engine::Node> ndIcon{*this, "ndIcon"}, iconBg{*this, "iconBg"};
};
