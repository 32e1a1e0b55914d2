#include "devserver/features/payments.h"
#include "config/activities.h"
#include "config/equipment.h"
#include "config/shops.h"
#include "devserver/server.h"

#include "base/format.h"
#include "devserver/economy.h"
#include "devserver/features/calendar.h"
#include "devserver/features/mail.h"
#include "devserver/markup.h"
#include "message/activity.h"
#include "record/player.h"
#include "row/activity.h"
#include "row/own.h"
#include "rules/economy/activitymgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"

namespace dev {

static bool IsSameMonth(int64_t a, int64_t b) {
    const Calendar first = SyncTimer.GetLocalDate(a), second = SyncTimer.GetLocalDate(b);
    return first.month == second.month && first.year == second.year;
}

// Adds the payment to the player's total and to running events.
static void CountPayment(Lord& lord, const config::product& tmpl) {
    using namespace RechargeActivityDef;
    RealmView& world = lord;
    int64_t id = tmpl.id(), yuan = tmpl.costmoney().Sub("CNY").value() / 100, now = lord.Now();
    world.FindOrThrow<record::player>({.dataId = lord.playerId()}).Add({.payment = yuan});
    auto& bought = FindOrAdd<record::payinfo>(world);
    if (!IsSameMonth(bought.resetTime(), now)) bought.Set({.firstPay = 0});
    if (id < 32) bought.Set({.firstPay = bought.firstPay() | int64_t{1} << (id - 1)});
    bought.Set({.resetTime = now});
    if (tmpl.type() == ACTIVITY_PAYMENT_TYPE::PayType_DailyFirst) bought.Set({.dailyFirstPayTime = now});
    for (auto* event : world.All<record::recharge>()) {
        const int64_t type = Activities().recharges.TypeOf(*event);
        const bool newDay = !lord.IsToday(event->refreshTime());
        RestartDailyCount(lord, *event);
        if (type == RechargeType_DayPayment || type == RechargeType_TotalPayment)
            event->Add({.rechargeParam = yuan});
        if (type == RechargeType_PaymentSumDays && newDay) event->Add({.rechargeParam = 1});
        constexpr int64_t bits = 62;
        const int64_t bit = tmpl.rechargeNum(id);
        if ((type == RechargeType_PaymentTmpl || type == RechargeType_DayPaymentTmpl) && bit <= bits)
            event->Set({.rechargeParam = event->rechargeParam() | int64_t{1} << (bit - 1)});
        event->Set({.refreshTime = now});
    }
    for (auto* offer : world.All<record::greatvalue>()) {
        if (!lord.IsToday(offer->refreshTime())) offer->Set({.times = 0, .usetimes = 0});
        offer->Add({.times = yuan});
        offer->Set({.refreshTime = now});
    }
}

namespace {

void GiveGold(Lord& lord, double amount) {
    if (amount > 0) Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, amount}});
}

void PrepareCard(Lord& lord, const config::product& tmpl) {
    const int64_t lasts = tmpl.lastDay() * secondsPerDay;
    auto& card = FindOrAdd<record::paydailyreward>(lord, {.tmplId = tmpl.id()});
    const bool isLive = card.endTime() >= lord.Now();
    card.Set({.endTime = isLive ? card.endTime() + lasts : TodayAt(0) + lasts - 1});
}

// Delivers the product with the bonuses that the shop has shown. They are determined before
// the purchase is counted.
void GiveProduct(Lord& lord, int64_t product) {
    const config::product tmpl = Activities().payments.Template(product);
    Require(bool(tmpl), "商品不存在");
    const double diamonds = tmpl.currencyValue();
    const bool doubled = IsPurchaseDoubled(product), firstOfDay = IsFirstPurchaseOfDay();
    CountPayment(lord, tmpl);
    switch (tmpl.type()) {
        case ACTIVITY_PAYMENT_TYPE::PayType_Monthly:
            PrepareCard(lord, tmpl);
            return GiveGold(lord, tmpl.directCyValue());
        case ACTIVITY_PAYMENT_TYPE::PayType_DailyFirst:
            return GiveGold(lord, diamonds + (firstOfDay ? static_cast<double>(FirstOfDayBonus(tmpl)) : 0));
        case ACTIVITY_PAYMENT_TYPE::PayType_GrowPlan:
            if (lord.FindOne<row::paygrowplan>()) return GiveGold(lord, diamonds);
            lord.Add<row::paygrowplan>({.tmplId = product});
            return;
        case ACTIVITY_PAYMENT_TYPE::PayType_TimeLimit: {
            const int64_t pack = tmpl.exTmplId();
            FindOrAdd<record::paytimelimit>(lord, {.tmplId = pack}).Add({.payTimes = 1});
            Give(lord, ReadDrops(Config<config::pack>().Sub(pack).dropList()));
            return;
        }
        default: GiveGold(lord, diamonds * (doubled ? 2 : 1) + tmpl.redValue());
    }
}

}  // namespace

namespace {

const DailyTimer newWeek{0, 0, [](Lord& lord) {
    constexpr int sunday = 1;
    if (ServerDate().weekday != sunday) return;
    for (auto* bought : lord.All<record::paytimelimit>())
        if (Config<config::pack>().Sub(bought->tmplId()).isWeek()) bought->Set({.payTimes = 0});
}};

}  // namespace

