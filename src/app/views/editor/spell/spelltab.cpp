#include "app/views/editor/templatetab.h"

namespace {

struct SpellTab final : TemplateTab {
    SpellTab()
        : TemplateTab({{"spell", "editor.spell.spelllistview"}, {"spell prop", "editor.spell.proppage"}}) {}
};

const ViewClass view{"editor.spell.spelltab", {}, Make<SpellTab>};

}  // namespace
