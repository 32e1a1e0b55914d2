// Special inits of layouts that draw what models know:
//   "@currencygold" and so on   the player's amount, kept current; the node holds "cyType" (icon) and
//   "cyValue" (text)
//   "@dropListH", "@costListH"  rows of rewards and of prices
#pragma once
#include "app/views/base/costwidgets.h"
#include "app/views/base/dropcell.h"
#include "rules/economy/costmgr.h"

void InstallModelInits();

// What the node shows from now on, centred on its origin (rewards) or in its middle (prices).
void ShowDropRow(engine::Node& node, const DropList& drops, const DropLook& look = {.keepsAmount = true});
void ShowCostRow(engine::Node& node, const CostList& costs, const CostLook& look = {});
// Prices from the node's origin to the right; gives their width.
float ShowCostLine(engine::Node& node, const CostList& costs, const CostLook& look, float gap,
                   float scale = 1);
