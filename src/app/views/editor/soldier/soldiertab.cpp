#include "app/views/editor/templatetab.h"

namespace {

struct SoldierTab final : TemplateTab {
    SoldierTab()
        : TemplateTab(
              {{"soldier", "editor.soldier.soldierlistview"}, {"prop", "editor.soldier.soldierproperty"}}) {}
};

const ViewClass view{"editor.soldier.soldiertab", {}, Make<SoldierTab>};

}  // namespace
