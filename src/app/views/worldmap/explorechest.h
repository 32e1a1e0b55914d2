// The chests of a map's exploration: one for each building in its table, and a final one for holding all of
// them.
#pragma once
#include <cstdint>

#include "engine/node.h"

constexpr int64_t finalChest = -1;

bool IsChestClaimed(int64_t map, int64_t chest);
bool AreAllClaimed(int64_t map);  // all buildings are held and their chests claimed, except for the final one
bool IsChestReady(int64_t map);  // a chest can be claimed now
void ShakeChest(engine::Node& chest);  // endless animation
