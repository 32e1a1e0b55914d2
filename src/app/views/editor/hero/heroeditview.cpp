#include "app/models/editor/heroeditor.h"
#include "app/views/editor/templatetab.h"

namespace {

struct HeroEditView final : TemplateEditView {
    HeroEditView() : TemplateEditView("editor.hero.herotab", 640, [] { GetManager<HeroEditor>().Save(); }) {}
};

const ViewClass view{"editor.hero.heroeditview", {.autoLayout = true}, Make<HeroEditView>};

}  // namespace
