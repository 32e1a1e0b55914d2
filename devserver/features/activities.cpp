// Events and offers. Each reward in their tables can be taken once.
#include "base/format.h"
#include "config/activities.h"
#include "config/equipment.h"
#include "config/shops.h"
#include "config/tasks.h"
#include "devserver/server.h"
#include "devserver/economy.h"
#include "devserver/features/calendar.h"
#include "devserver/features/mail.h"
#include "devserver/features/payments.h"
#include "devserver/markup.h"
#include "message/activity.h"
#include "record/guide.h"
#include "row/activity.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/shopmgr.h"
#include "rules/tables/bits.h"
#include "rules/tables/findrow.h"
#include "rules/tasks/taskmgr.h"

namespace dev {
namespace {

using script::Table;

record::player& PlayerRow(Lord& lord) {
    return lord.FindOrThrow<record::player>({.dataId = lord.playerId()});
}

void MarkRewardClaimed(Row& row, const char* field, int64_t number) {
    Require(!HasBit(row.Int(field), number), "奖励已领取");
    row.Set(field, row.Int(field) | int64_t{1} << (number - 1));
}

Table RequireRow(const Table& rows, const char* field, int64_t value) {
    Table row = FindRow(rows, field, value);
    Require(bool(row), "奖励不存在");
    return row;
}

void GiveDropsOfRow(Lord& lord, const Table& row) { Give(lord, ReadDrops(row.Sub("dropList"))); }

const OnRequest signIn{[](Lord& lord, const request::Activity_SignIn&) {
    auto& sign = FindOrAdd<record::sign>(lord);
    Require(!lord.IsToday(sign.lastSignTime()), "今日已签到");
    Table day = Activities().signDays.Day(sign.amount() + 1);
    Require(bool(day), "奖励不存在");
    sign.Add({.amount = 1});
    sign.Set({.lastSignTime = lord.Now()});
    GiveDropsOfRow(lord, day);
}};

const OnRequest monthCard{[](Lord& lord, const request::Activity_GetMonthReward& request) {
    auto& card = lord.FindOrThrow<record::paydailyreward>({.tmplId = request.tmplId});
    Require(card.endTime() >= lord.Now(), "尚未购买月卡");
    Require(!lord.IsToday(card.refreshTime()), "今天已经领过奖励");
    card.Set({.refreshTime = lord.Now()});
    Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB,
                 Activities().payments.Template(card.tmplId()).currencyValue()}});
}};

const OnRequest growPlan{[](Lord& lord, const request::Activity_PayGrowPlan& request) {
    const auto& tiers = Activities().GetGrowupPlanlist();
    Require(request.tier >= 1 && request.tier <= std::ssize(tiers), "奖励不存在");
    const config::growthstep& tier = tiers[static_cast<size_t>(request.tier - 1)];
    Require(PlayerRow(lord).level() >= tier.playerLv(), "未达到领取条件");
    MarkRewardClaimed(lord.FindOrThrow<row::paygrowplan>(), "taken", request.tier);
    GiveDropsOfRow(lord, tier);
}};

const OnRequest firstPay{[](Lord& lord, const request::Activity_FirstPay&) {
    Require(PlayerRow(lord).payment() > 0, "尚未充值");
    auto& taken = FindOrAdd<record::firstpay>(lord);
    Require(taken.amount() == 0, "已经领取该奖励");
    taken.Set({.amount = 1});
    GiveDropsOfRow(lord, Config<config::firstpurchase>().Sub(1));
}};

const OnRequest recharge{[](Lord& lord, const request::Activity_GetRechargeReweard& request) {
    auto& event = lord.FindOrThrow<record::recharge>({.actId = request.actId});
    RestartDailyCount(lord, event);
    const config::spendingreward row =
        RequireRow(ConfigList<config::spendingreward>(event.gropId()), "id", request.tier);
    Require(Activities().recharges.JudgeSingleRewardCanget(event, row).reached, "条件未完成");
    MarkRewardClaimed(event, "bitGetReward", request.tier);
    GiveDropsOfRow(lord, row);
}};

const OnRequest actionPoints{[](Lord& lord, const request::Activity_GetActPointDrop&) {
    const Meals::Window* window = Activities().meals.CurrentWindow();
    Require(window != nullptr, "未到领取时间");
    Require(Activities().meals.ActionPointOffer() == Meals::Offer::Open, "这个时间点已经领取过");
    PlayerRow(lord).Set({.acpointGetTime = lord.Now()});
    Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt, static_cast<double>(window->actpoint)}});
}};

