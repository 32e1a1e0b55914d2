#include "app/models/editor/spelleditor.h"
#include "app/views/editor/templatetab.h"

namespace {

struct SpellEditView final : TemplateEditView {
    SpellEditView()
        : TemplateEditView("editor.spell.spelltab", 960, [] { GetManager<SpellEditor>().Save(); }) {}
};

const ViewClass view{"editor.spell.spelleditview", {.autoLayout = true}, Make<SpellEditView>};

}  // namespace
