#include "app/views/task/tasklist.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "config/tasks.h"
#include "record/guide.h"
#include "rules/tasks/taskmgr.h"

namespace {

PtrsTo<record::task> ShownTasks() {
    auto tasks = AllRecords<record::task>();
    std::erase_if(tasks, [](const auto& task) { return TaskMgr::IsAimTask(task->tmplId()); });
    return tasks;
}

int64_t ChapterOf(int64_t tmplId) { return Tasks().GetChapterRelationTmpl(tmplId).chapterId; }

bool IsCollectable(const script::Value& row) {
    return bool(Tasks().ClaimableTaskTmpl(row["completeTmplId"].Int()));
}

// Adds the chapter's finished tasks: in each chain, those before the current task.
void AddFinishedTasks(ListRows& rows, int64_t chapterId) {
    std::set<int64_t> seen;
    for (const auto& task : ShownTasks()) {
        bool finished = task->value() == -1 || task->completeTmplId() > 0;
        // A completed task whose reward isn't collected yet is in the list already.
        seen.insert(task->completeTmplId());
        config::task tmpl = Tasks().GetTaskTmpl(task->tmplId());
        for (; tmpl; finished = true) {
            int64_t id = tmpl.id(), previous = tmpl.prevId();
            const bool waits = id == task->completeTmplId();  // already listed because of its reward
            if (finished && !waits && ChapterOf(id) == chapterId && seen.insert(id).second)
                rows.emplace_back(script::Table::New(
                    {{"tmplId", id}, {"value", tmpl.value()}, {"completeTmplId", 0}, {"over", true}}));
            tmpl = previous ? Tasks().GetTaskTmpl(previous) : nullptr;
        }
    }
}

// Sort key. The lowest comes first.
auto SortKey(const script::Value& row) {
    config::task tmpl = Tasks().GetTaskTmpl(row["tmplId"].Int());
    int64_t sort = tmpl ? tmpl.sort() : 0;
    return std::tuple(row["over"].IsTrue(), !tmpl, sort != 1, !IsCollectable(row), sort,
                      tmpl ? -tmpl.id() : 0, -row["dataId"].Int());
}

}  // namespace

TaskList ListTasks(int64_t chapterId, bool allChaptersDone) {
    TaskList list;
    if (!allChaptersDone) AddFinishedTasks(list.rows, chapterId);
    for (const auto& task : ShownTasks()) {
        bool collectable = IsCollectable(task);
        if (!collectable && (task->value() < 0 || !Tasks().GetTaskTmpl(task->tmplId()))) continue;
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
    PtrsTo<record::task> tasks = ShownTasks();
    return std::any_of(tasks.begin(), tasks.end(), IsCollectable);
}
