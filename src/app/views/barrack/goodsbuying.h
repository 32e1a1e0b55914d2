// Functions shared by the barrack's shops, for buying several units and showing what was bought.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/names/goods.h"
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"
#include "rules/records/record.h"

// Asks how many units of a "shopitem" or "barrackItem" to buy, then sends the purchase. `bought` runs after the
// server has accepted it, unless the page has been closed.
void BuyGoods(engine::Node& page, const RecordPtr& goods, double priceFactor,
              std::function<void(const Drop& reward)> bought);

// Asks the player to confirm a purchase. If they can't pay, tells them what is missing instead.
void ConfirmPayment(const CostList& price, const Drop& goods, Kept<void()> confirmed);

bool IsChest(const Drop& drop);
DropList LatestRewards();  // contents of the last opened chest
void ShowReward(const Drop& reward);  // shows the contents of a chest instead of the chest
