#include "app/models/editor/buffeditor.h"
#include "app/models/editor/effecttemplate.h"
#include "app/views/editor/kindrows.h"
#include "app/views/editor/viewconfig.h"
#include "engine/palette.h"
#include "packages/mvc/viewbase.h"

using engine::PaletteColor;
using viewconfig::listHeight;

namespace {

class EffectProperty final : public ViewBase {
    TemplateList& effects = BuffEffects();
    KindRows rows{*this, EffectTemplates, effects.kind.dataChanged};

    void onCreate(CallArgs) override {
        AddBackground(*this, {0, 0, viewconfig::pageSize.width - viewconfig::sideWidth, listHeight},
                      PaletteColor("slate"));
        rows.Make({0, listHeight}, {15, listHeight - 2 * viewconfig::PropHeight});
        auto show = [this] { rows.Show(effects.Selected()); };
        ListenEditor(*this, {effects.kind.selectionChanged, effects.kind.dataChanged}, show);
        show();
    }
};

const ViewClass effectPropertyView{"editor.buff.effectproperty", {}, Make<EffectProperty>};

}  // namespace
