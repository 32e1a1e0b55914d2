#include "app/models/editor/mapeditor.h"
#include "app/views/editor/map/maptile.h"
#include "app/views/editor/viewconfig.h"
#include "base/files.h"
#include "base/log.h"
#include "battle/map.h"
#include "config/fights.h"
#include "engine/touch.h"
#include "packages/mvc/viewbase.h"
#include "script/points.h"

using namespace engine;
using battle::Hex;
using script::Table;

namespace {

// Displays the selected board as in a battle, around the centre of the battle's
// screen. A touch selects a tile.
class MapView final : public ViewBase {
    MapEditor& mapeditor = GetManager<MapEditor>();
    Table m_tConfig;
    battle::Layout m_origLayout, m_Layout;
    std::map<uint32_t, std::shared_ptr<MapTile>> m_tTiles;
    std::optional<Hex> m_selTile;
    std::shared_ptr<Image> m_imgBG = New<Image>();

    void onCreate(CallArgs) override {
        AddChild(m_imgBG, -1);
        ListenEditor(*this, {NOTIFY_TAG::EDITOR_MAPSELECT_UPDATE},
                     [this] { Redraw(mapeditor.list.Selected()); });
        ListenEditor(*this, {NOTIFY_TAG::EDITOR_MAPDATA_UPDATE}, [this] { Redraw(m_tConfig); });
        ListenEditor(*this, {NOTIFY_TAG::EDITOR_MAPTILE_SELECT_CHANGE}, [this](const Notification& change) {
            for (const script::Value& hex : change.m_Params) ShowTile(ReadHex(hex));
        });
        ListenEditor(*this, {NOTIFY_TAG::EDITOR_MAPTILE_PROPERTY_CHANGE}, [this] { ShowObstacles(); });
        TouchListener listener;
        listener.swallow = false;
        listener.began = [this](const Touch& touch) { return (m_selTile = TileAt(touch)).has_value(); };
        listener.moved = [this](const Touch& touch) {
            if (auto tile = TileAt(touch)) m_selTile = tile;
        };
        listener.ended = [this](const Touch&) {
            if (const auto tile = std::exchange(m_selTile, std::nullopt)) mapeditor.ChangeSelTile(*tile);
            return false;
        };
        ListenTouch(std::move(listener));
        base::RunGuarded("map",
                         // Logs the error of a faulty board, so that the board can still be edited.
                         [this] { Redraw(mapeditor.list.Selected()); });
    }

    MapTile* FindTile(const std::optional<Hex>& hex) const {
        auto found = hex ? m_tTiles.find(HexHash(*hex)) : m_tTiles.end();
        return found != m_tTiles.end() && found->second->IsVisible() ? found->second.get() : nullptr;
    }
    std::optional<Hex> TileAt(const Touch& touch) const {
        if (m_Layout.size.x <= 0) return std::nullopt;  // nothing has been drawn yet
        const Node* window = Parent();
        if (window->ClipsTouches() && !window->ContainsPoint(touch.position)) return std::nullopt;
        Hex hex = battle::pixel_to_hex(m_Layout, ToLocal(touch.position));
        return FindTile(hex) ? std::optional(hex) : std::nullopt;
    }

    void ShowTile(const std::optional<Hex>& hex) {
        if (MapTile* tile = FindTile(hex))
            tile->Show(m_origLayout, MapEditor::FindObstacle(m_tConfig, hex), hex == mapeditor.m_nSelHex);
    }
    void ShowObstacles() {
        for (const auto& [place, obstacle] : m_tConfig.Sub("obstacles").Entries())
            ShowTile(ReadHex(obstacle["hex"]));
    }

    static bool CanBeDrawn(const Table& map) {
        auto isNumber = [](const script::Value& value) { return value.type() == script::Type::Number; };
        for (const char* name : {"cols", "rows"})
            if (!isNumber(map[name])) return false;
        for (const char* name : {"hexsize", "centeroffset"})
            if (!isNumber(map[name]["x"]) || !isNumber(map[name]["y"])) return false;
        if (map["hexsize"]["x"].Number() <= 0 || map["hexsize"]["y"].Number() <= 0) return false;
        battle::CombatMapTmpl check(map);  // throws if the game would reject the board
        return true;
    }

    void Redraw(const Table& map) {
        for (const auto& [hash, tile] : m_tTiles) tile->SetVisible(false);
        m_imgBG->SetVisible(false);
        m_tConfig = map;
        if (!map || !CanBeDrawn(map) || !ShowBackground(map.Int("bgimage"))) return;
        auto cols = static_cast<int>(map.Int("cols")), rows = static_cast<int>(map.Int("rows"));
        auto hexAt = [](int col, int row) { return battle::roffset_to_cube(battle::EVEN, {col, row}); };
        m_origLayout.size = m_Layout.size = script::ReadPoint(map.Sub("hexsize"));
        Vec2 first = hex_to_pixel(m_origLayout, hexAt(0, 0));
        Vec2 last = hex_to_pixel(m_origLayout, hexAt(cols - 1 - (rows & 1), rows - 1));
        m_Layout.origin = (first + last) * -0.5f + script::ReadPoint(map.Sub("centeroffset"));
        Table(map).Set("maporig", Table::New({{"x", m_Layout.origin.x}, {"y", m_Layout.origin.y}}));

        for (int row = 0; row < rows; ++row)
            for (int col = 0; col < cols - ((row + 1) & 1); ++col) {
                Hex hex = hexAt(col, row);
                std::shared_ptr<MapTile>& tile = m_tTiles[HexHash(hex)];
                if (!tile) AddChild(tile = New<MapTile>(hex));
                tile->SetVisible(true);
                tile->SetZ((rows - row) * cols + col);  // near tiles cover far ones
                tile->SetPosition(hex_to_pixel(m_Layout, hex));
                ShowTile(hex);
            }
    }

    bool ShowBackground(int64_t number) {
        if (number <= 0) return true;
        std::string picture = "combat/map/background/" + std::to_string(number) + ".jpg";
        if (!base::TheFiles().Exists(picture)) {
            printError("load background failed: %s", picture);
            return false;
        }
        m_imgBG->SetPicture(picture);
        m_imgBG->SetVisible(true);
        return true;
    }
};

const ViewClass mapView{"editor.map.mapview", {}, Make<MapView>};

}  // namespace
