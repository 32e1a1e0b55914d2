#include "battle/map.h"

#include <algorithm>
#include <cmath>
#include <queue>

#include "base/log.h"
#include "battle/rows.h"
#include "battle/soldier.h"
#include "config/fights.h"

namespace battle {
CombatMapTmpl::CombatMapTmpl(const config::board& board)
    : id(Int(board.id())),
      cols(Int(board.cols())),
      rows(Int(board.rows())),
      hexsize(script::ReadPoint(board.hexsize())),
      centeroffset(script::ReadPoint(board.centeroffset())),
      bgimage(Int(board.bgimage())),
      bgm(Int(board.bgm(-1))),
      table(board) {
    constexpr int most = 100;  // limit for rows and for columns; the boards have about ten
    if (rows < 1 || cols < 2 || rows > most || cols > most)
        throw base::Mismatch("combat map %d has an invalid size: %d rows and %d columns", id, rows, cols);
    const ConfigTable<config::obstacle> list = board.obstacles();
    for (int i = 1; i <= list.Length(); ++i) {
        const config::obstacle row = list.Sub(i);
        const Hex place(Int(row.hex().q()), Int(row.hex().r()));
        obstacles.push_back({place, {row.cost(), row.flycost(), Int(row.icon())}});
    }
}

bool HexTile::SetSoldier(CombatSoldier* soldier) {
    if (soldier && m_tSoldier && m_tSoldier != soldier) {
        printMismatch("can't set soldier to a occupied tile!!!!");
        return false;
    }
    map_.waysKnown_ = 0;
    if (soldier && soldier->tile && soldier->tile != this) soldier->tile->m_tSoldier = nullptr;
    m_tSoldier = soldier;
    if (soldier) soldier->tile = this;
    return true;
}

CombatMap::CombatMap(MapTmplPtr tmpl, Point centre) : m_tConfig(std::move(tmpl)) {
    const CombatMapTmpl& config = *m_tConfig;
    m_Layout.size = config.hexsize;
    const Point first = hex_to_pixel(m_Layout, roffset_to_cube(EVEN, {0, 0}));
    const Point last =
        hex_to_pixel(m_Layout, roffset_to_cube(EVEN, {config.cols - 1 - (config.rows & 1), config.rows - 1}));
    m_Layout.origin = centre - (first + last) / 2 + config.centeroffset;

    for (int row = 0; row < config.rows; ++row) {
        rowStart_.push_back(static_cast<int>(m_tTiles.size()));
        for (int col = 0; col < RowLength(row); ++col)
            m_tTiles.push_back(std::make_unique<HexTile>(*this, roffset_to_cube(EVEN, {col, row}),
                                                         static_cast<int>(m_tTiles.size())));
    }
    for (const auto& tile : m_tTiles) {
        std::vector<HexTile*>& next = neighbors_.emplace_back();
        for (int direction = 1; direction <= 6; ++direction)
            if (HexTile* neighbor = Tile(hex_neighbor(tile->m_tCoord, direction))) next.push_back(neighbor);
    }
    for (const auto& [place, obstacle] : config.obstacles)
        if (HexTile* tile = Tile(place)) tile->m_tObstacle = &obstacle;
}

HexTile* CombatMap::Tile(const Hex& coord) const {
    const OffsetCoord place = roffset_from_cube(EVEN, coord);
    if (place.row < 0 || place.row >= m_tConfig->rows || place.col < 0 || place.col >= RowLength(place.row))
        return nullptr;
    return m_tTiles[static_cast<size_t>(rowStart_[static_cast<size_t>(place.row)] + place.col)].get();
}

OffsetCoord CombatMap::Mirrored(const OffsetCoord& coord) const {
    return {RowLength(coord.row) - 1 - coord.col, coord.row};
}

Hex CombatMap::GetStartPosCoord(bool isDefend, int slot) const {
    const OffsetCoord place = MAP_INIT_POS.at(static_cast<size_t>(slot - 1));
    return roffset_to_cube(EVEN, isDefend ? Mirrored(place) : place);
}

int CombatMap::GetInitPosByCoord(bool isDefend, Point point) const {
    const OffsetCoord place = roffset_from_cube(EVEN, pixel_to_hex(m_Layout, point));
    const auto slot = std::find(MAP_INIT_POS.begin(), MAP_INIT_POS.end(), isDefend ? Mirrored(place) : place);
    return slot == MAP_INIT_POS.end() ? 0 : static_cast<int>(slot - MAP_INIT_POS.begin()) + 1;
}

HexTile* CombatMap::FindNextStep(const HexTile& from, const HexTile& to, bool flying) {
    const PathCosts& ways = FindPathCosts(to, flying);
    HexTile* step = nullptr;
    double least = HUGE_VAL;
    auto apart = [&to](const HexTile& tile) {  // squared straight-line distance, then the distance in rows
        const Hex way = hex_subtract(to.m_tCoord, tile.m_tCoord);
        return std::pair(way.q * way.q + way.q * way.r + way.r * way.r, std::abs(way.r));
    };
    for (HexTile* next : neighbors(from)) {
        if (next == &to) return nullptr;
        const double way = cost(*next, flying) + ways.costs[static_cast<size_t>(next->index)];
        if (way < least || (step && way == least && apart(*next) < apart(*step))) {
            least = way;
            step = next;
        }
    }
    return step;
}

// Finds the cost of the path to the target from every tile. All stacks that walk to the same target share the
// result.
const CombatMap::PathCosts& CombatMap::FindPathCosts(const HexTile& to, bool flying) {
    for (size_t i = 0; i < waysKnown_; ++i)
        if (ways_[i].to == to.index && ways_[i].flying == flying) return ways_[i];
    if (ways_.size() == waysKnown_) ways_.emplace_back();
    PathCosts& ways = ways_[waysKnown_++];
    ways.to = to.index;
    ways.flying = flying;
    ways.costs.assign(m_tTiles.size(), HUGE_VAL);
    ways.costs[static_cast<size_t>(to.index)] = 0;

    using Open = std::pair<double, int>;
    std::priority_queue<Open, std::vector<Open>, std::greater<Open>> open;
    open.push({0, to.index});
    while (!open.empty()) {
        const auto [way, index] = open.top();
        open.pop();
        if (way > ways.costs[static_cast<size_t>(index)]) continue;
        const HexTile& tile = *m_tTiles[static_cast<size_t>(index)];
        const double entering = &tile == &to ? 0 : cost(tile, flying);
        for (HexTile* next : neighbors(tile)) {
            double& known = ways.costs[static_cast<size_t>(next->index)];
            if (next->m_tSoldier || cost(*next, flying) <= 0 || way + entering >= known) continue;
            known = way + entering;
            open.push({known, next->index});
        }
    }
    return ways;
}

void CombatMap::Reset() {
    waysKnown_ = 0;
    for (const auto& tile : m_tTiles) tile->m_tSoldier = nullptr;
}

}  // namespace battle
