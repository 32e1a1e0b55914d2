// The rewards of a treasure, side by side around the middle of the row; `next` stands where a second one
// would.
#pragma once
#include "engine/node.h"
#include "rules/economy/droptypes.h"

void ShowTreasureRow(engine::Node& row, const engine::Node& next, const DropList& drops);
