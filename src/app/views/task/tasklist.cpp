#include "app/views/task/tasklist.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "rules/tasks/taskmgr.h"

namespace {

RecordList ShownTasks() {
    RecordList tasks = AllRecords("task");
    std::erase_if(tasks, [](const RecordPtr& task) { return TaskMgr::IsAimTask(task->Int("tmplId")); });
    return tasks;
}

int64_t ChapterOf(int64_t tmplId) { return Tasks().GetChapterRelationTmpl(tmplId).chapterId; }

bool IsCollectable(const script::Value& row) {
    return bool(Tasks().ClaimableTaskTmpl(row["completeTmplId"].Int()));
}

// Adds the chapter's finished tasks: in each chain, those before the current task.
void AddFinishedTasks(ListRows& rows, int64_t chapterId) {
    std::set<int64_t> seen;
    for (const RecordPtr& task : ShownTasks()) {
        bool finished = task->Int("value") == -1 || task->Int("completeTmplId") > 0;
        // A completed task whose reward isn't collected yet is in the list already.
        seen.insert(task->Int("completeTmplId"));
        script::Table tmpl = Tasks().GetTaskTmpl(task->Int("tmplId"));
        for (; tmpl; finished = true) {
            int64_t id = tmpl.Int("id"), previous = tmpl.Int("prevId");
            const bool waits = id == task->Int("completeTmplId");  // already listed because of its reward
            if (finished && !waits && ChapterOf(id) == chapterId && seen.insert(id).second)
                rows.emplace_back(script::Table::New(
                    {{"tmplId", id}, {"value", tmpl.Int("value")}, {"completeTmplId", 0}, {"over", true}}));
            tmpl = previous ? Tasks().GetTaskTmpl(previous) : nullptr;
        }
    }
}

// Sort key. The lowest comes first.
auto SortKey(const script::Value& row) {
    script::Table tmpl = Tasks().GetTaskTmpl(row["tmplId"].Int());
    int64_t sort = tmpl ? tmpl.Int("sort") : 0;
    return std::tuple(row["over"].IsTrue(), !tmpl, sort != 1, !IsCollectable(row), sort,
                      tmpl ? -tmpl.Int("id") : 0, -row["dataId"].Int());
}

}  // namespace

TaskList ListTasks(int64_t chapterId, bool allChaptersDone) {
    TaskList list;
    if (!allChaptersDone) AddFinishedTasks(list.rows, chapterId);
    for (const RecordPtr& task : ShownTasks()) {
        bool collectable = IsCollectable(task);
        if (!collectable && (task->Int("value") < 0 || !Tasks().GetTaskTmpl(task->Int("tmplId")))) continue;
        if (!allChaptersDone) {
            int64_t owner = ChapterOf(task->Int(collectable ? "completeTmplId" : "tmplId"));
            if (owner > chapterId || (owner == 0 && !collectable)) continue;
            list.collectable |= collectable;
        }
        list.rows.emplace_back(task);
    }
    std::stable_sort(list.rows.begin(), list.rows.end(),
                     [](const script::Value& a, const script::Value& b) { return SortKey(a) < SortKey(b); });
    return list;
}

bool HasTaskReward() {
    RecordList tasks = ShownTasks();
    return std::any_of(tasks.begin(), tasks.end(), IsCollectable);
}
