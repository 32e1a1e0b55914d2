#include "app/models/editor/teameditor.h"
#include "app/views/editor/templatelistview.h"

namespace {

struct TeamListView final : TemplateListView {
    TeamListView() : TemplateListView(GetManager<TeamEditor>().list) {}
};

const ViewClass view{"editor.team.teamlistview", {}, Make<TeamListView>};

}  // namespace
