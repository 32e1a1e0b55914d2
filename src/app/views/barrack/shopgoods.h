// Goods of a shop with their current price, which rises with every purchase.
#pragma once
#include "config/shops.h"
#include "engine/node.h"
#include "record/names/goods.h"
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/goods.h"
#include "rules/records/records.h"

struct ShopGoods {
    PtrTo<record::shopitem> record;
    config::shopitem tmpl;
    Drop drop;
    CostList prices;
    bool isSoldOut;

    explicit ShopGoods(const PtrTo<record::shopitem>& record);
    operator script::Value() const;  // for the cells of lists: {dataId, shopitemTmpl, buyAmount}
};
PtrTo<record::shop> FindShop(int64_t type);
std::vector<ShopGoods> GoodsOfShop(int64_t type);  // sorted by template id
// Shows the time until the shop has new goods. Hides the label if the shop has no fixed refresh times.
void ShowNextRefresh(engine::Node& label, int64_t shop, std::function<void()> ended = nullptr);

void RefreshShop(int64_t shop, Kept<void()> refreshed = nullptr);  // paid by the player

// Buys one unit after a confirmation, which shows details for items and souls. Errors are shown as floating
// messages. On success `card` is marked as sold, and `bought` runs unless the page has been closed.
void BuyShopGoods(engine::Node& page, engine::Node& card, const ShopGoods& goods,
                  std::function<void()> bought = nullptr);
void AskToBuy(engine::Node& page, engine::Node& card, const ShopGoods& goods,
              std::function<void()> bought);  // like BuyShopGoods, but the confirmation never shows details
