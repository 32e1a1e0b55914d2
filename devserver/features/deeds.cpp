#include "devserver/features/deeds.h"

#include "config/liveness.h"
#include "config/season.h"
#include "devserver/features/mail.h"
#include "devserver/features/warevents.h"
#include "devserver/features/warseason.h"
#include "devserver/server.h"
#include "message/season.h"
#include "record/country.h"
#include "record/modes.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/own.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/config.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"
#include "rules/war/seasontasks.h"

namespace dev {
namespace {

// ---- liveness

void AddLiveness(Lord& lord, const std::string& deed, int64_t amount) {
    for (const config::activitydeed& row : Config<config::activitydeed>().Rows()) {
        if (row.deed() != deed) continue;
        auto& liveness = lord.FindOrThrow<record::liveness>();
        auto& today = FindOrAdd<row::livenessdeed>(lord, {.livenessId = liveness.id(), .kind = row.kind()});
        const int64_t points = std::min(amount * row.points(), row.most() - today.points());
        if (points <= 0) continue;
        today.Add({.points = points});
        liveness.Add({.liveValue = points});
    }
}

// ---- the season's tasks

std::vector<config::seasontask> TaskTemplates(bool country) {
    std::vector<config::seasontask> tasks;
    for (int64_t id = 1; config::seasontask task = War().GetWarTaskTmpl(id); ++id)
        if ((task.iscountry() > 0) == country) tasks.push_back(task);
    return tasks;
}

// Updates the tasks that count this deed; `value` returns the new progress for a task's row.
template <class Value>
void UpdateTasks(RealmView& world, const char* tag, const std::string& deed, Value value) {
    for (Row* task : world.All(tag)) {
        const config::seasontask tmpl = War().GetWarTaskTmpl(task->Int("tmplId"));
        if (tmpl.deed() == deed)
            task->Set("value", std::max(task->Int("value"), std::min(tmpl.parama(), value(*task))));
    }
}

const OnSeasonBegin countryTasks{[](RealmView& season) {
    for (const auto* country : season.All<record::warcountry>())
        for (const config::seasontask& task : TaskTemplates(true))
            season.Add<record::warCountryTask>(
                Room::OfCountry(*season.RoomOf(Room::Season), country->countryId()),
                {.tmplId = task.id(), .warcountryId = country->id()});
}};
const OnJoinWar ownTasks{[](Lord& lord) {
    FindOrAdd<record::liveness>(lord, {.livPlayerId = lord.playerId()})
        .Set({.worldLv = War().SeasonWorldLevel()});
    for (const config::seasontask& task : TaskTemplates(false))
        lord.Add<record::warPlyTask>({.tmplId = task.id()});
}};

// Updates the season's tasks that depend on what the lord is or owns.
const OnChange tasks{{"warjoiner", "warplyPowerCity", "warPlyTask"}, [](Lord& lord) {
    const auto* joiner = lord.FindOne<record::warjoiner>({.warPlayerId = lord.playerId()});
    if (!joiner) return;
    const auto reached = [&lord](const char* what, int64_t value) {
        UpdateTasks(lord, "warPlyTask", what, [value](const Row&) { return value; });
    };
    reached("devotion", SeasonDevotion());
    reached("title", joiner->workId());
    reached("fief", static_cast<int64_t>(lord.All<record::warplyPowerCity>().size()));
}};

DropList RewardsOf(const SeasonTask& task) {
    return task.IsOwnCountryFirst() ? DropManager::MergeDropAry({task.rewards, task.firstRewards})
                                    : task.rewards;
}

// Sends unclaimed rewards of the season's tasks when the lord leaves the war, for whatever reason.
const OnLeaveWar unclaimed{[](Lord& lord) {
    std::vector<DropList> forgotten;
    for (const SeasonTask& task : SeasonTasks())
        if (task.canTake) forgotten.push_back(RewardsOf(task));
    MailUnclaimedRewards(lord, "赛季任务", forgotten);
}};

const OnRequest reward{[](Lord& lord, const request::War_WarTaskTakeReward& request) {
    const int64_t id = request.taskTmplId;
    const auto tasks = SeasonTasks();
    const auto task =
        std::ranges::find_if(tasks, [id](const SeasonTask& task) { return task.tmpl.id() == id; });
    Require(task != tasks.end() && task->value >= task->tmpl.parama(), "任务未完成");
    Require(task->IsTitleHighEnough(), "爵位不足");
    Require(!task->isTaken, "奖励已领取");
    lord.Add<record::warTaskGetReward>({.tmplId = id});
    Give(lord, RewardsOf(*task));
}};

}  // namespace

void CountDeed(Lord& lord, const std::string& deed, int64_t amount, int64_t city) {
    if (!lord.FindOne<record::warjoiner>({.warPlayerId = lord.playerId()})) return;
    ScopedRecordSource scope(lord);
    AddLiveness(lord, deed, amount);
    const auto more = [amount](const Row& task) { return task.Int("value") + amount; };
    UpdateTasks(lord, "warPlyTask", deed, more);
    if (deed == "win" || deed == "lose") UpdateTasks(lord, "warPlyTask", "battle", more);
    CountInEvents(lord, deed, amount, city);
}

void EarnSeasonDevotion(Lord& lord, int64_t amount, int64_t city) {
    Give(lord, {{DROP_TYPE::WarDevote, 0, static_cast<double>(amount)}});
    ScopedRecordSource scope(lord);
    CountLostDevotion(lord, amount, city);
}

void CountCityTask(RealmView& season, int64_t country) {
    const int64_t id = *season.RoomOf(Room::Season);
    RealmView its(season.realm(), {Room::OfCountry(id, country)});
    UpdateTasks(its, "warCountryTask", "city", [](const Row& task) { return task.Int("value") + 1; });
    for (const auto* task : its.All<record::warCountryTask>({.completeCountryId = 0})) {
        if (task->value() < War().GetWarTaskTmpl(task->tmplId()).parama()) continue;
        // Tells all countries which one has completed the task first.
        for (const auto* other : season.All<record::warcountry>())
            for (auto* known : RealmView(season.realm(), {Room::OfCountry(id, other->countryId())})
                                   .All<record::warCountryTask>({.tmplId = task->tmplId()}))
                known->Set({.completeCountryId = country});
    }
}

}  // namespace dev
