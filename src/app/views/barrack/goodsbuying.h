// What the shops of the barrack share: the purchase of several units, and what it brought.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"
#include "rules/records/record.h"

struct GoodsOffer {
    RecordPtr goods;
    int messageTag = 0;  // takes their dataId and units
    double priceFactor = 1;
};
// `bought` runs once the server has agreed, while the page still exists.
void BuyGoods(engine::Node& page, const GoodsOffer& offer, std::function<void(const Drop& reward)> bought);

// Asks the player for his consent, unless he lacks some of the price: he is told what.
void AskToPay(const CostList& price, const Drop& goods, std::function<void()> agreed);

bool IsChest(const Drop& drop);
DropList LatestRewards();             // what the server last gave
void ShowReward(const Drop& reward);  // a chest shows what was in it
