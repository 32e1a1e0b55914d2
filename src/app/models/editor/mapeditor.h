// Boards of fights, and the selected tile of the selected board.
#pragma once
#include "app/models/editor/templatelist.h"
#include "battle/hex.h"

class MapEditor final : public TemplateEditor {
  public:
    MapEditor();

    void ChangeSelTile(const battle::Hex& hex);
    static script::Table FindObstacle(const script::Table& map, const std::optional<battle::Hex>& hex);
    // Adds an obstacle to the selected map and returns it. If the tile already has an obstacle, that one is
    // kept and returned.
    script::Table AddObstacle(const std::optional<battle::Hex>& hex);
    void DelObstacle(const std::optional<battle::Hex>& hex);

    std::optional<battle::Hex> m_nSelHex;
};

// Hexes in the form that records and notifications use.
script::Value HexTable(const std::optional<battle::Hex>& hex);
std::optional<battle::Hex> ReadHex(const script::Value& value);
