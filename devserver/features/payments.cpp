#include "devserver/features/payments.h"

#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencytypes.h"

namespace dev {

// What the player has paid so far, and what running events count of it.
static void CountPayment(Session& session, const script::Table& tmpl) {
    using namespace RechargeActivityDef;
    World& world = session.world();
    int64_t id = tmpl.Int("id"), yuan = tmpl.Sub("costmoney").Sub("CNY").Int("value") / 100,
            now = session.Now();
    world.Must("player", {{"dataId", session.playerId()}}).Add("payment", yuan);
    Row& bought = OneOrNew(world, "payinfo");
    if (id < 32) bought.Set("firstPay", bought.Int("firstPay") | int64_t{1} << (id - 1));
    bought.Set("resetTime", now);
    if (tmpl.Int("type") == ACTIVITY_PAYMENT_TYPE::PayType_DailyFirst) bought.Set("dailyFirstPayTime", now);
    for (Row* event : world.All("recharge")) {
        int64_t type = Config("activity/activityrecharge").Sub(event->Int("actId")).Int("type");
        bool newDay = !session.IsToday(event->Int("refreshTime"));
        if (newDay && (type == RechargeType_DayPayment || type == RechargeType_DayPaymentTmpl))
            event->Set("rechargeParam", 0), event->Set("bitGetReward", 0);
        if (type == RechargeType_DayPayment || type == RechargeType_TotalPayment)
            event->Add("rechargeParam", yuan);
        if (type == RechargeType_PaymentSumDays && newDay) event->Add("rechargeParam", 1);
        if (type == RechargeType_PaymentTmpl || type == RechargeType_DayPaymentTmpl)
            event->Set("rechargeParam", event->Int("rechargeParam") | int64_t{1} << (id - 1) % 62);
        event->Set("refreshTime", now);
    }
}

void DeliverProduct(Session& session, int64_t product) {
    script::Table tmpl = Activities().payments.Template(product);
    Need(bool(tmpl), "商品不存在");
    World& world = session.world();
    CountPayment(session, tmpl);
    Give(session, {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, tmpl.Number("currencyValue")}});
    auto row = [&](const char* tag, int64_t id) -> Row& {
        Row* found = world.One(tag, {{"tmplId", id}});
        return found ? *found : world.Add(tag, {{"tmplId", id}});
    };
    switch (tmpl.Int("type")) {
        case ACTIVITY_PAYMENT_TYPE::PayType_Monthly: {
            Row& card = row("paydailyreward", product);
            card.Set("endTime", std::max(card.Int("endTime"), session.Now()) + tmpl.Int("lastDay") * 86400);
            break;
        }
        case ACTIVITY_PAYMENT_TYPE::PayType_GrowPlan:
            row("paygrowplan", product);
            break;
        case ACTIVITY_PAYMENT_TYPE::PayType_TimeLimit:
            row("paytimelimit", tmpl.Int("exTmplId")).Add("payTimes", 1);
            break;
    }
    session.Sync();
}

namespace {

// A payment that the account server has yet to confirm.
const On temporary{MSG_TAG::Activity_TempPay, [](Session& session, const TqrNetMsg& request) {
                       int64_t product = request.ReadLLong(), cents = request.ReadLLong();
                       Need(bool(Activities().payments.Template(product)), "商品不存在");
                       Row& payment = session.world().Add("temppay", {{"tmplId", product}, {"money", cents}});
                       payment.Set("orderId", "kitorder" + std::to_string(payment.id()));
                       session.Reply(request, "");
                   }};

const On complete{
    MSG_TAG::Activity_TempPayComplete, [](Session& session, const TqrNetMsg& request) {
        Row& payment = session.world().Must("temppay", {{"dataId", request.ReadLLong()}, {"complete", 0}});
        payment.Set("complete", 1);
        DeliverProduct(session, payment.Int("tmplId"));
        session.Reply(request, "");
    }};

const On social{MSG_TAG::Activity_FaceBookReward, [](Session& session, const TqrNetMsg& request) {
                    constexpr const char* columns[] = {"recommond", "share", "invite"};
                    int64_t type = request.ReadLLong();
                    Need(type >= 1 && type <= 3, "没有奖励");
                    Row& claimed = OneOrNew(session.world(), "facebookreward");
                    if (!session.IsToday(claimed.Int("refreshTime")))
                        for (const char* daily : {"share", "invite"}) claimed.Set(daily, 0);
                    Need(claimed.Int(columns[type - 1]) == 0, "奖励已领取");
                    claimed.Add(columns[type - 1], 1);
                    claimed.Set("refreshTime", session.Now());
                    Give(session, {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, 10}});
                    session.Reply(request, "");
                }};

}  // namespace
}  // namespace dev
