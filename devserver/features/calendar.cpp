#include "devserver/features/calendar.h"

#include "config/activities.h"
#include "config/tasks.h"
#include "devserver/economy.h"
#include "devserver/features/mail.h"
#include "record/activity.h"
#include "record/guide.h"
#include "record/player.h"
#include "row/own.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/bigwheel.h"
#include "rules/tasks/openfuncs.h"
#include "rules/war/limitedhero.h"

namespace dev {
namespace {

constexpr int64_t aWeek = 7 * secondsPerDay;

struct Week {
    // `number`: weeks since Sunday, 4 January 1970; `start`: the beginning of this week.
    int64_t number, start;
    explicit Week(const RealmView& world) {
        const int64_t firstSunday = 3 * secondsPerDay - world.SourceTimeZone();
        number = (world.Now() - firstSunday) / aWeek;
        start = firstSunday + number * aWeek;
    }
};

// Returns the column `group` of the table's row for the lord's level. A row applies from "fromlevel"
// to the column `highest`.
int64_t RewardGroupFor(Lord& lord, const std::string& table, int64_t id, const char* highest,
                       const char* group) {
    const int64_t level = lord.FindOrThrow<record::player>().level();
    for (const script::Entry& entry : Config(table, id).Entries())
        if (const script::Table row = entry.value.AsTable();
            row.Int("fromlevel") <= level && level <= row.Int(highest))
            return row.Int(group);
    return 0;
}

void OfferRewards(Lord& lord, int64_t event, int64_t begins, int64_t ends) {
    if (ends <= lord.Now() || lord.FindOne<record::recharge>({.actId = event})) return;
    const int64_t group =
        RewardGroupFor(lord, "activity/rechargegroup", Config<config::spendingevent>().Sub(event).groupId(),
                       "tolevel", "rechargegid");
    if (group)
        lord.Add<record::recharge>({.actId = event, .gropId = group, .beginTime = begins, .endTime = ends});
}

// Offers the events whose dates include today. If there are none, offers one of the weekly events, in turn.
void OfferDatedRewards(Lord& lord, const Week& now) {
    constexpr int64_t firstWeekly = 11, newcomers = 10000;
    struct Dated {
        int64_t event, begins, ends;
    };
    std::vector<Dated> weekly;
    bool isDated = false;
    for (const script::Entry& entry : Config<config::spendingevent>().Entries()) {
        const config::spendingevent row = entry.value.AsTable();
        const Dated dated{entry.key.Int(), ParseServerTime(row.beginTime()), ParseServerTime(row.endTime())};
        if (dated.begins <= lord.Now() && lord.Now() < dated.ends) {
            OfferRewards(lord, dated.event, dated.begins, dated.ends);
            isDated = true;
        }
        if (dated.event >= firstWeekly && dated.event != newcomers) weekly.push_back(dated);
    }
    if (isDated || weekly.empty()) return;
    std::ranges::sort(weekly, {}, &Dated::event);
    const Dated& own = weekly[static_cast<size_t>(now.number % std::ssize(weekly))];
    OfferRewards(lord, own.event, now.start, now.start + own.ends - own.begins);
}

void OfferWheel(Lord& lord, const Week& now) {
    const auto wheels = Config<config::wheel>();
    const int64_t id = 1 + now.number / 4 % std::max(1, wheels.Length());
    const config::wheel rule = wheels.Sub(id);
    const int64_t group =
        RewardGroupFor(lord, "activity/bigwheel/bigwheelup", rule.rewardgrpId(), "torlevel", "rewardGrpId");
    if (group && !lord.FindOne<record::bigwheel>())
        lord.Add<record::bigwheel>({.activityId = id,
                                    .wheelgroupId = group,
                                    .todaytimes = 1,
                                    .times = rule.wheelTimes(),
                                    .refreshTime = lord.Now(),
                                    .beginTime = now.start,
                                    .endTime = now.start + aWeek - 1});
}

// Opens the "great value" offer on Thursday, Friday and Saturday, each day with other goods.
void OfferGreatValue(Lord& lord, const Week& now) {
    constexpr int64_t thursday = 4;
    const int64_t runs = Config<config::bargain>().Length();
    const int64_t today = (lord.Now() - now.start) / secondsPerDay;
    if (!runs || today < thursday || lord.FindOne<record::greatvalue>()) return;
    const int64_t id = 1 + (now.number / 4 * 3 + today - thursday) % runs,
                  midnight = now.start + today * secondsPerDay;
    const auto& run = lord.Add<record::greatvalue>(
        {.actId = id, .beginTime = midnight, .endTime = midnight + secondsPerDay - 1});
    const int64_t group = Activities().GetGreatValueTmpl(id).groupId();
    for (const double goods : Config("activity/greatvalue/greatvaluegoods").Sub(group).Numbers())
        lord.Add<record::greatvalueItem>({.greatvalueId = run.id(), .tmplId = static_cast<int64_t>(goods)});
}

// Opens the ranking event for limited heroes. Its table says when it begins and until when it is shown.
void OfferLimitedHeroes(Lord& lord, const Week& now) {
    const auto run = Config<config::heroevent>(now.number / 4);
    if (lord.Now() >= run.showTime() || lord.FindOne<record::dslimitedhero>()) return;
    lord.Add<record::dslimitedhero>({.tmplId = run.id()});
    lord.Add<record::dslimitedheroplayer>({.dsPlayerId = lord.playerId()});
}

std::vector<DropList> UnclaimedHeroes(const LimitedHero& event) {
    std::vector<DropList> rewards;
    for (const LimitedHero::Reward& reward : event.Rewards())
        if (reward.reached && !reward.taken) rewards.push_back({reward.drop});
    return rewards;
}

void SendRewards(Lord& lord, const record::recharge& event) {
    RechargeRewards& rewards = Activities().recharges;
    MailUnclaimedRewards(lord, rewards.NameOf(event), rewards.UnclaimedRewards(event));
}

void OfferEvents(Lord& lord) {
    if (!lord.FindOne<record::player>()) return;
    const Week now(lord);
    if (const auto heroes = LimitedHero::Current(); !heroes || heroes->shownTo <= lord.Now()) {
        if (heroes) MailUnclaimedRewards(lord, "限时橙将", UnclaimedHeroes(*heroes));
        for (const char* tag : {"dslimitedhero", "dslimitedheroplayer"}) lord.DeleteAll(tag);
    }
    if (now.number % 4 == 2) OfferLimitedHeroes(lord, now);
    OfferDatedRewards(lord, now);
    const int64_t came = lord.FindOrThrow<record::player>().createTime();
    // Events of a lord's first week.
    for (int64_t event : {10000, 2, 3}) OfferRewards(lord, event, came, came + aWeek);
    if (now.number % 4 == 0) OfferWheel(lord, now);
    if (now.number % 4 == 1) OfferGreatValue(lord, now);
}

void RestartDailyCounts(Lord& lord) {
    for (auto* event : lord.All<record::recharge>()) RestartDailyCount(lord, *event);
}

const DailyTimer newDay{0, 0, [](Lord& lord) {
    OfferEvents(lord);
    if (lord.IsOnline()) RestartDailyCounts(lord);
}};
const OnLogin come{[](Lord& lord) {
    OfferEvents(lord);
    RestartDailyCounts(lord);
}};

// ---- ends of events: earned rewards are sent by mail

const RowTimer rewardsEnd{&record::recharge::endTime, [](Lord& lord, record::recharge& event) {
    SendRewards(lord, event);
    lord.Delete(event);
}};
const RowTimer wheelEnds{&record::bigwheel::endTime, [](Lord& lord, record::bigwheel& wheel) {
    MailUnclaimedRewards(
        lord, "大转盘",
        BigWheel(std::static_pointer_cast<record::bigwheel>(wheel.shared_from_this())).UnclaimedRewards());
    lord.Delete(wheel);
}};
const RowTimer offerEnds{&record::greatvalue::endTime, [](Lord& lord, record::greatvalue& offer) {
    lord.DeleteAll<record::greatvalueItem>({.greatvalueId = offer.id()});
    lord.Delete(offer);
}};

// Begins the goals of a lord's first seven days as soon as the player can see them.
const OnChange goals{[](Lord& lord) {
    if (lord.FindOne<row::aimbegun>() || (!lord.FindOne<record::aimTask>() && !IsFuncOpen(FuncDef_AimTask)))
        return;
    lord.Add<row::aimbegun>({.time = lord.Now()});
    if (lord.FindOne<record::aimTask>()) return;
    lord.Add<record::aimTask>(
        {.tmplId = 1, .endTime = lord.Now() + Config<config::daygoals>().Sub(1).lastTime()});
    for (int64_t task : Activities().GetTaskList(1))
        if (!lord.FindOne<record::task>({.tmplId = task})) lord.Add<record::task>({.tmplId = task});
}};

}  // namespace

void RestartDailyCount(Lord& lord, record::recharge& event) {
    if (!Activities().recharges.IsDaily(event) || lord.IsToday(event.refreshTime())) return;
    SendRewards(lord, event);
    event.Set({.rechargeParam = 0, .bitGetReward = 0, .refreshTime = lord.Now()});
}

void CountSpentDiamonds(Lord& lord, int64_t diamonds) {
    using namespace RechargeActivityDef;
    for (auto* event : lord.All<record::recharge>()) {
        const int64_t type = Activities().recharges.TypeOf(*event);
        if (type != RechargeType_DayCost && type != RechargeType_TotalCost) continue;
        RestartDailyCount(lord, *event);
        event->Add({.rechargeParam = diamonds});
    }
}

}  // namespace dev
