#include "app/views/editor/pageturner.h"

namespace {

struct PropPage final : PageTurner {
    PropPage()
        : PageTurner({{"property", "editor.skill.skillproperty"},
                      {"pre require", "editor.skill.prereqparam"},
                      {"target", "editor.skill.targetparam"}}) {}
};

const ViewClass view{"editor.skill.proppage", {}, Make<PropPage>};

}  // namespace
