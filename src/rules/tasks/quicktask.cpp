#include "config/tasks.h"
#include "record/guide.h"
#include "rules/army/forecast.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/warpause.h"
#include "rules/world/guards.h"

bool TaskMgr::WaitsForWar(const config::task& task) { return task.needsWar() && IsWarPaused(); }

namespace {

enum Feasibility { Now, Perhaps, Later, Unlikely };

// Estimates whether the player can do a task now, while the war is paused. `Later` means that the task has to
// wait for the war or takes too long.
Feasibility FeasibilityOf(const config::task& task) {
    // True if the player has left a season early: the war then stays paused for more than a day.
    const bool restsForDays = IsInFuture(WarResumeTime() - secondsPerDay);
    if (TaskMgr::WaitsForWar(task) || (task.takesHours() && !restsForDays)) return Later;
    if (const script::Table takes = task.takes(); takes && !CostMgr::CanPay(ReadCosts(takes)))
        return Unlikely;
    const int64_t guarded = FirstPlaceToTake(task.place());
    if (!guarded) return Now;
    // `Now` requires that the player can win with 75% of their power, since some soldiers may stay in the
    // reserve.
    constexpr double few = 0.75;
    const double odds = PowerRatioToGuards(guarded);
    const auto mayWin = [](double own) { return ForecastFight(own, 1).warning.empty(); };
    return mayWin(few * odds) ? Now : mayWin(odds) ? Perhaps : Unlikely;
}

}  // namespace

// Prefers tasks of the current chapter, in the order of the table's `sort`. While the war is paused, tasks
// that the player can do now come first, even if they don't belong to the chapter.
TaskMgr::QuickTask TaskMgr::PickQuickTask() {
    config::chapter chapter = GetCurrentChapterId();
    if (chapter && GetChapterValue()[chapter.id()] >= chapter.value()) chapter = nullptr;
    const bool isResting = IsWarPaused();
    QuickTask quick;
    std::tuple<Feasibility, bool, int64_t> first{Unlikely, true, INT64_MAX};
    for (const auto& task : AllRecords<record::task>()) {
        int64_t id = task->tmplId(), completed = task->completeTmplId();
        const config::task own = IsAimTask(id) ? nullptr : GetTaskTmpl(id);
        const bool isOtherChapter = chapter && GetChapterRelationTmpl(id).chapterId != chapter.id();
        if (!own) continue;
        if (completed > 0) (isOtherChapter && !isResting ? quick.besideComplete : quick.anyComplete) = true;
        bool runs = task->value() >= 0;
        const config::task shown = runs ? own : ClaimableTaskTmpl(completed);
        const std::tuple place{runs && isResting ? FeasibilityOf(own) : Now, isOtherChapter, own.sort()};
        if (!shown || place >= first) continue;
        first = place;
        quick.tmpl = shown;
        quick.data = task;
        quick.complete = !runs;
    }
    return quick;
}
