#pragma once
#include "engine/node.h"
#include "rules/economy/droptypes.h"

// Shows a team's rewards as they rise from its place, one above the other and aligned to the left.
void FloatTeamDrops(engine::Node& layer, engine::Vec2 team, const DropList& drops);
