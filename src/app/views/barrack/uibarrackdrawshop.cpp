#include <cmath>

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/floatlater.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/nexttime.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/askforpayment.h"
#include "app/views/barrack/goodsbuying.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "app/views/hero/uiherohead.h"
#include "config/equipment.h"
#include "config/heroes.h"
#include "config/shops.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "message/shops.h"
#include "record/goods.h"
#include "rules/economy/barrackrefresh.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/goods.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/shopmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;
using script::Table;
using script::Value;

namespace {

constexpr int64_t keeper = 513;

struct GoodsSlot : Scope {
    Member<Widget> lyBg{*this, "lyBg"};
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"}, imgEmpty{*this, "imgEmpty"},
        lySale{*this, "lySale"};
    Member<Text> lbName{*this, "lbName"}, lbAmt{*this, "lbAmt"}, lbSale{*this, "lbSale"};
    Members<PricePlace> lyCost{*this, "lyCost"};
};

struct CardPanel : Scope {
    Maybe<Button> btMonCard{*this, "btMonCard"};
};

// The item's chest layout for the opening animation, or "" if it has none.
std::string ChestLook(const Drop& drop) {
    static const std::map<std::string, std::string> looks{
        {"162", "tong"}, {"163", "yin"}, {"164", "jin"}, {"168", "f"}};
    if (drop.type != DROP_TYPE::Item || !IsChest(drop)) return {};
    auto look = looks.find(Items().GetItemTemplate(drop.param).icon());
    return look == looks.end() ? std::string() : look->second;
}

void ShowPurchasedReward(const Node& shop, const Drop& reward) {
    auto show = shop.WeakCallback([&shop, reward] {
        ShowReward(reward);
        FloatAfterPopups(shop, "购买成功");
    });
    std::string look = ChestLook(reward);
    if (look.empty()) return show();
    AppStatic->createView("bag.uidropboxopen", "ui/barrack/barrack_draw_baoxiang_" + look + ".csb",
                          ToValue(LatestRewards()), [show](CallArgs) { show(); });
}

// The goods of the barrack, which change every day.
class UIBarrackDrawShop final : public ViewBase {
    PlacesInOrder<GoodsSlot> lyShopItem{*this, "lyShopItem"};
    Members<CardPanel> ndMonCard{*this, "ndMonCard"};
    Member<Text> rareRefreshTime{*this, "rareRefreshTime"}, lbRefreshTime{*this, "lbRefreshTime"},
        lbCostVal{*this, "lbCostVal"};
    Member<Node> ndCostIcon{*this, "ndCostIcon"};
    Member<Button> btRefresh{*this, "btRefresh"}, gotoViewBag{*this, "gotoViewBag"};
    Maybe<Node> ndHero{*this, "ndHero"};
    int64_t shop = 0;
    double priceFactor = 1;

    void onCreate(CallArgs args) override {  // shop type
        shop = args[0].Int();
        for (GoodsSlot& slot : lyShopItem) slot.Root().SetVisible(false);
        for (CardPanel& panel : ndMonCard) panel.Root().SetVisible(false);
        RequestGoods();
        Redraw();
        CountDownToNext(*rareRefreshTime,
                        [] { return BarrackRefresh::GetNextRefreshTime(BarrackRefresh::rare); });
        CountDownToNext(
            *lbRefreshTime, [] { return BarrackRefresh::GetNextRefreshTime(BarrackRefresh::daily); },
            [this] { RequestGoods(); });
        SetCostComp({&*ndCostIcon, &*lbCostVal}, {DROP_TYPE::Currency, CURRENCY_TYPE::RMB, RefreshCost()});
        btRefresh->OnClick([this] { Refresh(); });
        ndMonCard[1].btMonCard->OnClick([] { OpenFeature("activity.uiactivitymain", "card"); });
        gotoViewBag->OnClick([] { OpenFeature("bag.uibag", 2); });
        if (ndHero) ShowHeroFigure(*ndHero, Heroes().GetHeroTemplate(keeper));
    }

