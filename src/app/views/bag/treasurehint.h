// Tooltips of artifacts, drawings and runes: name and picture, then what they give.
#pragma once
#include "app/controls/hintbase.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/bag/runetexts.h"
#include "engine/text.h"

class TreasureHint : public HintBase {
  protected:
    void ShowPiece(const script::Table& tmpl) {
        const int quality = static_cast<int>(tmpl.Int("quality"));
        lbName->SetText(tmpl.Text("name"));
        SetTextQuality(*lbName, quality);
        SetIcon(*ndIcon, "item/" + tmpl.Text("icon"), {.async = false});
        SetQuality(*iconBg, quality);
    }
    Members<engine::RichText> lbAttr{*this, "lbAttr"};

  private:
    Member<engine::Text> lbName{*this, "lbName"};
    Member<engine::Node> ndIcon{*this, "ndIcon"}, iconBg{*this, "iconBg"};
};
