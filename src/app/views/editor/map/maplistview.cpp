#include "app/models/editor/mapeditor.h"
#include "app/views/editor/templatelistview.h"

namespace {

struct MapListView final : TemplateListView {
    MapListView() : TemplateListView(GetManager<MapEditor>().list) {}
};

const ViewClass view{"editor.map.maplistview", {}, Make<MapListView>};

}  // namespace
