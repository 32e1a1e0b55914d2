#include "app/models/editor/heroeditor.h"
#include "app/views/editor/templatelistview.h"

namespace {

struct HeroListView final : TemplateListView {
    HeroListView() : TemplateListView(GetManager<HeroEditor>().list) {}
};

const ViewClass view{"editor.hero.herolistview", {}, Make<HeroListView>};

}  // namespace
