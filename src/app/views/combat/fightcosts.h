// What a fight costs: a list of {type, amount} of currencies, as the server announces it.
#pragma once
#include "app/models/cost/costmgr.h"
#include "engine/node.h"

CostList ReadFightCosts(const script::Table& list);
void ShowFightCosts(engine::Node& node, const CostList& costs);  // in one row around the node's place
