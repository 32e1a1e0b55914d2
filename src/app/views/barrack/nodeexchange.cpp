#include "app/views/barrack/nodeexchange.h"

#include "app/controls/colorutil.h"
#include "app/views/barrack/goodsbuying.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "app/views/base/itemwidgets.h"
#include "config/shops.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/goods.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

using engine::Node;
using script::Table;
using script::Value;

void NodeExchange::ShowItem(int64_t item) {
    lbAmount->SetVisible(false);
    SetItemInfo(item, {}, {&*nodeIcon, nullptr, &*labelName, &*imgQuality});
}

void NodeExchange::onCreate(CallArgs) {
    btnGoods->SetSwallowTouches(false);
    for (Node* part : {&*imgEmpty, &*showDesc, static_cast<Node*>(&*showType)}) part->SetVisible(false);
}

void NodeExchange::ShowPrice(bool shows) {
    for (Node* part : {&*nodePrice, &*iconPrice, static_cast<Node*>(&*labelPrice)}) part->SetVisible(shows);
}

void NodeExchange::Update(const config::badge& badge) {
    ShowItem(badge.id());
    ShowPrice(true);
    SetCostComp({&*iconPrice, &*labelPrice}, {DROP_TYPE::Currency, CURRENCY_TYPE::Soldierium, badge.price()});
}

void NodeExchange::UpdateShopItem(const Value& goods) {
    const config::shopitem tmpl = goods["shopitemTmpl"].AsTable();
    const int64_t bought = goods["buyAmount"].Int();
    const Cost price = GoodsPrice(tmpl, bought).at(0);
    SetDrop({tmpl.dropType(), tmpl.dropParam(), tmpl.dropAmount()},
            {&*nodeIcon, &*lbAmount, &*labelName, &*imgQuality});
    SetCostComp({&*iconPrice, &*labelPrice}, price);
    const bool isSoldOut = IsSoldOut(tmpl, bought);
    ShowPrice(!isSoldOut);
    imgEmpty->SetVisible(isSoldOut);
    for (Node* part : {static_cast<Node*>(&*btnGoods), static_cast<Node*>(&*lyIcon)})
        GrayNode(*part, isSoldOut);
}

void NodeExchange::UpdateShowShopDropItem(const Value& drop) {
    static const char* const powers[] = {"低", "中", "高"};
    int64_t item = drop["tmplId"].Int(), power = drop["power"].Int();
    btnGoods->SetEnabled(false);
    ShowPrice(false);
    showDesc->SetVisible(true);
    showType->SetVisible(true);
    showType->SetText(GetDesc(powers[power == 1 || power == 2 ? power - 1 : 2]));
    ShowItem(item);
    lyIcon->OnClick([this, item] {
        OpenHint(*lyIcon, HintSide::Up, "hint.hintcost",
                 Table::New({{"type", DROP_TYPE::Item}, {"param", item}, {"value", 1}}));
    });
}

namespace {
const ViewClass nodeExchangeView{
    "barrack.nodeexchange", {.layout = "ui/barrack/barrack_exchange_node.csb"}, Make<NodeExchange>};
}
