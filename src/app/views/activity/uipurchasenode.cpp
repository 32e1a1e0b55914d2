#include "app/views/activity/uipurchasenode.h"

#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/models/purchase.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/bits.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

void UIPurchaseNode::onUpdate(const script::Table& tmpl) {
    enum Look { Plain = 1, WithBonus };
    const Look look = tmpl.Int("redValue") > 0 && panelcomp.Has(WithBonus) ? WithBonus : Plain;
    panelcomp.ShowOnly(look);
    panelcomp[look].Show(tmpl);
}

void UIPurchaseNode::Pack::Show(const script::Table& tmpl) {
    SetIcon(*ndMiddle, "purchase/" + tmpl.Text("resid"));
    moneyA->SetText(GetDesc("{1}", tmpl["currencyValue"]));
    moneyB->SetText(PriceText(tmpl));
    int64_t direct = tmpl.Int("directCyValue"), currency = tmpl.Int("directCyType");
    ndCard->SetVisible(direct != 0 && currency != 0);
    if (ndCard->IsVisible()) {
        SetLocalString(*directvalue, direct);
        SetIcon(*ndprice, CurrencyIcon(currency));
    }
    const bool isMonthCard = tmpl.Int("type") == ACTIVITY_PAYMENT_TYPE::PayType_Monthly;
    title->SetVisible(isMonthCard);
    moneyA->SetVisible(!isMonthCard);
    lbTextA->SetVisible(true);
    switch (tmpl.Int("type")) {
        case ACTIVITY_PAYMENT_TYPE::PayType_Monthly: return ShowMonthCard(tmpl);
        case ACTIVITY_PAYMENT_TYPE::PayType_DailyFirst: return ShowDailyFirstBonus(tmpl);
        default: ShowFirstPurchaseBonus(tmpl);
    }
}

void UIPurchaseNode::Pack::ShowMonthCard(const script::Table& tmpl) {
    int64_t daily = tmpl.Int("currencyValue");
    lbTextA->SetText(GetDesc("每天发放{1}钻石", daily));
    lbTextB->SetText(GetDesc("30天工发放{1}钻石", daily * 30));
    bool owned = Activities().HaveMonthlyCard();
    if (owned) ndCard->SetVisible(false);
    ShowBadge(owned, "月卡会员", "生效中");
}

void UIPurchaseNode::Pack::ShowDailyFirstBonus(const script::Table& tmpl) {
    lbTextA->SetText(GetDesc("每天首次购买"));
    lbTextB->SetText(GetDesc("额外获得{1}钻石", FirstOfDayBonus(tmpl)));
    ShowBadge(IsFirstPurchaseOfDay(), "每日首充",
              GetDesc("+{1}%", LogicGlobalDef.Int("Payment_DailyFirstPayRatio") - 100));
}

void UIPurchaseNode::Pack::ShowFirstPurchaseBonus(const script::Table& tmpl) {
    const int64_t diamonds = tmpl.Int("currencyValue");
    if (goldamt) {
        goldamt->SetText(std::to_string(diamonds));
        redamt->SetText(std::to_string(tmpl.Int("redValue")));
    } else {
        lbTextA->SetVisible(false);
        lbTextB->SetText(GetDesc("购买获得{1}钻石", diamonds));
    }
    ShowBadge(IsPurchaseDoubled(tmpl.Int("id")), "首次充值", "翻倍");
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
