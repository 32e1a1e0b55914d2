#include "app/views/barrack/goodsbuying.h"

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "app/models/askforpayment.h"
#include "app/views/base/features.h"
#include "config/equipment.h"
#include "config/shops.h"
#include "message/shops.h"
#include "record/goods.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/shopmgr.h"
#include "rules/records/mergeinfo.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"

using namespace engine;

static TqrNetMsg PurchaseRequest(const Record& goods, int64_t units) {
    if (goods.tag() == "barrackItem")
        return request::BarrackShop_ItemBuy{.goodsId = goods.dataId(), .amount = units};
    return request::Shop_Buy{.goodsId = goods.dataId(), .amount = units};
}

void BuyGoods(Node& page, const RecordPtr& goods, double priceFactor,
              std::function<void(const Drop&)> bought) {
    const config::shopitem tmpl = Shops().GetShopItemTmplate(goods->Int("tmplId"));
    auto confirmed = page.WeakCallback([goods, tmpl, bought = std::move(bought), &page](int64_t units) {
        const Drop reward{tmpl.dropType(), tmpl.dropParam(), tmpl.dropAmount() * units};
        const auto taken = page.WeakCallback([bought, reward] { bought(reward); });
        AskServer(page, PurchaseRequest(*goods, units),
                  [taken, isChest = IsChest(reward), isOpen = ChangedSinceNow("tempdrop")] {
                      isChest ? AwaitRecords(isOpen, taken, WaitMode::PlayerWaits) : taken();
                  });
    });
    OpenFeature(
        "base.view.uialertitembuybarrack", MergeInfo({goods, tmpl}),
        [confirmed](CallArgs args) { confirmed(args[0].Int()); }, priceFactor);
}

void ConfirmPayment(const CostList& price, const Drop& goods, Kept<void()> confirmed) {
    if (!AskForPayment(price)) return;
    std::string text;
    for (const Cost& cost : price)
        text += (text.empty() ? "" : ",") +
                GetDesc("{1}{2}", cost.value, Currencies().GetCurrencyName(cost.param));
    Confirm({.text = GetDesc("是否确认花费{1}购买{2}", text, Drops().GetDropName(goods)),
             .ok = std::move(confirmed),
             .okTitle = GetDesc("确定购买"),
             .cancelTitle = GetDesc("取消")});
}

bool IsChest(const Drop& drop) {
    return GetRootDropType(drop.type) == DROP_TYPE::Item &&
           Items().GetItemTemplate(drop.param).type() == ItemManager::Tp_Treasure;
}

DropList LatestRewards() {
    DropList drops;
    for (const auto& row : AllRecords<record::tempdrop>())
        drops.emplace_back(row->droptype(), row->dropparam(), row->dropamount());
    return drops;
}

void ShowReward(const Drop& reward) {
    if (IsChest(reward))
        OpenFeature("bag.uibagget", ToValue(LatestRewards()));
    else
        OpenFeature("activity.uiactivityget", ToValue({reward}));
}
