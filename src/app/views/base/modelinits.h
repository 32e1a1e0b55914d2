// Special inits for layout nodes that show data of the models:
//   "@currencygold" and so on   ShowCurrencyCounter
//   "@dropListH", "@costListH"  rows of rewards and of prices
#pragma once
#include "app/views/base/costwidgets.h"
#include "app/views/base/dropcell.h"
#include "rules/economy/costmgr.h"

void InstallModelInits();

// Shows the player's amount of a currency and keeps it up to date. `counter` contains "cyType" (icon) and
// "cyValue" (text). A tap shows where the currency can be obtained.
void ShowCurrencyCounter(engine::Widget& counter, int64_t type);

// Replaces the node's contents with a row of rewards, centred on its
// origin, or of prices, centred in the node.
void ShowDropRow(engine::Node& node, const DropList& drops, const DropLook& look = {.keepsAmount = true});
void ShowCostRow(engine::Node& node, const CostList& costs, const CostLook& look = {});
// Shows prices from the node's origin to the right. Returns their width.
float ShowCostLine(engine::Node& node, const CostList& costs, const CostLook& look, float gap,
                   float scale = 1);
// Shows prices with ShowCostRow if the layout's node has the init "@costListH", otherwise with ShowCostLine.
void ShowPrices(engine::Node& node, const CostList& costs, float gap = 15);
