#include "app/models/editor/mapeditor.h"
#include "app/views/editor/propertyrow.h"
#include "app/views/editor/viewconfig.h"
#include "packages/mvc/viewbase.h"

using namespace engine;

namespace {

const TemplateDefine fields{{.name = "icon"},
                            {.name = "cost"},
                            {.name = "flycost"},
                            {.name = "speedscale"},
                            {.name = "flyspeedscale"}};

// The fields of the obstacle on the selected tile.
class TileProperty final : public ViewBase {
    MapEditor& mapeditor = GetManager<MapEditor>();
    PropertyColumn rows{*this, NOTIFY_TAG::EDITOR_MAPTILE_PROPERTY_CHANGE};
    std::shared_ptr<Button> btAdd, btDelete;

    void onCreate(CallArgs) override {
        AddBackground(*this, {0, 0, viewconfig::sideWidth, viewconfig::listHeight});
        rows.Make(fields, {0, viewconfig::listHeight}, viewconfig::sideWidth);
        Vec2 place{viewconfig::sideWidth / 2, 30};
        btAdd = AddTextButton(*this, "add", place, [this] {
            mapeditor.AddObstacle(mapeditor.m_nSelHex);
            Refresh();
        });
        btDelete = AddTextButton(*this, "delete", place, [this] {
            mapeditor.DelObstacle(mapeditor.m_nSelHex);
            Refresh();
        });
        ListenEditor(*this,
                     {NOTIFY_TAG::EDITOR_MAPTILE_SELECT_CHANGE, NOTIFY_TAG::EDITOR_MAPTILE_PROPERTY_CHANGE},
                     [this] { Refresh(); });
        Refresh();
    }

    void Refresh() {
        script::Table map = mapeditor.list.Selected();
        script::Table obstacle = MapEditor::FindObstacle(map, mapeditor.m_nSelHex);
        rows.Show(obstacle);
        btAdd->SetVisible(map && !obstacle);
        btDelete->SetVisible(static_cast<bool>(obstacle));
    }
};

const ViewClass tilePropertyView{"editor.map.tileproperty", {}, Make<TileProperty>};

}  // namespace
