#include "app/models/editor/soldiereditor.h"
#include "app/views/editor/templatelistview.h"

namespace {

struct SoldierListView final : TemplateListView {
    SoldierListView() : TemplateListView(GetManager<SoldierEditor>().list) {}
};

const ViewClass view{"editor.soldier.soldierlistview", {}, Make<SoldierListView>};

}  // namespace
