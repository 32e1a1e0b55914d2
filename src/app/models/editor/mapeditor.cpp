#include "app/models/editor/mapeditor.h"

using battle::Hex;
using script::Table;
using script::Value;

namespace {

const ManagerClass<MapEditor> mapEditor{"editor.map.mapeditor"};

Table Point(int x, int y) { return Table::New({{"x", x}, {"y", y}}); }

const TemplateKind mapKind{
    .configFolder = "map/",
    .exportFolder = "res/config/combatmap/",
    .idField = "id",
    .listChanged = NOTIFY_TAG::EDITOR_MAPLIST_UPDATE,
    .selectionChanged = NOTIFY_TAG::EDITOR_MAPSELECT_UPDATE,
    .dataChanged = NOTIFY_TAG::EDITOR_MAPDATA_UPDATE,
    .make =
        [] {
            return Table::New({{"cols", 9},
                               {"rows", 5},
                               {"hexsize", Point(104, 79)},
                               {"maporig", Point(0, -60)},
                               {"centeroffset", Point(0, -60)},
                               {"obstacles", Table::New()}});
        },
    .escaped = true,
    .computed = "maporig",
};

// The index of a hex's obstacle in the map's list, 0 if there is none.
int ObstacleIndex(const Table& obstacles, const Hex& hex) {
    for (int i = 1; obstacles && i <= obstacles.Length(); ++i)
        if (ReadHex(obstacles.Sub(i)["hex"]) == hex) return i;
    return 0;
}

}  // namespace

Value HexTable(const std::optional<Hex>& hex) {
    return hex ? Value(Table::New({{"q", hex->q}, {"r", hex->r}, {"s", hex->s}})) : Value();
}

std::optional<Hex> ReadHex(const Value& value) {
    if (!value.AsTable()) return std::nullopt;
    auto part = [&](const char* name) { return static_cast<int>(value[name].Int()); };
    return Hex(part("q"), part("r"), part("s"));
}

MapEditor::MapEditor() : TemplateEditor(mapKind) {
    list.selecting = [this](const std::function<void()>& tell) {
        Value former = HexTable(std::exchange(m_nSelHex, std::nullopt));
        tell();
        NotifyEditor(NOTIFY_TAG::EDITOR_MAPTILE_SELECT_CHANGE, {former, {}});
    };
}

void MapEditor::ChangeSelTile(const Hex& hex) {
    if (m_nSelHex == hex) return;
    Value former = HexTable(std::exchange(m_nSelHex, hex));
    NotifyEditor(NOTIFY_TAG::EDITOR_MAPTILE_SELECT_CHANGE, {former, HexTable(hex)});
}

Table MapEditor::FindObstacle(const Table& map, const std::optional<Hex>& hex) {
    if (!map || !hex) return {};
    Table obstacles = map.Sub("obstacles");
    int place = ObstacleIndex(obstacles, *hex);
    return place > 0 ? obstacles.Sub(place) : Table();
}

Table MapEditor::AddObstacle(const std::optional<Hex>& hex) {
    Table map = list.Selected();
    if (!map || !hex) return {};
    if (Table standing = FindObstacle(map, hex)) return standing;
    if (!map.Sub("obstacles")) map.Set("obstacles", Table::New());
    map.Sub("obstacles")
        .Append(Table::New({{"hex", HexTable(hex)},
                            {"cost", -1},
                            {"flycost", 10},
                            {"speedscale", 0},
                            {"flyspeedscale", 1},
                            {"icon", 1001}}));
    NotifyEditor(NOTIFY_TAG::EDITOR_MAPDATA_UPDATE);
    return {};
}

void MapEditor::DelObstacle(const std::optional<Hex>& hex) {
    Table map = list.Selected();
    if (!FindObstacle(map, hex)) return;
    RemoveElement(map.Sub("obstacles"), ObstacleIndex(map.Sub("obstacles"), *hex));
    NotifyEditor(NOTIFY_TAG::EDITOR_MAPDATA_UPDATE);
}
