// The price of a fight. The server sends it as a list of {type, amount} with currencies.
#pragma once
#include "engine/node.h"
#include "rules/economy/costmgr.h"

CostList ReadFightCosts(const script::Table& list);
void ShowFightCosts(engine::Node& node, const CostList& costs);  // a row centred on the node
