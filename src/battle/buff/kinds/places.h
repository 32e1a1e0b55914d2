// Finds tiles for stacks and moves stacks to them.
#pragma once

namespace battle {

class CombatSoldier;
class HexTile;

// Returns the first neighbour, in direction order, that is passable for a walking or flying unit and empty.
// With `overDead`, a tile with a dead stack counts as empty. Tiles farther away aren't considered.
HexTile* FindFreeNeighbour(const HexTile& tile, bool flying, bool overDead, const class CombatMap& map);

// Moves the stack to the tile immediately and ends its current action.
void PlaceOnTile(CombatSoldier& soldier, HexTile& tile);

}  // namespace battle
