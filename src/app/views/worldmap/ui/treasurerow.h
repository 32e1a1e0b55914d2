// Shows the rewards of a treasure side by side, centered in the row. `next` is where the layout has its
// second place.
#pragma once
#include "engine/node.h"
#include "rules/economy/droptypes.h"

void ShowTreasureRow(engine::Node& row, const engine::Node& next, const DropList& drops);
