#include "app/views/editor/pageturner.h"

namespace {

struct PropPage final : PageTurner {
    PropPage()
        : PageTurner({{"property", "editor.spell.spellproperty"}, {"target", "editor.spell.targetparam"}}) {}
};

const ViewClass view{"editor.spell.proppage", {}, Make<PropPage>};

}  // namespace
