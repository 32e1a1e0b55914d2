#include "app/views/editor/templatetab.h"

namespace {

struct ProjectileTab final : TemplateTab {
    ProjectileTab()
        : TemplateTab({{"projectile", "editor.projectile.projectilelistview"},
                       {"prop", "editor.projectile.projectileproperty"}}) {}
};

const ViewClass view{"editor.projectile.projectiletab", {}, Make<ProjectileTab>};

}  // namespace
