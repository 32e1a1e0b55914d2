#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/markup.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/usedplaces.h"
#include "app/views/activity/activitypage.h"
#include "app/views/barrack/goodsbuying.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/dropcell.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "app/views/base/modelinits.h"
#include "config/activities.h"
#include "config/shops.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/richtext.h"
#include "message/activity.h"
#include "record/activity.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/shopmgr.h"
#include "rules/records/pastrecords.h"
#include "rules/tables/localization.h"
#include "script/bind.h"

using namespace engine;

namespace {

PtrTo<record::greatvalue> CurrentSaleRecord() { return LatestRecord<record::greatvalue>({}); }
config::bargain CurrentSaleTmpl() {
    const auto run = CurrentSaleRecord();
    return run ? Activities().GetGreatValueTmpl(run->actId()) : nullptr;
}

// Today's purchases: how many were made, and how many the player's payments of today allow.
struct PurchaseQuota {
    int64_t used = 0, allowed = 0;
};
PurchaseQuota TodaysQuota() {
    auto run = CurrentSaleRecord();
    config::bargain rule = CurrentSaleTmpl();
    if (!rule || !IsToday(run->refreshTime())) return {};
    return {run->usetimes(), std::min(run->times() / std::max<int64_t>(1, rule.payment()), rule.maxtimes())};
}

struct Goods {
    explicit Goods(const PtrTo<record::greatvalueItem>& record)
        : id(record->dataId()), tmplId(record->tmplId()), tmpl(Shops().GetShopItemTmplate(tmplId)) {
        if (!tmpl) return;
        drop = {tmpl.dropType(), tmpl.dropParam(), tmpl.dropAmount()};
        for (const config::goodsprice& cost : tmpl.cost().Rows())
            price.emplace_back(DROP_TYPE::Currency, cost.cyType(), cost.cyValue());
    }
    int64_t id, tmplId;
    config::shopitem tmpl;
    Drop drop;
    CostList price;
};

struct PriceSlot : Scope {
    Member<Node> ndIcon{*this, "ndIcon"};
    Member<engine::Text> lbVal{*this, "lbVal"};
};
// Newer layouts have a cell for the goods and a row for the price, older ones a node for each part.
struct GoodsSlot : Scope {
    Maybe<Node> ndDrop{*this, "ndDrop"}, ndIcon{*this, "ndIcon"}, lyCost{*this, "lyCost"};
    Maybe<engine::Text> lbAmount{*this, "lbAmount"}, lbName{*this, "lbName"};
    Members<PriceSlot> prices{*this, "lyCost"};
    Member<Button> btBuy{*this, "btBuy"};
    ViewPtr cell;
};

// Discounted goods for players who paid today. A purchase can randomly yield a multiple of the amount.
class UIActivityGreatValue final : public ViewBase {
    Members<GoodsSlot> ndItem{*this, "ndItem"};
    Member<engine::Text> lbtimes{*this, "lbtimes"}, criticaldesc{*this, "criticaldesc"},
        activityTime{*this, "activityTime"};
    Member<RichText> activitydesc{*this, "activitydesc"};
    Member<Node> ndCritical{*this, "ndCritical"};

    void onCreate(CallArgs) override {
        for (GoodsSlot& slot : ndItem)
            if (slot.ndDrop) slot.cell = AddDropCell(*slot.ndDrop);
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto run = CurrentSaleRecord();
        config::bargain rule = CurrentSaleTmpl();
        if (!rule) return;
        std::vector<Goods> offers;
        for (const auto& record : AllRecords<record::greatvalueItem>({.greatvalueId = run->dataId()}))
            if (Goods goods(record); goods.tmpl) offers.push_back(std::move(goods));
        std::sort(offers.begin(), offers.end(),
                  [](const Goods& a, const Goods& b) { return a.tmplId < b.tmplId; });
        size_t index = 0;
        for (GoodsSlot& slot : ndItem) {
            slot.Root().SetVisible(index < offers.size());
            if (index < offers.size()) Show(slot, offers[index++]);
        }
        PurchaseQuota quota = TodaysQuota();
        SetLocalString(*lbtimes, quota.used, quota.allowed);
        SetLocalString(*criticaldesc, rule.critical(), rule.criticaltimes());
        SetLocalString(*activityTime, getTimeStr(run->beginTime()), getTimeStr(run->endTime()));
        constexpr float column = 185;  // width of the text column beside the goods
        EnsureWrapWidth(*activitydesc, column);
        activitydesc->SetText(ParseFace(rule.desc()));
    }

