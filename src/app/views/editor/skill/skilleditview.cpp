#include "app/models/editor/skilleditor.h"
#include "app/views/editor/templatetab.h"

namespace {

struct SkillEditView final : TemplateEditView {
    SkillEditView()
        : TemplateEditView("editor.skill.skilltab", 960, [] { GetManager<SkillEditor>().Save(); }) {}
};

const ViewClass view{"editor.skill.skilleditview", {.autoLayout = true}, Make<SkillEditView>};

}  // namespace
