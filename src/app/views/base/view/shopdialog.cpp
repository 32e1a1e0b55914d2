#include "app/views/base/view/shopdialog.h"

#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/markup.h"
#include "app/controls/popup.h"
#include "app/controls/qualityutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/signalcolors.h"
#include "app/controls/usedplaces.h"
#include "app/models/askforpayment.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/itemwidgets.h"
#include "config/equipment.h"
#include "config/heroes.h"
#include "config/shops.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/goods.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/shopmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"

using namespace engine;

void ShopDialog::ShowGoods(const script::Value& shopItem) {
    const config::shopitem goods = goods_ = Shops().GetShopItemTmplate(shopItem["tmplId"].Int());
    bought_ = static_cast<int>(shopItem["amount"].Int());
    mayBuy_ = static_cast<int>(shopItem["buyAmount"].Int());
    unlimited_ = goods.buyAmount() == 0;

    int64_t type = goods.dropType(), param = goods.dropParam();
    if (type == DROP_TYPE::Item) {
        config::item item = Items().GetItemTemplate(param);
        SetItemInfo(param, {}, {&*ndIcon, nullptr, &*lbName, &*imgQuality});
        SetTextQuality(*lbName, item.quality());
        lbDesc->SetText(ApplyDesc(item.desc()));
    } else if (type == DROP_TYPE::HeroSoul) {
        SetDrop({type, param, goods.dropAmount()}, {&*ndIcon, nullptr, &*lbName, &*imgQuality});
        SetTextQuality(*lbName, Heroes().GetHeroTemplate(param).quality());
        lbDesc->SetText(GetDesc("收集足够的魂石可以在【英雄】界面【英雄谱】中合成该英雄"));
    }
    btClose->OnClick([this] { CloseSecondaryView(*this); });
    if (const RecordPtr offer = shopItem.As<Record>())  // close the dialog when the offer changes
        ListenPlayerDataChange(*this, {offer->tag()}, [this, offer, id = shopItem["tmplId"].Int()] {
            const RecordPtr now = GetRecord(offer->tag(), offer->dataId());
            if (!now || now->Int("tmplId") != id || now->Int("amount") != bought_) CloseSecondaryView(*this);
        });
}

int ShopDialog::UnitsLeft() const { return unlimited_ ? 99 : std::max(0, mayBuy_ - bought_); }

CostList ShopDialog::TotalPrice(int count) const { return GoodsPrice(goods_, bought_, count, priceFactor); }

void ShopDialog::ShowPrices(int count) {
    const KeepCurrent kept(*this, [this, count] { ShowPrices(count); });
    const CostList totals = TotalPrice(count);
    ShowInPlaces(cost, totals, [](Price& place, const Cost& total) {
        SetCurrency(total.param, total.value, {&*place.ndType, &*place.lbVal});
        if (!place.own) place.own = place.lbVal->TextColor();
        place.lbVal->SetSignalColor(CostMgr::CanPay({total}) ? *place.own : lackingColor);
    });
    CenterWithParent(NodesOf(cost));
}

int ShopDialog::AffordableCount(int most) const {
    while (most > 0 && !CostMgr::CanPay(TotalPrice(most))) --most;
    return most;
}

bool ShopDialog::AskForPrice(int count) const { return AskForPayment(TotalPrice(count)); }
