#include "rules/army/forecast.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/warpause.h"
#include "rules/world/guards.h"

bool TaskMgr::WaitsForWar(const script::Table& task) { return task.Truth("needsWar") && IsWarPaused(); }

namespace {

enum Turn { Now, Perhaps, InTheMorning, Hardly };

// When the player can do a task while the war is paused, or how likely they are to succeed now.
Turn TurnOf(const script::Table& task) {
    // True if the player has left a season early: the war then stays paused for more than a day.
    const bool restsForDays = WarResumeTime() > ServerTime() + secondsPerDay;
    if (TaskMgr::WaitsForWar(task) || (task.Truth("takesHours") && !restsForDays)) return InTheMorning;
    if (const script::Table takes = task.Sub("takes"); takes && !CostMgr::CanPay(ReadCosts(takes)))
        return Hardly;
    const int64_t guarded = FirstPlaceToTake(task.Int("place"));
    if (!guarded) return Now;
    // `Now` requires that the player can win with 75% of their power, since some soldiers may stay in the
    // reserve.
    constexpr double few = 0.75;
    const double odds = PowerRatioToGuards(guarded);
    const auto mayWin = [](double own) { return ForecastFight(own, 1).warning.empty(); };
    return mayWin(few * odds) ? Now : mayWin(odds) ? Perhaps : Hardly;
}

}  // namespace

// Prefers tasks of the current chapter, in the order of the table's `sort`. While the war is paused, tasks
// that the player can do now come first, even if they don't belong to the chapter.
TaskMgr::QuickTask TaskMgr::PickQuickTask() {
    script::Table chapter = GetCurrentChapterId();
    if (chapter && GetChapterValue()[chapter.Int("id")] >= chapter.Int("value")) chapter = nullptr;
    const bool isResting = IsWarPaused();
    QuickTask quick;
    std::tuple<Turn, bool, int64_t> first{Hardly, true, INT64_MAX};
    for (const RecordPtr& task : AllRecords("task")) {
        int64_t id = task->Int("tmplId"), completed = task->Int("completeTmplId");
        script::Table own = IsAimTask(id) ? nullptr : GetTaskTmpl(id);
        const bool isBeside = chapter && GetChapterRelationTmpl(id).chapterId != chapter.Int("id");
        if (!own) continue;
        if (completed > 0) (isBeside && !isResting ? quick.besideComplete : quick.anyComplete) = true;
        bool runs = task->Int("value") >= 0;
        script::Table shown = runs ? own : completed > 0 ? GetTaskTmpl(completed) : nullptr;
        const std::tuple place{runs && isResting ? TurnOf(own) : Now, isBeside, own.Int("sort")};
        if (!shown || place >= first) continue;
        first = place;
        quick.tmpl = shown;
        quick.data = task;
        quick.complete = !runs;
    }
    return quick;
}
