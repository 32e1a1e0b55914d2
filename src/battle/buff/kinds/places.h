// Tiles that a stack can be put on.
#pragma once

namespace battle {

class CombatSoldier;
class HexTile;

// The first neighbour, in direction order, that a walking or flying unit can stand on and that holds nobody
// (or, when allowed, only a dead stack). Tiles farther away are never looked at.
HexTile* FreeNeighbour(const HexTile& tile, bool flying, bool overDead, const class CombatMap& map);

// Puts the stack on the tile at once; whatever it was doing ends.
void Place(CombatSoldier& soldier, HexTile& tile);

}  // namespace battle
