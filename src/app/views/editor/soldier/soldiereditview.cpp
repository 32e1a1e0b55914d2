#include "app/models/editor/soldiereditor.h"
#include "app/views/editor/templatetab.h"

namespace {

struct SoldierEditView final : TemplateEditView {
    SoldierEditView()
        : TemplateEditView("editor.soldier.soldiertab", 960, [] { GetManager<SoldierEditor>().Save(); }) {}
};

const ViewClass view{"editor.soldier.soldiereditview", {.autoLayout = true}, Make<SoldierEditView>};

}  // namespace
