#include "app/views/editor/templatetab.h"

namespace {

struct PropertyTab final : TemplateTab {
    PropertyTab()
        : TemplateTab({{"maps", "editor.map.maplistview"},
                       {"map prop", "editor.map.mapproperty"},
                       {"tile prop", "editor.map.tileproperty"}}) {}
};

const ViewClass view{"editor.map.propertytab", {}, Make<PropertyTab>};

}  // namespace
