// Special inits of layouts that draw what models know:
//   "@currencygold" and so on   ShowPurse
//   "@dropListH", "@costListH"  rows of rewards and of prices
#pragma once
#include "app/views/base/costwidgets.h"
#include "app/views/base/dropcell.h"
#include "rules/economy/costmgr.h"

void InstallModelInits();

// What the player has of a currency, kept current; the counter holds "cyType" (icon) and "cyValue" (text). A tap tells where it comes
// from.
void ShowPurse(engine::Widget& counter, int64_t type);

// What the node shows from now on, centred on its origin (rewards) or in its middle (prices).
void ShowDropRow(engine::Node& node, const DropList& drops, const DropLook& look = {.keepsAmount = true});
void ShowCostRow(engine::Node& node, const CostList& costs, const CostLook& look = {});
// Prices from the node's origin to the right; gives their width.
float ShowCostLine(engine::Node& node, const CostList& costs, const CostLook& look, float gap,
                   float scale = 1);
// The one or the other: layouts that want prices in the middle say "@costListH".
void ShowPrices(engine::Node& node, const CostList& costs, float gap = 15);
