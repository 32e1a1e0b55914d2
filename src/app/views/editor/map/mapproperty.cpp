#include "app/models/editor/mapeditor.h"
#include "app/views/editor/templateproperty.h"

namespace {

const TemplateDefine fields{{.name = "cols"},
                            {.name = "rows"},
                            {.name = "bgimage"},
                            {.name = "hexsize", .type = "point"},
                            {.name = "centeroffset", .type = "point"}};

struct MapProperty final : TemplateProperty {
    MapProperty() : TemplateProperty(GetManager<MapEditor>().list, fields) {}
};

const ViewClass view{"editor.map.mapproperty", {}, Make<MapProperty>};

}  // namespace