    void Show(GoodsSlot& slot, const Goods& goods) {
        if (slot.cell)
            ShowDropCell(*slot.cell, goods.drop);
        else
            SetDrop(goods.drop, {.icon = &*slot.ndIcon,
                                 .amount = &*slot.lbAmount,
                                 .name = &*slot.lbName,
                                 .quality = &*slot.lbName});
        if (slot.lyCost) ShowCostRow(*slot.lyCost, goods.price);
        ShowInPlaces(slot.prices, goods.price, [](PriceSlot& place, const Cost& cost) {
            SetCurrency(cost.param, cost.value, {&*place.ndIcon, &*place.lbVal});
        });
        slot.btBuy->OnClick([this, goods] { ConfirmPurchase(goods); });
    }

    void ConfirmPurchase(const Goods& goods) {
        if (PurchaseQuota quota = TodaysQuota(); quota.used >= quota.allowed)
            return FloatMsg("购买次数不足", false);
        auto buy = WeakCallback([this, goods] { Buy(goods); });
        if (goods.drop.type == DROP_TYPE::Item || goods.drop.type == DROP_TYPE::HeroSoul) {
            OpenFeature("base.view.uialertitembuy",
                        script::Table::New({{"tmplId", goods.tmplId}, {"amount", 1}}), [buy] { buy(); });
            return;
        }
        ConfirmPayment(goods.price, goods.drop, buy);
    }

    void Buy(const Goods& goods) {
        AskServer(*this, request::Activity_GreateValue_Buy{.goodsId = goods.id},
                  [this, drop = goods.drop](const reply::Activity_GreateValue_Buy& bought) {
                      ShowPurchasedGoods(drop, bought.multiplier);
                  });
    }

    void ShowPurchasedGoods(Drop drop, int64_t multiple) {
        constexpr double touchBlock = 2.5;
        drop.amount *= static_cast<double>(multiple);
        bool lucky = multiple > 1;
        if (ViewPtr former = FindSceneView("bag.uibaggetfloat")) former->RemoveFromParent();
        AppStatic->createView("bag.uibaggetfloat", ToValue({drop}),
                              lucky ? GetDesc("{1}倍暴击", multiple) : "", lucky ? touchBlock : 0);
        if (!lucky) return;
        auto effect = New<Node>();
        ndCritical->AddChild(effect);
        SetSkeletonAnima(*effect, "skeleton/ui/livenessbonus", "Effect" + std::to_string(multiple),
                         [node = effect.get()] { node->RemoveFromParent(); });
    }
};

const ViewClass activityGreatValueView{"activity.uiactivitygreatvalue",
                                       {.layout = "ui/activity/activity_discount.csb"},
                                       Make<UIActivityGreatValue>};
bool HasPurchasesLeft() {
    const PurchaseQuota quota = TodaysQuota();
    return quota.used < quota.allowed;
}
const ActivityPage activityGreatValuePage{
    "greatvalue",
    {.shows = [] { return CurrentSaleTmpl() && IsInFuture(CurrentSaleRecord()->endTime()); },
     .dot = HasPurchasesLeft}};
const ScriptModule greatValueModule{"UIActivityGreatValue",
                                    {{"IsHaveDot", script::Method<&HasPurchasesLeft>}}};

}  // namespace
