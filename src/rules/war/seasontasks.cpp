#include "rules/war/seasontasks.h"

#include <algorithm>

#include "record/country.h"
#include "rules/war/campaignmapmgr.h"

namespace {

int64_t OwnTitle() {
    RecordPtr joiner = CampaignMapMgr::Joiner();
    return joiner ? joiner->Int("workId") : 0;
}

SeasonTask Describe(const RecordPtr& record) {
    SeasonTask task{record, War().GetWarTaskTmpl(record->Int("tmplId"))};
    if (!task.tmpl) return task;
    task.isForCountry = record->tag() == "warCountryTask";
    task.isTaken = OneRecord("warTaskGetReward", {{"tmplId", record->Int("tmplId")}}) != nullptr;
    task.canTake =
        !task.isTaken && record->Int("value") >= task.tmpl.Int("parama") && task.IsTitleHighEnough();
    if (script::Table drops = War().GetWarTaskDropTmpl(task.tmpl.Int("dropid", 1))) {
        if (drops.Sub("dropList")) task.rewards = ReadDrops(drops.Sub("dropList"));
        if (drops.Sub("firstDropList")) task.firstRewards = ReadDrops(drops.Sub("firstDropList"));
    }
    return task;
}

}  // namespace

bool SeasonTask::IsTitleHighEnough() const { return OwnTitle() >= tmpl.Int("workerlimit"); }

bool SeasonTask::IsOwnCountryFirst() const {
    RecordPtr joiner = CampaignMapMgr::Joiner();
    return isForCountry && joiner && record->Int("completeCountryId") > 0 &&
           record->Int("completeCountryId") == joiner->Int("countryId");
}
bool SeasonTask::CanBeFirst() const {
    return !isForCountry || record->Int("completeCountryId") == 0 || IsOwnCountryFirst();
}

std::vector<SeasonTask> SeasonTasks() {
    RecordList records = AllRecords("warPlyTask");
    if (auto country = CampaignMapMgr::Country())
        for (const auto& task : AllRecords<record::warCountryTask>({.warcountryId = country->dataId()}))
            records.push_back(task);
    std::vector<SeasonTask> tasks;
    for (const RecordPtr& record : records)
        if (SeasonTask task = Describe(record); task.tmpl) tasks.push_back(std::move(task));
    auto place = [](const SeasonTask& task) {
        return std::tuple(task.isTaken, !task.canTake, task.tmpl.Int("parama") - task.record->Int("value"),
                          task.tmpl.Int("workerlimit"), task.tmpl.Int("id"));
    };
    std::stable_sort(tasks.begin(), tasks.end(),
                     [&](const SeasonTask& a, const SeasonTask& b) { return place(a) < place(b); });
    return tasks;
}

bool HasSeasonTaskReward() {
    if (!CampaignMapMgr::Joiner()) return false;
    std::vector<SeasonTask> tasks = SeasonTasks();
    return std::any_of(tasks.begin(), tasks.end(), [](const SeasonTask& task) { return task.canTake; });
}
