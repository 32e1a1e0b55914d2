#include "app/models/editor/buffeditor.h"
#include "app/views/editor/templatelistview.h"

namespace {

struct EffectListView final : TemplateListView {
    EffectListView() : TemplateListView(GetManager<BuffEditor>().effects) {}
};

const ViewClass view{"editor.buff.effectlistview", {}, Make<EffectListView>};

}  // namespace
