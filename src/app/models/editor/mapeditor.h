// Boards of fights, and the tile of the selected one that is being worked on.
#pragma once
#include "app/models/editor/templatelist.h"
#include "battle/hex.h"

class MapEditor final : public TemplateEditor {
  public:
    MapEditor();

    void AddMap() { list.Add(); }
    void DelMap(double id) { list.Del(id); }
    void ChangeSelMap(double id) { list.ChangeSel(id); }  // no tile is selected then
    bool ChangeID(double former, double id) { return list.ChangeID(former, id); }

    void ChangeSelTile(const battle::Hex& hex);
    static script::Table FindObstacle(const script::Table& map, const std::optional<battle::Hex>& hex);
    // On the selected map. A tile that has an obstacle keeps it, and it is given back.
    script::Table AddObstacle(const std::optional<battle::Hex>& hex);
    void DelObstacle(const std::optional<battle::Hex>& hex);

    std::optional<battle::Hex> m_nSelHex;
};

// Hexes as records and notifications hold them.
script::Value HexTable(const std::optional<battle::Hex>& hex);
std::optional<battle::Hex> ReadHex(const script::Value& value);
