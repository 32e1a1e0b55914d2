#include "devserver/features/calendar.h"

#include "devserver/economy.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/tasks/openfuncs.h"
#include "rules/war/limitedhero.h"

namespace dev {
namespace {

using namespace RechargeActivityDef;

constexpr int64_t aWeek = 7 * aDay;

struct Week {
    int64_t number, start;  // since Sunday, 4 January 1970
    explicit Week(const World& world) {
        const int64_t firstSunday = 3 * aDay - world.SourceZone();
        number = (world.Now() - firstSunday) / aWeek;
        start = firstSunday + number * aWeek;
    }
};

// Of a table's rows the one for the lord's level.
int64_t GroupFor(Lord& lord, const std::string& table, int64_t id, const char* highest, const char* group) {
    const int64_t level = lord.Must("player").Int("level");
    for (const script::Entry& entry : Config(table, id).Entries())
        if (const script::Table row = entry.value.AsTable(); row.Int("fromlevel") <= level && level <= row.Int(highest)) return row.Int(group);
    return 0;
}

void OfferRewards(Lord& lord, int64_t event, int64_t begins, int64_t ends) {
    if (ends < lord.Now() || lord.One("recharge", {{"actId", event}})) return;
    const int64_t group =
        GroupFor(lord, "activity/rechargegroup", Config("activity/activityrecharge").Sub(event).Int("groupId"), "tolevel", "rechargegid");
    if (group) lord.Add("recharge", {{"actId", event}, {"gropId", group}, {"beginTime", begins}, {"endTime", ends}});
}

void OfferWheel(Lord& lord, const Week& now) {
    constexpr int64_t wheels = 5;
    const int64_t id = 1 + now.number / 4 % wheels;
    const script::Table rule = Config("activity/bigwheel/bigwheelactivity").Sub(id);
    const int64_t group = GroupFor(lord, "activity/bigwheel/bigwheelup", rule.Int("rewardgrpId"), "torlevel", "rewardGrpId");
    if (group && !lord.One("bigwheel"))
        lord.Add("bigwheel", {{"activityId", id},
                              {"wheelgroupId", group},
                              {"todaytimes", 1},
                              {"times", rule.Int("wheelTimes")},
                              {"refreshTime", lord.Now()},
                              {"beginTime", now.start},
                              {"endTime", now.start + aWeek - 1}});
}

// On Thursday, Friday and Saturday, each day with other goods.
void OfferGreatValue(Lord& lord, const Week& now) {
    constexpr int64_t thursday = 4, runs = 14;
    const int64_t today = (lord.Now() - now.start) / aDay;
    if (today < thursday || lord.One("greatvalue")) return;
    const int64_t id = 1 + (now.number / 4 * 3 + today - thursday) % runs, midnight = now.start + today * aDay;
    const Row& run = lord.Add("greatvalue", {{"actId", id}, {"beginTime", midnight}, {"endTime", midnight + aDay - 1}});
    const int64_t group = Activities().GetGreatValueTmpl(id).Int("groupId");
    for (const double goods : Config("activity/greatvalue/greatvaluegoods").Sub(group).Numbers())
        lord.Add("greatvalueItem", {{"greatvalueId", run.id()}, {"tmplId", static_cast<int64_t>(goods)}});
}

// Its tables know when each run begins and until when it is shown.
void OfferHeroes(Lord& lord, const Week& now) {
    const script::Table run = Config("activity/dslimitedhero", now.number / 4);
    if (lord.Now() >= run.Int("showTime") || lord.One("dslimitedhero")) return;
    lord.Add("dslimitedhero", {{"tmplId", run.Int("id")}});
    lord.Add("dslimitedheroplayer", {{"dsPlayerId", lord.playerId()}});
}

void Offer(Lord& lord) {
    if (!lord.One("player")) return;
    const Week now(lord);
    if (const auto heroes = LimitedHero::Current(); !heroes || heroes->shownTo <= lord.Now())
        for (const char* tag : {"dslimitedhero", "dslimitedheroplayer"}) lord.DeleteAll(tag);
    if (now.number % 4 == 2) OfferHeroes(lord, now);
    for (const char* tag : {"recharge", "bigwheel", "greatvalue"})
        for (Row* event : lord.All(tag))
            if (event->Int("endTime") < lord.Now()) {
                if (event->tag() == "greatvalue") lord.DeleteAll("greatvalueItem", {{"greatvalueId", event->id()}});
                lord.Delete(*event);
            }
    constexpr int64_t firstEvent = 11, events = 79;
    const int64_t thisWeeks = firstEvent + now.number % events;
    const script::Table dates = Config("activity/activityrecharge").Sub(thisWeeks);  // of its first run
    OfferRewards(lord, thisWeeks, now.start, now.start + ServerTimeOf(dates.Text("endTime")) - ServerTimeOf(dates.Text("beginTime")));
    const int64_t came = lord.Must("player").Int("createTime");
    for (int64_t event : {10000, 2, 3}) OfferRewards(lord, event, came, came + aWeek);  // of his first days
    if (now.number % 4 == 0) OfferWheel(lord, now);
    if (now.number % 4 == 1) OfferGreatValue(lord, now);
}

const Daily newDay{0, 0, Offer};
const OnLogin come{Offer};

// The goals of his first seven days begin when he can see them.
const OnChange goals{[](Lord& lord) {
    if (lord.One("aimbegun") || (!lord.One("aimTask") && !IsFuncOpen(FuncDef_AimTask))) return;
    lord.Add("aimbegun", {{"time", lord.Now()}});
    if (lord.One("aimTask")) return;
    lord.Add("aimTask", {{"tmplId", 1}, {"endTime", lord.Now() + Config("aimtask/aimtask").Sub(1).Int("lastTime")}});
    for (int64_t task : Activities().GetTaskList(1))
        if (!lord.One("task", {{"tmplId", task}})) lord.Add("task", {{"tmplId", task}});
}};

}  // namespace

void CountAnew(Lord& lord, Row& event) {
    const int64_t type = Activities().recharges.TypeOf(event);
    const bool daily = type == RechargeType_DayPayment || type == RechargeType_DayCost || type == RechargeType_DayPaymentTmpl;
    if (!daily || lord.IsToday(event.Int("refreshTime"))) return;
    event.Set("rechargeParam", 0);
    event.Set("bitGetReward", 0);
    event.Set("refreshTime", lord.Now());
}

void CountSpent(Lord& lord, int64_t diamonds) {
    for (Row* event : lord.All("recharge")) {
        const int64_t type = Activities().recharges.TypeOf(*event);
        if (type != RechargeType_DayCost && type != RechargeType_TotalCost) continue;
        CountAnew(lord, *event);
        event->Add("rechargeParam", diamonds);
    }
}

}  // namespace dev
