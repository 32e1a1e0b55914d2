// The chests of a map's exploration: one for each place of its table, the last for all of them.
#pragma once
#include <cstdint>

#include "engine/node.h"

constexpr int64_t finalChest = -1;

bool IsChestClaimed(int64_t map, int64_t chest);
bool AreAllClaimed(int64_t map);       // every place is held and its chest taken
bool IsChestReady(int64_t map);        // one may be taken now
void ShakeChest(engine::Node& chest);  // without end
