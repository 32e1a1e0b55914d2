#include "app/views/activity/uipurchasenode.h"

#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/models/purchase.h"
#include "base/format.h"
#include "config/shops.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/bits.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

void UIPurchaseNode::onUpdate(const config::product& tmpl) {
    enum Look { Plain = 1, WithBonus };
    const Look look = tmpl.redValue() > 0 && panelcomp.Has(WithBonus) ? WithBonus : Plain;
    panelcomp.ShowOnly(look);
    panelcomp[look].Show(tmpl);
}

void UIPurchaseNode::Pack::Show(const config::product& tmpl) {
    SetIcon(*ndMiddle, "purchase/" + tmpl.resid());
    moneyA->SetText(GetDesc("{1}", tmpl.currencyValue()));
    moneyB->SetText(PriceText(tmpl));
    const double direct = tmpl.directCyValue();
    const int64_t currency = tmpl.directCyType();
    ndCard->SetVisible(direct != 0 && currency != 0);
    if (ndCard->IsVisible()) {
        SetLocalString(*directvalue, direct);
        SetIcon(*ndprice, CurrencyIcon(currency));
    }
    const bool isMonthCard = tmpl.type() == ACTIVITY_PAYMENT_TYPE::PayType_Monthly;
    title->SetVisible(isMonthCard);
    moneyA->SetVisible(!isMonthCard);
    lbTextA->SetVisible(true);
    switch (tmpl.type()) {
        case ACTIVITY_PAYMENT_TYPE::PayType_Monthly: return ShowMonthCard(tmpl);
        case ACTIVITY_PAYMENT_TYPE::PayType_DailyFirst: return ShowDailyFirstBonus(tmpl);
        default: ShowFirstPurchaseBonus(tmpl);
    }
}

void UIPurchaseNode::Pack::ShowMonthCard(const config::product& tmpl) {
    const double daily = tmpl.currencyValue();
    lbTextA->SetText(GetDesc("每天发放{1}钻石", daily));
    lbTextB->SetText(GetDesc("30天工发放{1}钻石", daily * 30));
    bool owned = Activities().HaveMonthlyCard();
    if (owned) ndCard->SetVisible(false);
    ShowBadge(owned, "月卡会员", "生效中");
}

void UIPurchaseNode::Pack::ShowDailyFirstBonus(const config::product& tmpl) {
    lbTextA->SetText(GetDesc("每天首次购买"));
    lbTextB->SetText(GetDesc("额外获得{1}钻石", FirstOfDayBonus(tmpl)));
    ShowBadge(IsFirstPurchaseOfDay(), "每日首充",
              GetDesc("+{1}%", LogicGlobalDef.Int("Payment_DailyFirstPayRatio") - 100));
}

void UIPurchaseNode::Pack::ShowFirstPurchaseBonus(const config::product& tmpl) {
    const double diamonds = tmpl.currencyValue();
    if (goldamt) {
        goldamt->SetText(base::NumberText(diamonds));
        redamt->SetText(base::NumberText(tmpl.redValue()));
    } else {
        lbTextA->SetVisible(false);
        lbTextB->SetText(GetDesc("购买获得{1}钻石", diamonds));
    }
    ShowBadge(IsPurchaseDoubled(tmpl.id()), "首次充值", "翻倍");
}

void UIPurchaseNode::Pack::ShowBadge(bool shows, const std::string& above, const std::string& below) {
    ndDouble->SetVisible(shows);
    lbleftupTextA->SetText(GetDesc(above));
    lbleftupTextB->SetText(GetDesc(below));
}

namespace {
const ViewClass purchaseNodeView{
    "activity.uipurchasenode", {.layout = "ui/purchase/purchase_node_card.csb"}, Make<UIPurchaseNode>};
}
