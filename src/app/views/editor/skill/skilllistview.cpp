#include "app/models/editor/skilleditor.h"
#include "app/views/editor/templatelistview.h"

namespace {

struct SkillListView final : TemplateListView {
    SkillListView() : TemplateListView(GetManager<SkillEditor>().list) {}
};

const ViewClass view{"editor.skill.skilllistview", {}, Make<SkillListView>};

}  // namespace
