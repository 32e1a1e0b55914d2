#include "rules/tasks/taskmgr.h"

namespace {

const ManagerClass<TaskMgr> taskMgr{"task.taskmgr"};

// What a record stands for on the bars: the task whose reward waits, else the one in progress.
script::Table ShownTmpl(TaskMgr& tasks, const RecordPtr& task) {
    script::Table tmpl =
        task->Int("completeTmplId") > 0 ? tasks.GetTaskTmpl(task->Int("completeTmplId")) : nullptr;
    return tmpl || task->Int("value") < 0 ? tmpl : tasks.GetTaskTmpl(task->Int("tmplId"));
}

}  // namespace

void TaskMgr::init() {
    for (const script::Entry& row : Config("chapterralation/taskchapterrelation").Entries())
        taskOwner_[row.value.AsTable().Int("id")] = row.value.AsTable().Int("chapterId");
}

TaskMgr::Lights TaskMgr::checkHighlight() {
    Lights lights;
    for (const RecordPtr& task : AllRecords("task")) {
        script::Table tmpl = IsAimTask(task->Int("tmplId")) ? nullptr : ShownTmpl(*this, task);
        if (!tmpl) continue;
        lights.highlight1 |= tmpl.Truth("highlight1");
        lights.highlight2 |= tmpl.Truth("highlight2");
    }
    return lights;
}

const script::Methods* TaskMgr::ScriptMethods() const {
    using script::Args;
    using script::Method;
    using script::Object;
    using script::Value;
    static constexpr auto self = [](Object& object) -> TaskMgr& { return static_cast<TaskMgr&>(object); };
    static const script::Methods methods{
        {"GetTaskTmpl", Method<&TaskMgr::GetTaskTmpl>},
        {"GetCurrentChapterId", Method<&TaskMgr::GetCurrentChapterId>},
        {"GetChapterRelationTmpl",
         [](Object& o, Args a) { return Value(self(o).GetChapterRelationTmpl(a[0].Int()).counts); }},
        {"GetTaskChapterId",
         [](Object& o, Args a) { return Value(self(o).GetChapterRelationTmpl(a[0].Int()).chapterId); }},
        {"GetChapterValue",
         [](Object& o, Args) {
             script::Table counts = script::Table::New();
             for (const auto& [chapter, count] : self(o).GetChapterValue()) counts.Set(chapter, count);
             return Value(counts);
         }},
        {"HaveChapterReward", Method<&TaskMgr::HaveChapterReward>},
    };
    return &methods;
}
