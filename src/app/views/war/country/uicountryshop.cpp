#include "app/controls/askserver.h"
#include "app/controls/dotscript.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/tab.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/barrack/goodsbuying.h"
#include "app/views/barrack/shopgoods.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "message/shops.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/shopmgr.h"

using namespace engine;
using script::Table;

namespace {

struct Slot : Scope {
    Member<Text> lbName{*this, "lbName"}, lbAmt{*this, "lbAmt"};
    Member<Widget> lyIcon{*this, "lyIcon"};
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
    Members<PricePlace> lyCost{*this, "lyCost"};
    Member<Button> btBuy{*this, "btBuy"};
};

// Goods that the server replaces at fixed hours, or when the player pays gold.
class UICountryShop final : public ViewBase {
    Member<Node> lyRefresh{*this, "lyRefresh"}, ndRefreshIcon{*this, "ndRefreshIcon"};
    Member<Text> lbTime{*this, "lbTime"}, lbRefreshPrice{*this, "lbRefreshPrice"};
    Member<Button> btRefresh{*this, "btRefresh"};
    Members<Slot> lyGoods{*this, "lyGoods"};
    int64_t type = 0;

    void onCreate(CallArgs args) override {  // args: kind of shop
        type = args[0].Int(ShopType::Country);
        Request();
        btRefresh->OnClick([this] { RefreshShop(type); });
        Redraw();
        RegisterGuidePlace(*this, "goods", [this](int64_t) {  // the first offer that the player can pay
            const std::vector<ShopGoods> offers = GoodsOfShop(type);
            for (size_t i = 0; i < offers.size() && static_cast<int>(i) < lyGoods.Count(); ++i)
                if (CostMgr::CanPay(offers[i].prices))
                    return GuidePlace{lyGoods[static_cast<int>(i) + 1].btBuy->Self()};
            return GuidePlace{};
        });
    }

    void Request() { TellServer(request::Shop_Request{.shop = type}); }

    void Redraw() {
        const KeepCurrent kept(*this, [this] { Redraw(); });
        ShowInPlaces(lyGoods, GoodsOfShop(type),
                     [this](Slot& slot, const ShopGoods& goods) { Fill(slot, goods); });
        SetCostComp({&*ndRefreshIcon, &*lbRefreshPrice},
                    {DROP_TYPE::Currency, CURRENCY_TYPE::RMB, ShopRefreshPrice(type)});
        lyRefresh->SetVisible(!OneRecord<record::lsTempData>({.type = 2, .param = 2}));
        ShowNextRefresh(*lbTime, type, [this] { Request(); });
    }

    void Fill(Slot& slot, const ShopGoods& goods) {
        SetDrop(goods.drop, {.icon = &*slot.ndIcon,
                             .amount = &*slot.lbAmt,
                             .name = &*slot.lbName,
                             .quality = &*slot.imgQuality,
                             .click = &*slot.lyIcon});
        slot.lbName->SetTextColor(slot.imgQuality->Tint());
        ShowInPlaces(slot.lyCost, goods.prices,
                     [](PricePlace& place, const Cost& price) { place.Show(price); });
        slot.btBuy->OnClick([this, &slot, goods] { BuyShopGoods(*this, slot.Root(), goods); });
    }
};

const ViewClass countryShopView{
    "war.country.uicountryshop", {.layout = "ui/country/shop.csb"}, Make<UICountryShop>};

// The dot shows until the player has looked at the goods of the day's last refresh.
const ViewDot countryShopDot{
    "war.country.uicountryshop", [] {
        auto shop = FindShop(ShopType::Country);
        auto next = Shops().GetShopTypeNextRefreshTime(ShopType::Country);
        if (!OneRecord<record::warjoiner>({.warPlayerId = PlayerId()}) || !shop || !next) return false;
        int64_t last = 0, seen = shop->viewOpenTime();
        for (int hour : Shops().GetShopTypeRefreshTimeAll(ShopType::Country))
            if (!IsInFuture(TodayAt(hour) + 1)) last = std::max(last, TodayAt(hour));
        return !(last < seen && seen < *next);
    }};
const DotModule<"war.country.uicountryshop"> countryShopModule{"UICountryShop", "IsDot"};

}  // namespace