const OnRequest dinner{[](Lord& lord, const request::Activity_Online_GetDinnerReward&) {
    auto& row = lord.FindOrThrow<record::activitydinner>();
    if (!lord.IsToday(row.refreshTime())) row.Set({.getTimes = 0});
    Require(row.getTimes() < Activities().meals.DinnerRule().gettimes(), "今日领取次数已满");
    Require(Activities().meals.HasDinnerChance(), "需要整点时在线，才可领取");
    row.Add({.getTimes = 1});
    row.Set(
        {.loginTime = lord.Now(), .refreshTime = lord.Now(), .times = std::max<int64_t>(0, row.times() - 1)});
    Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Wood,
                 Activities().meals.DinnerFood(PlayerRow(lord).level())}});
}};

const OnRequest dailySell{[](Lord& lord, const request::Activity_DailySellBuy&) {
    auto& sold = FindOrAdd<record::dailysell>(lord);
    if (!lord.IsToday(sold.refreshTime())) sold.Set({.amount = 0});
    config::dailypack pack = Activities().GetDailySellTemplate(
        lord.FindOrThrow<row::dsplayerinfo>().worldLevel(), sold.amount() + 1);
    Require(bool(pack), "已售罄");
    Pay(lord, {{DROP_TYPE::Currency, pack.cyType(), pack.cyValue()}});
    sold.Add({.amount = 1});
    sold.Set({.refreshTime = lord.Now()});
    GiveDropsOfRow(lord, pack);
}};

// Exchanges a gift code. On this server, the codes are the numbers of the gift packs.
const OnRequest giftCode{[](Lord& lord, const request::Activity_GiftCode& request) {
    int64_t id = std::atoll(request.code.c_str());
    const auto pack = Config<config::giftcode>(id);
    Require(bool(pack), "兑换码错误");
    auto& used = FindOrAdd<row::giftcodeused>(lord, {.pack = id});
    Require(used.times() < pack.takeLimit(), "奖励已领取");
    used.Add({.times = 1});
    GiveDropsOfRow(lord, pack);
    return reply::Activity_GiftCode{.pack = id};
}};

const OnRequest rebate{[](Lord& lord, const request::Activity_YuChongZhiReward&) {
    const auto waiting = lord.All<record::yuchongzhireward>({.nNewPlayerId = 0});
    Require(!waiting.empty(), "奖励已领取");
    for (auto* row : waiting) {
        row->Set({.nNewPlayerId = lord.playerId()});
        for (const Table& product : Config<config::earlypurchase>().Sub(row->nItemId()).dropList().Rows())
            DeliverAgain(lord, product.Int("param"));
    }
}};

const OnRequest giftCard{[](Lord& lord, const request::Activity_JingDongCard& request) {
    const auto row = Config<config::puzzlecard>().Sub(request.tmplId);
    Require(bool(row), "活动已结束");
    CostList pieces;
    for (const Table& piece : row.costList().Rows())
        pieces.emplace_back(piece.Int("type"), piece.Int("param"), 1);
    Pay(lord, pieces);
    constexpr int64_t digits = 1'0000'0000;
    Send(lord, {.name = Markup("京东卡"),
                .text = Markup("您兑换的礼品卡卡号：{number}",
                               {{"number", base::Format("%08d", lord.realm().RandomBelow(digits))}})});
}};

const OnRequest partner{[](Lord& lord, const request::Activity_ofoReward&) {
    if (lord.FindOne<row::partnergift>()) return;
    lord.Add<row::partnergift>({.time = lord.Now()});
    Send(lord, {.name = Markup("合作活动"),
                .text = Markup("合作伙伴为您准备的礼物。"),
                .gifts = ReadDrops(Config<config::partner>().Sub(1).dropList())});
}};

const OnRequest wheel{[](Lord& lord, const request::Activity_BigWheel_ReqWheel& request) {
    auto& state = lord.FindOrThrow<record::bigwheel>();
    const auto rule = Config<config::wheel>().Sub(state.activityId());
    if (!lord.IsToday(state.refreshTime())) state.Set({.todaytimes = 1, .times = rule.wheelTimes()});
    int64_t spins = request.tenTimes ? 10 : 1;
    Require(state.times() >= spins, "今日次数不足");
    if (spins == 1 && state.todaytimes() > 0)
        state.Set({.todaytimes = 0});
    else
        Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, rule.wheelCost()}}, spins);
    state.Add({.times = -spins, .sumWheelTimes = spins});
    state.Set({.refreshTime = lord.Now()});
    const auto slots = ConfigList<config::wheelfield>(state.wheelgroupId());
    std::vector<int64_t> weights;
    for (int slot = 1; slot <= slots.Length(); ++slot) weights.push_back(slots.Sub(slot).weight());
    DropList won;
    reply::Activity_BigWheel_ReqWheel result{.prizes = {}};
    for (int64_t i = 0; i < spins; ++i) {
        const auto slot = static_cast<int64_t>(lord.realm().RandomByWeight(weights)) + 1;
        const Drop& prize = won.emplace_back(slots.Sub(slot));
        result.prizes.push_back(
            {.slot = slot, .type = prize.type, .param = prize.param, .amount = prize.amount});
    }
    Give(lord, won);
    return result;
}};

