#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/scriptmodule.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/dropflight.h"
#include "app/views/base/features.h"
#include "base/format.h"
#include "config/activities.h"
#include "config/season.h"
#include "config/shops.h"
#include "engine/button.h"
#include "message/activity.h"
#include "message/country.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/city/citywork.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/localization.h"
#include "rules/war/livenessmgr.h"
#include "script/bind.h"

using namespace engine;

namespace {

Meals& TheMeals() { return Activities().meals; }

// Free action points at meal times, food for players who are online on
// the hour, and the country war's food allowance.
class UIActivityDinner final : public ViewBase {
    Member<Node> ndItem{*this, "ndItem"};
    Member<engine::Text> lbWindows{*this, "lbWindows"}, lbPoints{*this, "lbPoints"},
        lbStatus{*this, "lbStatus"};
    Member<Button> btPoints{*this, "btPoints"};

    Member<engine::Text> lbTakes{*this, "lbTakes"}, lbFood{*this, "lbFood"}, lbHours{*this, "lbHours"};
    Member<Button> btDinner{*this, "btDinner"};

    Member<Node> ndAllowance{*this, "ndAllowance"}, ndNoAllowance{*this, "ndNoAllowance"};
    Members<Node> lbNone{*this, "lbNone"};  // reasons why no allowance is available, by `Reason`
    Member<engine::Text> lbAllowance{*this, "lbAllowance"};
    Member<Button> btAllowance{*this, "btAllowance"};
    Members<Button> btHint{*this, "btHint"};  // one shared by both panels, or one per panel

    void onCreate(CallArgs) override {
        btPoints->OnClick([this] { TakeActionPoints(); });
        btDinner->OnClick([this] { TakeDinner(); });
        btAllowance->OnClick([this] { TakeAllowance(); });
        for (Button& hint : btHint)
            SetHintString(
                hint,
                GetDesc(
                    "12点，18点，21点时，您所在的国家等级比最高名次的国家等级低越多，能领到的粮食补助越多"),
                hint);
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        ShowActionPoints();
        ShowDinner();
        ShowAllowance();
    }

    void FlyCurrency(int currency, double amount) {
        FlyDrop({DROP_TYPE::Currency, currency, amount}, ndItem->ToWorld({}));
        FloatMsg("领取成功", true);
    }

    // ---- action points

    void ShowActionPoints() {
        std::string windows;
        for (const Meals::Window& window : TheMeals().Windows()) windows += " " + GetDesc(window.desc);
        lbWindows->SetText(windows);
        Meals::Offer offer = TheMeals().ActionPointOffer();
        const Meals::Window* window = TheMeals().CurrentWindow();
        if (!window && !TheMeals().Windows().empty()) window = &TheMeals().Windows().front();
        SetLocalString(*lbPoints, window ? window->actpoint : 0);
        GrayNode(*btPoints, offer != Meals::Offer::Open);
        lbStatus->SetVisible(offer != Meals::Offer::Open);
        lbStatus->SetText(GetDesc(offer == Meals::Offer::Taken ? "已领取" : "未到领取时间"));
    }

    void TakeActionPoints() {
        auto& points = GetManager<ActPointMgr>();
        config::recovery rule = points.GetRecoverTmpl(CURRENCY_TYPE::ActionPt);
        auto held = points.GetCurrentActPoint(CURRENCY_TYPE::ActionPt);
        if (held && held->now >= rule.maxPoint()) return FloatMsg("行动力已满，无法领取", false);
        Meals::Offer offer = TheMeals().ActionPointOffer();
        if (offer == Meals::Offer::Closed) return FloatMsg("等待下次领取时间段", false);
        if (offer == Meals::Offer::Taken) return FloatMsg("这个时间点已经领取过", false);
        AskServer(*this, request::Activity_GetActPointDrop(),
                  [this, amount = static_cast<double>(TheMeals().CurrentWindow()->actpoint)](
                      const TqrNetMsg&) { FlyCurrency(CURRENCY_TYPE::ActionPt, amount); });
    }

    // ---- dinner

    static double FoodAmount() { return TheMeals().DinnerFood(PlayerRecord()->level()); }

    void ShowDinner() {
        const config::dinner& rule = TheMeals().DinnerRule();
        SetLocalString(*lbTakes, Meals::ReturnHasDinnerTime(), rule.gettimes());
        SetLocalString(*lbFood, FoodAmount());
        SetLocalString(*lbHours, base::Format("%d:00 - %d:00", rule.fromhour(), rule.tohour()));
        GrayNode(*btDinner, !TheMeals().CanTakeDinner());
    }

    void TakeDinner() {
        if (IsStorageFull(CURRENCY_TYPE::Wood)) return FloatMsg("粮食已满,无法领取", false);
        if (Meals::ReturnHasDinnerTime() >= TheMeals().DinnerRule().gettimes())
            return FloatMsg("今日领取次数已满", false);
        if (!OneRecord<record::activitydinner>()) return FloatMsg("需要整点时在线,才可领取", false);
        if (!TheMeals().HasDinnerChance()) return FloatMsg("需要整点时在线，才可领取", false);
        AskServer(*this, request::Activity_Online_GetDinnerReward(),
                  [this, food = FoodAmount()] { FlyCurrency(CURRENCY_TYPE::Wood, food); });
    }

    // ---- food allowance of the country war

    void ShowAllowance() {
        bool open = Meals::IsAllowanceDot();
        ndAllowance->SetVisible(open);
        ndNoAllowance->SetVisible(!open);
        SetLocalString(*lbAllowance, Meals::Allowance().amount);
        enum Reason { NotNow = 1, NoWar, Nothing } reason = Nothing;
        if (!LivenessMgr::Season() || !OneRecord<record::foodallowance>()) reason = NoWar;
        if (!Meals::IsAllowanceTime()) reason = NotNow;
        lbNone.ShowOnly(reason);
    }

    void TakeAllowance() {
        Drop allowance = Meals::Allowance();
        if (allowance.type == DROP_TYPE::Currency && IsStorageFull(allowance.param))
            return FloatMsg("仓库已满，无法领取", false);
        AskServer(*this, request::WarBalance_FoodAllowance(),
                  [allowance] { OpenFeature("bag.uibagget", ToValue({allowance})); });
    }
};

const ViewClass activityDinnerView{
    "activity.uiactivitydinner", {.layout = "ui/activity/activity_dinner.csb"}, Make<UIActivityDinner>};
const ActivityPage activityDinnerPage{"dinner", {.dot = [] {
                                          return TheMeals().ActionPointOffer() == Meals::Offer::Open ||
                                                 TheMeals().CanTakeDinner() || Meals::IsAllowanceDot();
                                      }}};
const ScriptModule dinnerModule{"UIActivityDinner",
                                {{"isAllowanceDot", script::Method<&Meals::IsAllowanceDot>}}};

}  // namespace
