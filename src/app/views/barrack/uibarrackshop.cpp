#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/views/barrack/goodsbuying.h"
#include "app/views/barrack/nodeexchange.h"
#include "app/views/barrack/shopgoods.h"
#include "app/views/base/costwidgets.h"
#include "message/shops.h"
#include "record/player.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/shopmgr.h"

using namespace engine;
using script::Value;

namespace {

// Popup with the goods of a shop, or with a list of what the barrack can offer at the player's level.
class UIBarrackShop final : public ViewBase {
    enum ListType { BARRACK_SHOP = 1, SHOP_SHOW };
    Member<Node> panelTable{*this, "panelTable"}, nodeGold{*this, "nodeGold"};
    Maybe<Node> lyRefresh{*this, "lyRefresh"};
    // `descNode` explains the list of possible offers.
    Maybe<Node> bottomNode{*this, "bottomNode"}, descNode{*this, "descNode"};
    Member<Text> refreshtime{*this, "refreshtime"}, price{*this, "price"};
    Member<Button> btnRefresh{*this, "btnRefresh"};
    Members<Button> lyTab{*this, "lyTab"};
    std::shared_ptr<ListView> list;
    std::vector<ShopGoods> offers;
    Tab tab;

    void onCreate(CallArgs args) override {  // `ListType`
        bool sells = args[0].Int(BARRACK_SHOP) == BARRACK_SHOP;
        list = AddGrid(*panelTable,
                       {.viewName = "barrack.nodeexchange",
                        .cellSize = {269, 118},
                        .update =
                            [sells](NodeExchange& cell, const script::Value& row) {
                                auto& goods = cell;
                                sells ? goods.UpdateShopItem(row) : goods.UpdateShowShopDropItem(row);
                            },
                        .touched =
                            [this, sells](const Value&, int number, NodeExchange& card) {
                                if (sells) BuyShopGoods(*this, card, offers[static_cast<size_t>(number) - 1]);
                            }});
        bottomNode->SetVisible(false);
        descNode->SetVisible(!sells);
        lyRefresh->SetVisible(sells);
        // In some layouts these parts aren't inside `lyRefresh`.
        for (const char* part : {"btnRefresh", "refText", "refreshtime", "timeDesc"})
            if (const NodePtr found = BoundNode(part)) found->SetVisible(sells);
        for (Button& button : lyTab) button.SetVisible(!sells);
        sells ? ShowGoodsForSale() : ShowPossibleOffers();
    }

    void ShowGoodsForSale() {
        TellServer(request::Shop_Request{.shop = ShopType::Souls});
        btnRefresh->OnClick([] { RefreshShop(ShopType::Souls); });
        Redraw();
    }

    void Redraw() {
        const KeepCurrent kept(*this, [this] { Redraw(); });
        offers = GoodsOfShop(ShopType::Souls);
        list->UpdateData(ListRows(offers.begin(), offers.end()));
        SetCostComp({&*nodeGold, &*price},
                    {DROP_TYPE::Currency, CURRENCY_TYPE::RMB, ShopRefreshPrice(ShopType::Souls)});
        SetLocalString(*price, ShopRefreshPrice(ShopType::Souls));
        ShowNextRefresh(*refreshtime, ShopType::Souls, WeakCallback([this] {
            AskServer(*this, request::Shop_Request{.shop = ShopType::Souls});
        }));
    }

    void ShowPossibleOffers() {
        int64_t level = PlayerRecord()->level();
        for (Button& button : lyTab)
            tab.AddTabButton(button, [this, level](int number) {
                ListRows rows;
                for (const script::Table& entry : Shops().GetShowDropAry(level, number - 1))
                    rows.emplace_back(entry);
                list->UpdateData(std::move(rows));
                list->ScrollToStart();
            });
        tab.Select(1);
    }
};

const ViewClass barrackShopView{
    "barrack.uibarrackshop", {.layout = "ui/barrack/barrack_shop.csb", .popup = true}, Make<UIBarrackShop>};

}  // namespace