const OnRequest wheelChest{[](Lord& lord, const request::Activity_BigWheel_GetTimesReward& request) {
    auto& state = lord.FindOrThrow<record::bigwheel>();
    const config::wheelchest chest =
        RequireRow(ConfigList<config::wheelchest>(state.wheelgroupId()), "id", request.chest);
    Require(state.sumWheelTimes() >= chest.times(), "开启条件不足");
    MarkRewardClaimed(state, "bitreward", request.chest);
    GiveDropsOfRow(lord, chest);
}};

// Sells an item of the "great value" offer. The more the player has paid today, the more purchases are
// allowed, up to a limit. A purchase may by chance give the goods several times (`lucky`). The purchase whose
// number is in the table's column "critical" always does.
const OnRequest greatValue{[](Lord& lord, const request::Activity_GreateValue_Buy& request) {
    auto& goods = lord.FindOrThrow<record::greatvalueItem>({.dataId = request.goodsId});
    auto& run = lord.FindOrThrow<record::greatvalue>({.dataId = goods.greatvalueId()});
    const config::shopitem item = Shops().GetShopItemTmplate(goods.tmplId());
    CostList price;
    for (const config::goodsprice& cost : item.cost().Rows())
        price.emplace_back(DROP_TYPE::Currency, cost.cyType(), cost.cyValue());
    Pay(lord, price);
    const config::bargain rule = Activities().GetGreatValueTmpl(run.actId());
    const int64_t allowed = std::min(run.times() / std::max<int64_t>(1, rule.payment()), rule.maxtimes());
    Require(lord.IsToday(run.refreshTime()) && run.usetimes() < allowed, "购买次数不足");
    run.Add({.usetimes = 1});
    constexpr int64_t thousand = 1000;
    const script::Function byLot = Config<config::bargainluck>().Sub(1).critical();
    const int64_t lucky = run.usetimes() == rule.critical() ? rule.criticaltimes()
                                                            : byLot(lord.realm().RandomBelow(thousand)).Int();
    Give(lord, {{item.dropType(), item.dropParam(), item.dropAmount() * static_cast<double>(lucky)}});
    return reply::Activity_GreateValue_Buy{.multiplier = lucky};
}};

// ---- at fixed times

// Sends yesterday's diamonds of a monthly card that the player didn't collect.
const DailyTimer cards{0, 0, [](Lord& lord) {
    for (auto* card : lord.All<record::paydailyreward>())
        if (card->endTime() >= lord.Now() - 1 && card->refreshTime() < lord.Now() - secondsPerDay)
            Send(lord, {.name = Markup("月卡奖励"),
                        .text = Markup("您昨日未领取的月卡钻石。"),
                        .gifts = {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB,
                                   Activities().payments.Template(card->tmplId()).currencyValue()}}});
}};

// Ends a day's set of goals in a lord's first seven days, and begins the next day's set.
const RowTimer goals{&record::aimTask::endTime, [](Lord& lord, record::aimTask& aim) {
    const int64_t day = aim.tmplId();
    std::vector<DropList> forgotten;
    for (int64_t task : Activities().GetTaskList(day)) {
        if (lord.FindOne<record::task>({.completeTmplId = task}))
            forgotten.push_back(ReadDrops(Tasks().GetTaskTmpl(task).reward()));
        lord.DeleteAll<record::task>({.tmplId = task});
    }
    MailUnclaimedRewards(lord, "七日目标", forgotten);
    const auto next = Activities().GetTaskList(day + 1);
    if (next.empty()) return lord.Delete(aim);
    for (int64_t task : next) lord.Add<record::task>({.tmplId = task});
    aim.Set({.tmplId = day + 1, .endTime = lord.Now() + Config<config::daygoals>().Sub(day + 1).lastTime()});
}};

// ---- dinner: each full hour gives a chance to every lord who is online; chances expire at midnight

// Runs before the chance of 24:00 is given, which counts for the new day.
const DailyTimer dinnerIsOver{0, 0, [](Lord& lord) {
    if (auto* dinner = lord.FindOne<record::activitydinner>()) dinner->Set({.times = 0});
}};
std::vector<int64_t> DinnerTimes() {
    const config::dinner rule = Activities().meals.DinnerRule();
    return FullHours(rule.fromhour(), rule.tohour() + 1);
}
const DailyTimer dinnerTime{DinnerTimes, [](Lord& lord) {
    if (auto* dinner = lord.IsOnline() ? lord.FindOne<record::activitydinner>() : nullptr)
        dinner->Add({.times = 1});
}};
const OnLogin arrive{
    [](Lord& lord) { FindOrAdd<record::activitydinner>(lord).Set({.loginTime = lord.Now()}); }};

}  // namespace
}  // namespace dev
