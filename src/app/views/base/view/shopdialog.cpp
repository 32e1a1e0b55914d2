#include "app/views/base/view/shopdialog.h"

#include "app/controls/component/qualityutil.h"
#include "app/controls/component/secondaryview.h"
#include "app/controls/component/texthelpers.h"
#include "app/models/currency/currencywidgets.h"
#include "app/models/drop/dropwidgets.h"
#include "app/models/item/itemwidgets.h"
#include "engine/palette.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/shopmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

void ShopDialog::ShowGoods(const script::Value& shopItem) {
    script::Table goods = Shops().GetShopItemTmplate(shopItem["tmplId"].Int());
    bought_ = static_cast<int>(shopItem["amount"].Int());
    mayBuy_ = static_cast<int>(shopItem["buyAmount"].Int());
    unlimited_ = goods.Int("buyAmount") == 0;
    script::Table prices = goods.Sub("cost");
    for (int i = 1; i <= prices.Length(); ++i) prices_.push_back(prices.Sub(i));

    int64_t type = goods.Int("dropType"), param = goods.Int("dropParam");
    if (type == DROP_TYPE::Item) {
        script::Table item = Items().GetItemTemplate(param);
        SetItemInfo(param, {}, {&*ndIcon, nullptr, &*lbName, &*imgQuality});
        SetTextQuality(*lbName, static_cast<int>(item.Int("quality")));
        lbDesc->SetText(ApplyDesc(item.Text("desc")));
    } else if (type == DROP_TYPE::HeroSoul) {
        SetDrop({type, param, goods.Number("dropAmount")}, {&*ndIcon, nullptr, &*lbName, &*imgQuality});
        SetTextQuality(*lbName, static_cast<int>(Heroes().GetHeroTemplate(param).Int("quality")));
        lbDesc->SetText(GetDesc("收集足够的魂石可以在【英雄】界面【英雄谱】中合成该英雄"));
    }
    btClose->OnClick([this] { CloseSecondaryView(*this); });
}

int ShopDialog::Limit() const { return unlimited_ ? 99 : std::max(0, mayBuy_ - bought_); }

// Each one is rounded up by itself.
double ShopDialog::Total(const script::Table& price, int count) const {
    double total = 0;
    for (int i = 0; i < count; ++i)
        total += std::ceil((price.Number("cyValue") + price.Number("valueGrow") * (bought_ + i)) * priceFactor);
    return total;
}

void ShopDialog::ShowPrices(int count) {
    for (int i = 1; i <= cost.Count(); ++i) {
        bool exists = i <= static_cast<int>(prices_.size());
        cost[i].Root().SetVisible(exists);
        if (!exists) continue;
        const script::Table& price = prices_[static_cast<size_t>(i - 1)];
        double total = Total(price, count);
        SetCurrency(price.Int("cyType"), total, {&*cost[i].ndType, &*cost[i].lbVal});
        bool canPay = Currencies().CheckCurrency(price.Int("cyType"), total);
        cost[i].lbVal->SetTextColor(canPay ? PaletteColor("cream") : Color{255, 64, 64});
    }
}

int ShopDialog::Affordable(int most) const {
    for (const script::Table& price : prices_)
        while (most > 0 && !Currencies().CheckCurrency(price.Int("cyType"), Total(price, most))) --most;
    return most;
}

bool ShopDialog::CanPay(int count) const {
    return std::all_of(prices_.begin(), prices_.end(), [&](const script::Table& price) {
        return CostMgr::CheckCost(DROP_TYPE::Currency, price.Int("cyType"), Total(price, count), true).ok;
    });
}
