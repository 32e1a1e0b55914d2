// What a recruitment costs, as the tavern's screens show and report it.
#pragma once
#include "engine/node.h"
#include "rules/economy/cost.h"

double PriceOfOne(int style);  // without coupons and rebates: what reports name
// Coupons while the player has enough of them, else gold. The free one isn't looked at.
Cost DrawPrice(int style, int amount);
bool IsDrawFree(int style, int amount);
void ShowDrawPrice(engine::Node& node, int style, int amount);  // in the middle of an area, around a point
