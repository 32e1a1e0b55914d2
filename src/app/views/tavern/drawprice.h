// Prices of recruitments, for the tavern's screens and for statistics.
#pragma once
#include "engine/node.h"
#include "rules/economy/cost.h"

double SingleDrawPrice(int style);  // without coupons and discounts, for statistics
// Premium draws cost coupons if the player has enough of them, otherwise CURRENCY_TYPE::RMB. Other draws cost
// crystals. Free draws aren't considered.
Cost DrawPrice(int style, int amount);
bool IsDrawFree(int style, int amount);
// Shows the price in the middle of the node, or around the node's position if it has no size.
void ShowDrawPrice(engine::Node& node, int style, int amount);
