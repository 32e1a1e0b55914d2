#include "app/models/editor/heroeditor.h"
#include "app/views/editor/templateproperty.h"

namespace {

struct HeroProperty final : TemplateProperty {
    HeroProperty() : TemplateProperty(GetManager<HeroEditor>().list, HeroEditor::TemplateDefine, 640) {}
};

const ViewClass view{"editor.hero.heroproperty", {}, Make<HeroProperty>};

}  // namespace
