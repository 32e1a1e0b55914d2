#include "app/models/editor/hero/heroeditor.h"
#include "app/views/editor/templatelistview.h"

namespace {

struct HeroListView final : TemplateListView {
    HeroListView() : TemplateListView(GetManager<HeroEditor>().list) {}
};

const ViewClass view{"editor.hero.herolistview", {}, Make<HeroListView>};

}  // namespace
