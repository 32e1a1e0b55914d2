#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/barrack/goodsbuying.h"
#include "app/views/barrack/nodeexchange.h"
#include "app/views/barrack/shopgoods.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/dropwidgets.h"
#include "message/shops.h"
#include "record/goods.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/shopmgr.h"

using namespace engine;
using script::Value;

namespace {

constexpr int64_t firstSpecial = 10000;

// Goods with a price in up to two currencies.
class UINationMainShopNode final : public ViewBase {
    Member<Node> nodeIcon{*this, "nodeIcon"};
    Maybe<Node> imgQuality{*this, "imgQuality"};
    Member<Text> labelName{*this, "labelName"};
    Members<PricePlace> lyCost{*this, "lyCost"};
    // Some layouts have these instead of `lyCost`.
    Maybe<Node> iconPriceLeft{*this, "iconPriceLeft"}, iconPriceRight{*this, "iconPriceRight"};
    Maybe<Text> labelPriceLeft{*this, "labelPriceLeft"}, labelPriceRight{*this, "labelPriceRight"};

  public:
    Member<Widget> btnPanel{*this, "btnPanel"};
    void UpdateShopItem(const ShopGoods& goods) {
        SetDrop(goods.drop, {.icon = &*nodeIcon, .name = &*labelName, .quality = &*imgQuality});
        ShowInPlaces(lyCost, goods.prices, [](PricePlace& place, const Cost& price) { place.Show(price); });
        if (labelPriceLeft && !goods.prices.empty())
            SetCostComp({&*iconPriceLeft, &*labelPriceLeft}, goods.prices[0]);
        if (labelPriceRight && goods.prices.size() > 1)
            SetCostComp({&*iconPriceRight, &*labelPriceRight}, goods.prices[1]);
    }
};

class UINationMainShop final : public ViewBase {
    Member<Node> panelTable{*this, "panelTable"};
    Member<Text> refreshtime{*this, "refreshtime"};
    Members<Node> bottomNode{*this, "bottomNode"};
    std::shared_ptr<ListView> list;
    std::vector<ShopGoods> offers;
    std::vector<std::shared_ptr<UINationMainShopNode>> special;
    int64_t shop = ShopType::Country;

    void onCreate(CallArgs args) override {  // shop type
        shop = args[0].Int(ShopType::Country);
        for (Node& place : bottomNode) {
            special.push_back(std::static_pointer_cast<UINationMainShopNode>(
                AppStatic->createView("barrack.uinationmainshopnode")));
            PutInto(place, special.back());
            place.SetVisible(false);
        }
        list = AddGrid(
            *panelTable,
            {.viewName = "barrack.nodeexchange",
             .cellSize = {269, 118},
             .update = [](NodeExchange& cell, const Value& goods) { cell.UpdateShopItem(goods); },
             .touched = [this](const Value&, int number,
                               NodeExchange& card) { Buy(card, offers[static_cast<size_t>(number) - 1]); }});
        ShowNextRefresh(*refreshtime, shop, [this] { RequestGoods(); });
        RequestGoods();
    }

    void RequestGoods() {
        AskServer(*this, request::Shop_Request{.shop = shop}, [this] { Redraw(); });
    }

    void Buy(Node& card, const ShopGoods& goods) {
        AskToBuy(*this, card, goods, [this] { Redraw(); });
    }

    void Redraw() {
        const KeepCurrent kept(*this, [this] { Redraw(); });
        offers = GoodsOfShop(shop);
        auto firstOfSpecial = std::find_if(offers.begin(), offers.end(), [](const ShopGoods& goods) {
            return goods.record->tmplId() >= firstSpecial;
        });
        std::vector<ShopGoods> dear(firstOfSpecial, offers.end());
        offers.erase(firstOfSpecial, offers.end());
        list->UpdateData(ListRows(offers.begin(), offers.end()));
        ShowInPlaces(bottomNode, dear, [this](Node&, const ShopGoods& goods, int number) {
            UINationMainShopNode& card = *special[static_cast<size_t>(number - 1)];
            card.UpdateShopItem(goods);
            card.btnPanel->OnClick([this, &card, goods] { Buy(card, goods); });
        });
    }
};

const ViewClass nationMainShopNodeView{"barrack.uinationmainshopnode",
                                       {.layout = "ui/campaign_battle/nation/nation_main_shop_node.csb"},
                                       Make<UINationMainShopNode>};
const ViewClass nationMainShopView{"barrack.uinationmainshop",
                                   {.layout = "ui/campaign_battle/nation/nation_main_shop.csb"},
                                   Make<UINationMainShop>};

}  // namespace
