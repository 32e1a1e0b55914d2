// Lets a reward fly from a point on the screen to its icon in the currency
// bar. Rewards without such an icon show nothing.
#pragma once
#include "engine/node.h"
#include "rules/economy/droptypes.h"

void FlyDrop(const Drop& drop, engine::Vec2 source);
void PlayPurchaseAnimation(engine::Node& card,
                           const Drop& goods);  // flips the card and lets the goods fly to the bar
