#include "rules/war/seasontasks.h"

#include <algorithm>

#include "config/season.h"
#include "record/country.h"
#include "record/season.h"
#include "rules/war/campaignmapmgr.h"

namespace {

int64_t OwnTitle() {
    auto joiner = CampaignMapMgr::Joiner();
    return joiner ? joiner->workId() : 0;
}

SeasonTask Describe(int64_t id, int64_t value) {
    SeasonTask task{War().GetWarTaskTmpl(id), value};
    if (!task.tmpl) return task;
    task.isTaken = OneRecord<record::warTaskGetReward>({.tmplId = id}) != nullptr;
    task.canTake = !task.isTaken && value >= task.tmpl.parama() && task.IsTitleHighEnough();
    const config::seasontaskreward drops = War().GetWarTaskDropTmpl(task.tmpl.dropid(1));
    task.rewards = ReadDrops(drops.dropList());
    task.firstRewards = ReadDrops(drops.firstDropList());
    return task;
}

}  // namespace

bool SeasonTask::IsTitleHighEnough() const { return OwnTitle() >= tmpl.workerlimit(); }

bool SeasonTask::IsOwnCountryFirst() const {
    auto joiner = CampaignMapMgr::Joiner();
    return isForCountry && joiner && firstCountry > 0 && firstCountry == joiner->countryId();
}
bool SeasonTask::CanBeFirst() const { return !isForCountry || firstCountry == 0 || IsOwnCountryFirst(); }

std::vector<SeasonTask> SeasonTasks() {
    std::vector<SeasonTask> tasks;
    for (const auto& record : AllRecords<record::warPlyTask>())
        tasks.push_back(Describe(record->tmplId(), record->value()));
    if (auto country = CampaignMapMgr::Country())
        for (const auto& record : AllRecords<record::warCountryTask>({.warcountryId = country->dataId()})) {
            SeasonTask& task = tasks.emplace_back(Describe(record->tmplId(), record->value()));
            task.isForCountry = true;
            task.firstCountry = record->completeCountryId();
        }
    std::erase_if(tasks, [](const SeasonTask& task) { return !task.tmpl; });
    auto place = [](const SeasonTask& task) {
        return std::tuple(task.isTaken, !task.canTake, task.tmpl.parama() - task.value,
                          task.tmpl.workerlimit(), task.tmpl.id());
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
