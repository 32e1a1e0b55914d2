#include "app/models/editor/buffeditor.h"
#include "app/models/editor/triggertemplate.h"
#include "app/views/editor/kindrows.h"
#include "app/views/editor/viewconfig.h"
#include "engine/palette.h"
#include "packages/mvc/viewbase.h"

using engine::PaletteColor;
using viewconfig::listHeight;
using viewconfig::PropHeight;
using viewconfig::sideWidth;

namespace {

const TemplateDefine fields{{.name = "lasttimefunc", .type = "string"},
                            {.name = "delay"},
                            {.name = "inverval"},
                            {.name = "maxtimes"},
                            RecordChoiceField(BuffEffects, "effectlist", true)};

class TriggerProperty final : public ViewBase {
    TemplateList& triggers = BuffTriggers();
    KindRows condition{*this, TriggerTemplates, triggers.kind.dataChanged};
    PropertyColumn rows{*this, triggers.kind.dataChanged};

    void onCreate(CallArgs) override {
        AddBackground(*this, {0, 0, viewconfig::pageSize.width - sideWidth, listHeight},
                      PaletteColor("slate"));
        condition.Make({0, listHeight}, {sideWidth + 20, listHeight - 2 * PropHeight});
        rows.Make(fields, {0, listHeight - PropHeight}, sideWidth);
        auto show = [this] {
            rows.Show(triggers.Selected());
            condition.Show(triggers.Selected());
        };
        ListenEditor(*this, {triggers.kind.selectionChanged, triggers.kind.dataChanged}, show);
        show();
    }
};

const ViewClass triggerPropertyView{"editor.buff.triggerproperty", {}, Make<TriggerProperty>};

}  // namespace
