#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/models/purchase.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/features.h"
#include "config/shops.h"
#include "engine/button.h"
#include "message/activity.h"
#include "record/activity.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/records/pastrecords.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

PtrTo<record::paydailyreward> FindOwnedCard(const config::product& card) {
    auto owned = LatestRecord<record::paydailyreward>({.tmplId = card.id()});
    return owned && IsInFuture(owned->endTime() + 1) ? owned : nullptr;
}
bool IsRewardTakenToday(const record::paydailyreward& owned) { return IsToday(owned.refreshTime()); }

struct CardPanel : Scope {
    Member<Button> btPurchase{*this, "btPurchase"}, btGetReward{*this, "btGetReward"};
    Member<engine::Text> lbDayCurrency{*this, "lbDayCurrency"}, lbcost{*this, "lbcost"},
        directget{*this, "directget"}, lbMonthCurrency{*this, "lbMonthCurrency"},
        lblastday{*this, "lblastday"};
    Maybe<engine::Text> lbName{*this, "lbName"}, lbprice{*this, "lbprice"};
};

// Month cards, which pay diamonds every day for a month.
class UIActivityCard final : public ViewBase {
    Members<CardPanel> panelcard{*this, "panelcard"};
    const std::vector<config::product>& cards = Activities().payments.MonthCards();

    void onCreate(CallArgs) override {
        for (int i = 1; i <= panelcard.Count() && i <= static_cast<int>(cards.size()); ++i) {
            const config::product card = cards[static_cast<size_t>(i - 1)];
            panelcard[i].btPurchase->OnClick([card] { BuyProduct(card); });
            panelcard[i].btGetReward->OnClick([this, card] { TakeReward(card); });
        }
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        size_t index = 0;
        for (CardPanel& panel : panelcard) {
            panel.Root().SetVisible(index < cards.size());
            if (index < cards.size()) ShowCard(panel, cards[index++]);
        }
    }

    static void ShowCard(CardPanel& panel, const config::product& card) {
        const double daily = card.currencyValue(), direct = card.directCyType() ? card.directCyValue() : 0;
        panel.lbName->SetText(GetDesc(card.title()));
        SetLocalString(*panel.lbDayCurrency, daily);
        SetLocalString(*panel.lbprice, daily);
        if (const std::string price = PriceText(card); !price.empty()) panel.lbcost->SetText(price);
        panel.directget->SetVisible(direct > 0);
        SetLocalString(*panel.directget, direct);
        SetLocalString(*panel.lbMonthCurrency, daily * card.lastDay(1) + direct);
        auto owned = FindOwnedCard(card);
        panel.btPurchase->SetVisible(!owned);
        panel.btGetReward->SetVisible(owned != nullptr);
        GrayNode(*panel.btGetReward, owned && IsRewardTakenToday(*owned));
        const int64_t wholeDays =
            owned ? PeriodsUntil(owned->endTime() + 1, secondsPerDay) - 1 : card.lastDay();
        panel.lblastday->SetText(GetDesc("剩余{1}天", wholeDays));
    }

    void TakeReward(const config::product& card) {
        auto owned = FindOwnedCard(card);
        if (!owned) return FloatMsg("尚未购买月卡", false);
        if (IsRewardTakenToday(*owned)) return FloatMsg("今天已经领过奖励", false);
        AskServer(*this, request::Activity_GetMonthReward{.tmplId = card.id()}, [this, card] {
            OpenFeature("activity.uiactivityget",
                        ToValue({Drop(DROP_TYPE::Currency, CURRENCY_TYPE::RMB, card.currencyValue())}));
            Refresh();
        });
    }
};

const ViewClass activityCardView{
    "activity.uiactivitycard", {.layout = "ui/activity/activity_card.csb"}, Make<UIActivityCard>};
const ActivityPage activityCardPage{"card", {.dot = [] {
                                        const auto& cards = Activities().payments.MonthCards();
                                        return std::any_of(cards.begin(), cards.end(),
                                                           [](const config::product& card) {
                                                               auto owned = FindOwnedCard(card);
                                                               return owned && !IsRewardTakenToday(*owned);
                                                           });
                                    }}};

}  // namespace
