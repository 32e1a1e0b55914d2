#include "app/models/editor/spelleditor.h"
#include "app/views/editor/templatelistview.h"

namespace {

struct SpellListView final : TemplateListView {
    SpellListView() : TemplateListView(GetManager<SpellEditor>().list) {}
};

const ViewClass view{"editor.spell.spelllistview", {}, Make<SpellListView>};

}  // namespace
