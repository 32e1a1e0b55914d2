#include "app/models/editor/soldiereditor.h"
#include "app/views/editor/templateproperty.h"

namespace {

struct SoldierProperty final : TemplateProperty {
    SoldierProperty() : TemplateProperty(GetManager<SoldierEditor>().list, SoldierEditor::TemplateDefine) {}
};

const ViewClass view{"editor.soldier.soldierproperty", {}, Make<SoldierProperty>};

}  // namespace
