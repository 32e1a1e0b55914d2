#pragma once
#include "engine/node.h"
#include "rules/economy/droptypes.h"

// What a team has won rises over its place, one reward above the other, with their left edges in line.
void FloatTeamDrops(engine::Node& layer, engine::Vec2 team, const DropList& drops);
