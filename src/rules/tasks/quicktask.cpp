#include "rules/tasks/taskmgr.h"

// Of the current chapter until that is done; the one that its table sorts first.
TaskMgr::QuickTask TaskMgr::PickQuickTask() {
    script::Table chapter = GetCurrentChapterId();
    if (chapter && GetChapterValue()[chapter.Int("id")] >= chapter.Int("value")) chapter = nullptr;
    QuickTask quick;
    int64_t first = INT64_MAX;
    for (const RecordPtr& task : AllRecords("task")) {
        int64_t id = task->Int("tmplId"), completed = task->Int("completeTmplId");
        script::Table own = IsAimTask(id) ? nullptr : GetTaskTmpl(id);
        if (!own || (chapter && GetChapterRelationTmpl(id).chapterId != chapter.Int("id"))) continue;
        quick.anyComplete |= completed > 0;
        bool runs = task->Int("value") >= 0;
        script::Table shown = runs ? own : completed > 0 ? GetTaskTmpl(completed) : nullptr;
        if (!shown || own.Int("sort") >= first) continue;
        first = own.Int("sort");
        quick.tmpl = shown;
        quick.data = task;
        quick.complete = !runs;
    }
    return quick;
}
