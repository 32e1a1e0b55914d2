// Shows the rewards of a treasure side by side, centered in the row. They are as far apart as `row` and
// `next`, which is the layout's place for the second reward.
#pragma once
#include "engine/node.h"
#include "rules/economy/droptypes.h"

void ShowTreasureRow(engine::Node& row, const engine::Node& next, const DropList& drops);
