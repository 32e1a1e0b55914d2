// What a fight costs: a list of {type, amount} of currencies, as the server announces it.
#pragma once
#include "engine/node.h"
#include "rules/economy/costmgr.h"

CostList ReadFightCosts(const script::Table& list);
void ShowFightCosts(engine::Node& node, const CostList& costs);  // in one row around the node's place
