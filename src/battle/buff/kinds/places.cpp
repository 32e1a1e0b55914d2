#include "battle/buff/kinds/places.h"

#include "battle/field.h"
#include "battle/map.h"
#include "battle/soldier.h"

namespace battle {

HexTile* FindFreeNeighbour(const HexTile& tile, bool flying, bool overDead, const CombatMap& map) {
    for (HexTile* next : map.neighbors(tile)) {
        const bool free = !next->m_tSoldier || (overDead && next->m_tSoldier->IsDead());
        if (free && map.cost(*next, flying) > 0) return next;
    }
    return nullptr;
}

void PlaceOnTile(CombatSoldier& soldier, HexTile& tile) {
    tile.SetSoldier(&soldier);
    soldier.field->ShapeChange();
    soldier.SetPosition(hex_to_pixel(soldier.field->m_tMap->m_Layout, tile.m_tCoord), false);
    soldier.SwitchStatus(UNIT_STATUS::WAIT);
}

}  // namespace battle
