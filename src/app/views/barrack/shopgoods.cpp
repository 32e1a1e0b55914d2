#include "app/views/barrack/shopgoods.h"

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/listening.h"
#include "app/controls/nexttime.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedup.h"
#include "app/models/askforpayment.h"
#include "app/views/barrack/goodsbuying.h"
#include "app/views/base/dropflight.h"
#include "app/views/base/features.h"
#include "engine/engine.h"
#include "message/shops.h"
#include "record/goods.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/goods.h"
#include "rules/economy/shopmgr.h"
#include "rules/tables/localization.h"

using script::Table;

ShopGoods::ShopGoods(const PtrTo<record::shopitem>& record)
    : record(record), tmpl(Shops().GetShopItemTmplate(record->tmplId())) {
    drop = {tmpl.dropType(), tmpl.dropParam(), tmpl.dropAmount()};
    prices = GoodsPrice(tmpl, record->amount());
    isSoldOut = IsSoldOut(tmpl, record->amount());
}

ShopGoods::operator script::Value() const {
    return Table::New(
        {{"dataId", record->dataId()}, {"shopitemTmpl", tmpl}, {"buyAmount", record->amount()}});
}

PtrTo<record::shop> FindShop(int64_t type) { return OneRecord<record::shop>({.tmplId = type}); }

std::vector<ShopGoods> GoodsOfShop(int64_t type) {
    std::vector<ShopGoods> offers;
    if (auto shop = FindShop(type))
        for (const auto& goods : AllRecords<record::shopitem>({.shopId = shop->dataId()}))
            offers.emplace_back(goods);
    std::stable_sort(offers.begin(), offers.end(), [](const ShopGoods& a, const ShopGoods& b) {
        return a.record->tmplId() < b.record->tmplId();
    });
    return offers;
}

void ShowNextRefresh(engine::Node& label, int64_t shop, std::function<void()> ended) {
    const std::optional<int64_t> next = Shops().GetShopTypeNextRefreshTime(shop);
    label.SetVisible(next.has_value());
    if (next)
        CountDownToNext(
            label, [shop] { return Shops().GetShopTypeNextRefreshTime(shop).value_or(0); }, std::move(ended));
}

void RefreshShop(int64_t shop, Kept<void()> refreshed) {
    const Cost price{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, ShopRefreshPrice(shop)};
    if (!FindShop(shop) || !AskForPayment(price)) return;
    ExpectRecordChange("shopitem");
    AskServer(request::Shop_Refresh{.shop = shop}, std::move(refreshed));
    RefuseHastyNextTap();
}

static Kept<void()> PurchaseCallback(engine::Node& page, engine::Node& card, const ShopGoods& goods,
                                     std::function<void()> bought) {
    auto sold = card.WeakCallback([&card, drop = goods.drop] { PlayPurchaseAnimation(card, drop); });
    return page.WeakCallback([&page, id = goods.record->dataId(), sold, bought = std::move(bought)] {
        AskServer(page, request::Shop_Buy{.goodsId = id}, [sold, bought] {
            FloatMsg("购买成功", true);
            sold();
            if (bought) bought();
        });
    });
}

void BuyShopGoods(engine::Node& page, engine::Node& card, const ShopGoods& goods,
                  std::function<void()> bought) {
    if (goods.isSoldOut) return FloatMsg("已售完", false);
    const int64_t kind = GetRootDropType(goods.drop.type);
    const Kept<void()> buy = PurchaseCallback(page, card, goods, std::move(bought));
    if (kind == DROP_TYPE::Item || kind == DROP_TYPE::HeroSoul)
        OpenFeature("base.view.uialertitembuy", MergeInfo({goods.record, goods.tmpl}), buy);
    else
        ConfirmPayment(goods.prices, goods.drop, buy);
}

void AskToBuy(engine::Node& page, engine::Node& card, const ShopGoods& goods, std::function<void()> bought) {
    if (goods.isSoldOut) return FloatMsg("已售完", false);
    std::vector<script::Value> words;
    for (const Cost& cost : goods.prices) {
        if (!AskForPayment(cost)) return;
        words.emplace_back(cost.value);
        words.emplace_back(Currencies().GetCurrencyName(cost.param));
    }
    words.emplace_back(Drops().GetDropName(goods.drop));
    const char* question =
        goods.prices.size() > 1 ? "是否确认花费{1}{2}{3}{4}购买{5}" : "是否确认花费{1}{2}购买{3}";
    Confirm({.text = localization.TranslateWithValues(question, words),
             .ok = PurchaseCallback(page, card, goods, std::move(bought)),
             .okTitle = GetDesc("确定购买"),
             .cancelTitle = GetDesc("取消")});
}
