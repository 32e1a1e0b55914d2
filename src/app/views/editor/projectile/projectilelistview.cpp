#include "app/models/editor/projectileeditor.h"
#include "app/views/editor/templatelistview.h"

namespace {

struct ProjectileListView final : TemplateListView {
    ProjectileListView() : TemplateListView(GetManager<ProjectileEditor>().list) {}
};

const ViewClass view{"editor.projectile.projectilelistview", {}, Make<ProjectileListView>};

}  // namespace
