#include "rules/tasks/taskmgr.h"
#include "rules/war/warpause.h"

bool TaskMgr::WaitsForWar(const script::Table& task) { return task.Truth("needsWar") && IsWarResting(); }

// Of the current chapter until that is done; the one that its table sorts first. While the war rests, other lines go on
// and its own tasks come last.
TaskMgr::QuickTask TaskMgr::PickQuickTask() {
    script::Table chapter = GetCurrentChapterId();
    if (chapter && GetChapterValue()[chapter.Int("id")] >= chapter.Int("value")) chapter = nullptr;
    QuickTask quick;
    std::tuple<bool, bool, int64_t> first{true, true, INT64_MAX};
    for (const RecordPtr& task : AllRecords("task")) {
        int64_t id = task->Int("tmplId"), completed = task->Int("completeTmplId");
        script::Table own = IsAimTask(id) ? nullptr : GetTaskTmpl(id);
        const bool isBeside = chapter && GetChapterRelationTmpl(id).chapterId != chapter.Int("id");
        if (!own || (isBeside && !IsWarResting())) continue;
        quick.anyComplete |= completed > 0;
        bool runs = task->Int("value") >= 0;
        script::Table shown = runs ? own : completed > 0 ? GetTaskTmpl(completed) : nullptr;
        const std::tuple place{runs && WaitsForWar(own), isBeside, own.Int("sort")};
        if (!shown || place >= first) continue;
        first = place;
        quick.tmpl = shown;
        quick.data = task;
        quick.complete = !runs;
    }
    return quick;
}
