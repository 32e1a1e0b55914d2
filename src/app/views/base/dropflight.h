// A reward flies from a point of the screen to its place on the bars. Kinds that have none show nothing.
#pragma once
#include "engine/node.h"
#include "rules/economy/droptypes.h"

void FlyDrop(const Drop& drop, engine::Vec2 source);
void ShowSold(engine::Node& card, const Drop& goods);  // the card turns over, and what was on it flies