void DeliverAgain(Lord& lord, int64_t product) {
    const config::product tmpl = Activities().payments.Template(product);
    if (!tmpl) return;
    const int64_t type = tmpl.type();
    if (type == ACTIVITY_PAYMENT_TYPE::PayType_Monthly) return PrepareCard(lord, tmpl);
    if (type == ACTIVITY_PAYMENT_TYPE::PayType_GrowPlan && !lord.FindOne<row::paygrowplan>()) {
        lord.Add<row::paygrowplan>({.tmplId = product});
        return;
    }
    GiveGold(lord, tmpl.currencyValue());
}

void DeliverProduct(Lord& lord, int64_t product) {
    lord.realm().RunTransaction(lord, [&] { GiveProduct(lord, product); });
}

// ---- orders

namespace {

struct Orders : RealmView {
    explicit Orders(Realm& realm) : RealmView(realm, {{Room::Archive, 0}}) {}
};

std::string NameOf(const row::payorder& order) { return base::Format("order%dx", order.id()); }

bool HasPrice(const config::product& product, int64_t cents) {
    return std::ranges::any_of(product.costmoney().Rows(),
                               [&](const config::moneyprice& price) { return price.value() == cents; });
}

const RowTimer paid{&row::payorder::paidTime, [](RealmView& world, row::payorder& order) {
    Lord& buyer = world.realm().FindOrThrow(order.buyerId());
    order.Set({.paidTime = 0, .deliveredTime = world.Now()});
    DeliverProduct(buyer, order.tmplId());
    if (auto* waiting = buyer.FindOne<record::temppay>({.orderId = NameOf(order)}))
        waiting->Set({.complete = 1});
}};

}  // namespace

std::string MakeOrder(Realm& realm, int64_t buyer, int64_t product, int64_t cents) {
    const script::Table tmpl = Activities().payments.Template(product);
    if (!tmpl || !HasPrice(tmpl, cents) || !realm.Find(buyer)) return "";
    Orders orders(realm);
    std::string name;
    realm.RunTransaction(orders, [&] {
        name = NameOf(orders.Add<row::payorder>({.buyerId = buyer, .tmplId = product, .money = cents}));
    });
    return name;
}

void PayOrderNamedIn(Realm& realm, const std::string& notice) {
    Orders orders(realm);
    realm.RunTransaction(orders, [&] {
        for (auto* order : orders.All<row::payorder>({.paidTime = 0, .deliveredTime = 0}))
            if (notice.find(NameOf(*order)) != std::string::npos) order->Set({.paidTime = orders.Now()});
    });
}

void RememberPurchases(Realm& next, Realm& earlier) {
    Orders orders(earlier), own(next);
    next.RunTransaction(own, [&] {
        const auto remember = [&](const std::string& account, int64_t product) {
            own.Add<row::earlierorder>({.account = account, .tmplId = product});
        };
        for (const auto* order : orders.All<row::payorder>())
            if (const Lord* buyer = earlier.Find(order->buyerId());
                buyer && (order->deliveredTime() > 0 || order->paidTime() > 0))
                remember(buyer->account, order->tmplId());
        for (const auto* order : orders.All<row::earlierorder>()) remember(order->account(), order->tmplId());
        for (Lord* lord : earlier.Lords())
            for (const auto* order : lord->All<record::yuchongzhireward>())
                remember(lord->account, order->nItemId());
    });
}

namespace {

const OnLogin rebates{[](Lord& lord) {
    Orders orders(lord.realm());
    for (auto* order : orders.All<row::earlierorder>({.account = lord.account})) {
        lord.Add<record::yuchongzhireward>({.nItemId = order->tmplId()});
        orders.Delete(*order);
    }
}};

// Creates an order for shops that take the money first. Their account server confirms the payment later.
const OnRequest temporary{[](Lord& lord, const request::Activity_TempPay& request) {
    const std::string order = MakeOrder(lord.realm(), lord.playerId(), request.tmplId, request.cents);
    Require(!order.empty(), "商品不存在");
    lord.Add<record::temppay>({.orderId = order, .money = request.cents, .tmplId = request.tmplId});
}};
const OnRequest complete{[](Lord& lord, const request::Activity_TempPayComplete& request) {
    Require(lord.FindOrThrow<record::temppay>({.dataId = request.paymentId}).complete() == 1, "尚未充值");
}};

const OnRequest social{[](Lord& lord, const request::Activity_FaceBookReward& request) {
    constexpr const char* columns[] = {"recommond", "share", "invite"};
    Require(request.action >= 1 && request.action <= 3, "没有奖励");
    const char* column = columns[request.action - 1];
    auto& claimed = FindOrAdd<record::facebookreward>(lord);
    if (!lord.IsToday(claimed.refreshTime())) claimed.Set({.share = 0, .invite = 0});
    Require(claimed.Int(column) == 0, "奖励已领取");
    claimed.Add(column, 1);
    claimed.Set({.refreshTime = lord.Now()});
    Send(lord, {.name = Markup("好友奖励"),
                .text = Markup("感谢您把游戏介绍给朋友。"),
                .gifts = ReadDrops(Config<config::friendreward>().Sub(request.action).dropList())});
}};

}  // namespace
}  // namespace dev
