#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/views/barrack/goodsbuying.h"
#include "app/views/barrack/nodeexchange.h"
#include "app/views/barrack/shopgoods.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/currencywidgets.h"
#include "message/shops.h"
#include "record/goods.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/goods.h"
#include "rules/economy/shopmgr.h"

using namespace engine;
using script::Table;
using script::Value;

namespace {

// Goods that the barrack sells for soldierium.
class UIBarrackdrawExchange final : public ViewBase {
    Member<Node> panelHeroTable{*this, "panelHeroTable"}, nodeGold{*this, "nodeGold"};
    Member<Text> refreshtime{*this, "refreshtime"}, price{*this, "price"};
    Member<Button> btnRefresh{*this, "btnRefresh"};
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        TellServer(request::Shop_Request{.shop = ShopType::Exchange});
        btnRefresh->SetVisible(true);
        btnRefresh->OnClick(
            [this] { RefreshShop(ShopType::Exchange, WeakCallback([this] { list->ScrollToStart(); })); });
        list = AddGrid(*panelHeroTable,
                       {.viewName = "barrack.nodeexchange",
                        .cellSize = {280, 118},
                        .update = [](NodeExchange& cell, const Value& goods) { cell.UpdateShopItem(goods); },
                        .touched = [this](const Value& goods, int, NodeExchange& card) { Buy(goods, card); },
                        .appearDelay = 1 / 6.0});
        onUpdate();
    }

    static PtrTo<record::shop> ExchangeShop() {
        return OneRecord<record::shop>({.tmplId = ShopType::Exchange});
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        ShowNextRefresh(*refreshtime, ShopType::Exchange, [this] { RequestGoods(); });
        SetCurrency(CURRENCY_TYPE::RMB, 0, {.icon = &*nodeGold});
        SetLocalString(*price, ShopRefreshPrice(ShopType::Exchange));
        auto shop = ExchangeShop();
        if (!shop) return;
        ListRows rows;
        for (const auto& goods : AllRecords<record::shopitem>({.shopId = shop->dataId()})) {
            int64_t id = goods->tmplId(), bought = goods->amount();
            rows.push_back(Table::New({{"tmplId", id},
                                       {"id", id},
                                       {"dataId", goods->dataId()},
                                       {"record", goods},
                                       {"shopid", ShopType::Exchange},
                                       {"buyAmount", bought},
                                       {"amount", bought},
                                       {"shopitemTmpl", Shops().GetShopItemTmplate(id)}}));
        }
        std::stable_sort(rows.begin(), rows.end(),
                         [](const Value& a, const Value& b) { return a["id"].Int() < b["id"].Int(); });
        list->UpdateData(std::move(rows));
    }

    void RequestGoods() {
        AskServer(*this, request::Shop_Request{.shop = ShopType::Exchange},
                  [this] { list->ScrollToStart(); });
    }

    void Buy(const Value& goods, Node& card) {
        BuyGoods(*this, goods["record"].As<record::shopitem>(), 1,
                 [flip = card.WeakCallback([&card] { Flip(card); })](const Drop& reward) {
                     flip();
                     ShowReward(reward);
                 });
    }
};

const ViewClass barrackdrawExchangeView{"barrack.uibarrackdrawexchange",
                                        {.layout = "ui/barrack/barrack_draw_exchange.csb"},
                                        Make<UIBarrackdrawExchange>};

}  // namespace
