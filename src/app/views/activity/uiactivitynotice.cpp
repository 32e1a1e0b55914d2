#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/rowplaces.h"
#include "app/controls/scriptmodule.h"
#include "app/views/activity/activitypage.h"
#include "app/views/base/features.h"
#include "config/shops.h"
#include "engine/button.h"
#include "message/activity.h"
#include "record/activity.h"
#include "rules/economy/activitymgr.h"
#include "script/bind.h"

using namespace engine;

namespace {

// Refund for payments that the player made on an earlier server.
struct Rebate {
    int64_t cardDays = 0, growPlans = 0, diamonds = 0;
    bool HasAny() const { return cardDays || growPlans || diamonds; }
    operator script::Value() const {  // {position on the page = amount}, without zeros
        script::Table parts = script::Table::New();
        int place = 0;
        for (const int64_t part : {cardDays, growPlans, diamonds})
            if (++place; part > 0) parts.Set(place, part);
        return parts;
    }
};

Rebate getPaymentDrop() {
    constexpr int64_t growPlan = 9, monthCard = 102;
    Rebate sum;
    for (const auto& record : AllRecords<record::yuchongzhireward>({.nNewPlayerId = 0})) {
        const config::earlypurchase row = Config<config::earlypurchase>().Sub(record->nItemId());
        for (const script::Table& drop : row.dropList().Rows()) {
            const int64_t id = drop.Int("param");
            const config::product product = Activities().payments.Template(id);
            if (!product) continue;
            const int64_t type = product.type();
            if (id == growPlan)
                ++sum.growPlans;
            else if (id == monthCard)
                sum.cardDays += product.lastDay();
            else if (type != ACTIVITY_PAYMENT_TYPE::PayType_Monthly &&
                     type != ACTIVITY_PAYMENT_TYPE::PayType_GrowPlan)
                sum.diamonds += static_cast<int64_t>(product.currencyValue());
        }
    }
    return sum;
}

struct Item : Scope {
    Member<engine::Text> lbItem{*this, "lbItem"};
};

class UIActivityNotice final : public ViewBase {
    Member<Button> btRule{*this, "btRule"}, btReward{*this, "btReward"};
    Members<Item> lyItem{*this, "lyItem"};

    void onCreate(CallArgs) override {
        Rebate sum = getPaymentDrop();
        const int64_t parts[] = {sum.cardDays, sum.growPlans, sum.diamonds};
        std::ptrdiff_t number = 0;
        for (Item& item : lyItem) {
            const int64_t amount = number < std::ssize(parts) ? parts[number++] : 0;
            item.Root().SetVisible(amount > 0);
            SetLocalString(*item.lbItem, amount);
        }
        constexpr float middle = 245, apart = 210;
        CenterVisibleNodes(NodesOf(lyItem), middle, apart);
        btRule->OnClick([] { OpenFeature("activity.uiactivitynoticerule"); });
        btReward->OnClick([this] {
            AskServer(*this, request::Activity_YuChongZhiReward(), [] {
                FloatMsg("领取成功", true);
                ReturnToPreviousPage();
            });
        });
    }
};

class UIActivityNoticeRule final : public ViewBase {};

const ViewClass activityNoticeView{
    "activity.uiactivitynotice", {.layout = "ui/activity/activity_notice.csb"}, Make<UIActivityNotice>};
const ViewClass ruleView{"activity.uiactivitynoticerule",
                         {.layout = "ui/activity/activity_notice_rule.csb", .popup = true},
                         Make<UIActivityNoticeRule>};
bool HasRebate() { return getPaymentDrop().HasAny(); }
const ActivityPage activityNoticePage{"notice", {.shows = HasRebate, .dot = [] { return true; }}};
const ScriptModule noticeModule{"UIActivityNotice",
                                {{"getPaymentDrop", script::Method<&getPaymentDrop>},
                                 {"IsShowing", script::Method<&HasRebate>},
                                 {"IsHaveDot", script::Method<&HasRebate>}}};

}  // namespace
