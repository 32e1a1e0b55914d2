#include "app/models/editor/buffeditor.h"
#include "app/views/editor/templatetab.h"

namespace {

struct BuffEditView final : TemplateEditView {
    BuffEditView() : TemplateEditView("editor.buff.bufftab", 0, [] { GetManager<BuffEditor>().Save(); }) {}
};

const ViewClass view{"editor.buff.buffeditview", {.autoLayout = true}, Make<BuffEditView>};

}  // namespace