    void RequestGoods() { TellServer(request::BarrackShop_Request{.shop = shop}); }
    double RefreshCost() const { return Shops().GetShopTmpl(shop).refreshCost(); }

    void Redraw() {
        const KeepCurrent kept(*this, [this] { Redraw(); });
        auto record = OneRecord<record::barrackshop>({.tmplId = shop});
        if (!record) return;
        const bool isSale = IsMonCardSale();
        const double factor = GoodsPriceFactor();
        // Closes an open purchase dialog if its price has changed.
        const ViewPtr window = FindSceneView("base.view.uialertitembuybarrack");
        if (std::exchange(priceFactor, factor) != factor && window) CloseSecondaryView(*window);
        for (int i = 1; i <= ndMonCard.Count(); ++i) ndMonCard[i].Root().SetVisible((i == 2) == isSale);
        for (int i = 1; i <= lyShopItem.Count(); ++i) {
            auto goods = OneRecord<record::barrackItem>({.shopId = record->dataId(), .itemIdx = i});
            lyShopItem[i].Root().SetVisible(goods != nullptr);
            if (goods) Fill(lyShopItem[i], goods, factor);
        }
    }

    void Fill(GoodsSlot& slot, const PtrTo<record::barrackItem>& record, double factor) {
        config::shopitem tmpl = Shops().GetShopItemTmplate(record->tmplId());
        Value goods = MergeInfo({record, tmpl});
        Drop drop{tmpl.dropType(), tmpl.dropParam(), tmpl.dropAmount()};
        SetDrop(drop, {.icon = &*slot.ndIcon, .quality = &*slot.imgQuality});
        std::string name = Drops().GetDropName(drop);
        slot.lbName->SetText(drop.amount > 1 ? GetDesc("{1}x{2}", name, drop.amount) : name);

        int64_t limit = goods["buyAmount"].Int(), bought = goods["amount"].Int(), badge = goods["sale"].Int();
        ShowInPlaces(slot.lyCost, GoodsPrice(tmpl, bought, 1, factor),
                     [](PricePlace& place, const Cost& price) { place.Show(price); });
        const bool soldOut = limit > 0 && bought >= limit;
        slot.imgEmpty->SetVisible(soldOut);
        GrayNode(*slot.lyBg, soldOut);
        slot.lbAmt->SetVisible(limit > 0);
        SetLocalString(*slot.lbAmt, limit - bought);
        slot.lySale->SetVisible(badge > 0);
        SetLocalString(*slot.lbSale, static_cast<double>(badge) / 10);
        slot.lyBg->OnClick([this, &slot, soldOut, record, factor] {
            if (!soldOut)
                BuyGoods(*this, record, factor, [this, &slot](const Drop& reward) {
                    Flip(*slot.lyBg);
                    ShowPurchasedReward(*this, reward);
                });
        });
    }

    void Refresh() {
        if (!AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, RefreshCost()})) return;
        const ViewPtr question = Confirm({.text = GetDesc("刷新后将不会出现打折商品和神秘精要箱，是否刷新？"),
                                          .ok = WeakCallback([this] {
                                              AskServer(request::BarrackShop_Refresh{.shop = shop});
                                              RefuseHastyNextTap();
                                          }),
                                          .okTitle = GetDesc("确定"),
                                          .cancelTitle = GetDesc("取消"),
                                          .skipTag = "barrackRefresh"});
        // Closes the question when the server sends new goods. Otherwise the player could pay to replace
        // goods that they haven't seen.
        if (question)
            ListenPlayerDataChange(*question, {"barrackItem"},
                                   [&view = *question] { CloseSecondaryView(view); });
    }
};

const ViewClass barrackDrawShopView{
    "barrack.uibarrackdrawshop", {.layout = "ui/barrack/barrack_draw_shop.csb"}, Make<UIBarrackDrawShop>};

}  // namespace
