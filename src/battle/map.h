// The board of a fight.
#pragma once
#include <array>
#include <memory>
#include <vector>

#include "battle/hex.h"
#include "config/names/fights.h"
#include "script/value.h"

namespace battle {

class CombatMap;
class CombatSoldier;

struct Obstacle {
    double cost = 0, flycost = 0;  // 0 or less: impassable
    int icon = 0;
};

// The table "config/combatmap/<id>.lua".
struct CombatMapTmpl {
    explicit CombatMapTmpl(const config::board& board);
    int id, cols, rows;
    Point hexsize, centeroffset;
    std::vector<std::pair<Hex, Obstacle>> obstacles;
    int bgimage, bgm;  // bgm -1: the music of the background
    script::Table table;
};
using MapTmplPtr = std::shared_ptr<const CombatMapTmpl>;

class HexTile {
  public:
    HexTile(CombatMap& map, const Hex& coord, int index) : m_tCoord(coord), index(index), map_(map) {}

    const Hex m_tCoord;
    const int index;  // index in the map's list of tiles
    CombatSoldier* m_tSoldier = nullptr;
    const Obstacle* m_tObstacle = nullptr;

    // Moves the soldier here from its old tile. Returns false and reports an error when another soldier
    // stands here. Null empties the tile.
    bool SetSoldier(CombatSoldier* soldier);

  private:
    CombatMap& map_;
};

// Start positions of the attacking side, by slot number minus 1. They are mirrored for the defending side.
constexpr std::array<OffsetCoord, 17> MAP_INIT_POS{{{0, 4},
                                                    {0, 2},
                                                    {0, 3},
                                                    {0, 5},
                                                    {0, 1},
                                                    {0, 6},
                                                    {0, 0},
                                                    {1, 0},
                                                    {1, 1},
                                                    {1, 2},
                                                    {1, 3},
                                                    {1, 4},
                                                    {1, 5},
                                                    {1, 6},
                                                    {2, 1},
                                                    {2, 3},
                                                    {2, 5}}};

class CombatMap {
  public:
    // `centre`: the screen position of the board's centre.
    explicit CombatMap(MapTmplPtr tmpl, Point centre = {960, 540});
    CombatMap(const CombatMap&) = delete;
    CombatMap& operator=(const CombatMap&) = delete;

    const MapTmplPtr m_tConfig;
    Layout m_Layout;
    const std::vector<std::unique_ptr<HexTile>>& Tiles() const { return m_tTiles; }  // row by row

    HexTile* Tile(const Hex& coord) const;  // null outside the board
    const std::vector<HexTile*>& neighbors(const HexTile& tile) const {  // sorted by direction
        return neighbors_[static_cast<size_t>(tile.index)];
    }
    double cost(const HexTile& tile, bool flying) const {
        if (!tile.m_tObstacle) return 10;
        return flying ? tile.m_tObstacle->flycost : tile.m_tObstacle->cost;
    }

    Hex GetStartPosCoord(bool isDefend, int slot = 1) const;
    int GetInitPosByCoord(bool isDefend, Point point) const;  // 0: the point isn't on a start slot

    // Returns the next tile on the cheapest path to `to` around all soldiers in between. Of equally cheap
    // paths the straightest is taken, so that both sides walk alike. Returns null when there is no path or
    // the tiles are adjacent.
    HexTile* FindNextStep(const HexTile& from, const HexTile& to, bool flying);

    void Reset();  // removes all soldiers

  private:
    friend class HexTile;
    struct PathCosts {
        int to;
        bool flying;
        std::vector<double> costs;  // cost of the path from each tile to the target
    };
    const PathCosts& FindPathCosts(const HexTile& to, bool flying);
    OffsetCoord Mirrored(const OffsetCoord& coord) const;
    int RowLength(int row) const { return m_tConfig->cols - ((row + 1) & 1); }

    std::vector<std::unique_ptr<HexTile>> m_tTiles;
    std::vector<int> rowStart_;
    std::vector<std::vector<HexTile*>> neighbors_;
    std::vector<PathCosts>
        ways_;  // cache; the first waysKnown_ entries are valid until a soldier changes tiles
    size_t waysKnown_ = 0;
};

}  // namespace battle
