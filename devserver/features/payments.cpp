#include "devserver/features/payments.h"

#include "app/controls/message/msgtag.h"
#include "app/models/activity/activitymanager.h"
#include "app/models/currency/currencytypes.h"
#include "devserver/economy.h"

namespace dev {

void DeliverProduct(Session& session, int64_t product) {
    script::Table tmpl = Activities().payments.Template(product);
    Need(bool(tmpl), "商品不存在");
    World& world = session.world();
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
                    Row* claimed = session.world().One("facebookreward");
                    if (!claimed) claimed = &session.world().Add("facebookreward", {});
                    if (!session.IsToday(claimed->Int("refreshTime")))
                        for (const char* daily : {"share", "invite"}) claimed->Set(daily, 0);
                    Need(claimed->Int(columns[type - 1]) == 0, "奖励已领取");
                    claimed->Add(columns[type - 1], 1);
                    claimed->Set("refreshTime", session.Now());
                    Give(session, {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, 10}});
                    session.Reply(request, "");
                }};

}  // namespace
}  // namespace dev
