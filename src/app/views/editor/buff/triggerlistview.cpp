#include "app/models/editor/buffeditor.h"
#include "app/views/editor/templatelistview.h"

namespace {

struct TriggerListView final : TemplateListView {
    TriggerListView() : TemplateListView(GetManager<BuffEditor>().triggers) {}
};

const ViewClass view{"editor.buff.triggerlistview", {}, Make<TriggerListView>};

}  // namespace
