// Goods of a shop's list as the player can buy them now: their prices rise with every purchase.
#pragma once
#include "engine/node.h"
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/goods.h"
#include "rules/records/records.h"

struct ShopGoods {
    RecordPtr record;
    script::Table tmpl;
    Drop drop;
    CostList prices;
    bool isSoldOut;

    explicit ShopGoods(const RecordPtr& record);
    operator script::Value() const;  // for the cells of lists: {dataId, shopitemTmpl, buyAmount}
};
RecordPtr ShopOf(int64_t type);
std::vector<ShopGoods> GoodsOfShop(int64_t type);  // by template
// Until the shop has new goods; nothing for one without hours.
void ShowNextRefresh(engine::Node& label, int64_t shop, std::function<void()> ended = nullptr);

void RefreshShop(int64_t shop, std::function<void()> refreshed = nullptr);  // for its price

// One unit, after a question; items and souls are looked at first. Refusals float; the card shows that it was sold; `bought`
// runs while the page still exists.
void BuyShopGoods(engine::Node& page, engine::Node& card, const ShopGoods& goods,
                  std::function<void()> bought = nullptr);
void AskToBuy(engine::Node& page, engine::Node& card, const ShopGoods& goods,
              std::function<void()> bought);  // the question alone
