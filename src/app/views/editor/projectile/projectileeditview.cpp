#include "app/models/editor/projectileeditor.h"
#include "app/views/editor/templatetab.h"

namespace {

struct ProjectileEditView final : TemplateEditView {
    ProjectileEditView()
        : TemplateEditView("editor.projectile.projectiletab", 960,
                           [] { GetManager<ProjectileEditor>().Save(); }) {}
};

const ViewClass view{"editor.projectile.projectileeditview", {.autoLayout = true}, Make<ProjectileEditView>};

}  // namespace
