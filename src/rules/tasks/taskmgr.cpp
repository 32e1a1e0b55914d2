#include "rules/tasks/taskmgr.h"

#include "base/files.h"
#include "config/tasks.h"
#include "record/guide.h"
#include "rules/records/countcheck.h"

namespace {

const ManagerClass<TaskMgr> taskMgr{"task.taskmgr"};

// The task that is displayed for a record: the one whose reward can be claimed, otherwise the one in
// progress.
config::task ShownTaskTmpl(TaskMgr& tasks, const PtrTo<record::task>& task) {
    const config::task tmpl = tasks.ClaimableTaskTmpl(task->completeTmplId());
    return tmpl || task->value() < 0 ? tmpl : tasks.GetTaskTmpl(task->tmplId());
}

// All rows of a folder, by id.
script::Table RowsOfFolder(const std::string& folder) {
    script::Table rows = script::Table::New();
    for (const std::string& file : base::TheFiles().List("config/" + folder)) {
        const int64_t id = std::atoll(file.c_str());
        rows.Set(id, Config(folder, id));
    }
    return rows;
}
script::Table Owners() {
    script::Table rows = script::Table::New();
    for (const config::chaptertask& row : Config<config::chaptertask>().Rows()) rows.Set(row.id(), row);
    return rows;
}

}  // namespace

void TaskMgr::init() {
    for (const config::chaptertask& row : Config<config::chaptertask>().Rows())
        taskOwner_[row.id()] = row.chapterId();
}

config::task TaskMgr::GetTaskTmpl(int64_t tmplId) { return Config<config::task>(tmplId); }

config::task TaskMgr::ClaimableTaskTmpl(int64_t completed) {
    return completed > 0 ? GetTaskTmpl(completed) : nullptr;
}

bool TaskMgr::IsReached(const config::task& task) {
    constexpr int64_t countsRecords = 2;
    return task.type() == countsRecords && CountMatching(task.param()) >= static_cast<double>(task.value());
}

TaskMgr::Highlights TaskMgr::checkHighlight() {
    Highlights lights;
    for (const auto& task : AllRecords<record::task>()) {
        const config::task tmpl = IsAimTask(task->tmplId()) ? nullptr : ShownTaskTmpl(*this, task);
        if (!tmpl) continue;
        lights.highlight1 |= tmpl.highlight1();
        lights.highlight2 |= tmpl.highlight2();
    }
    return lights;
}

const script::Methods* TaskMgr::ScriptMethods() const {
    using script::Field;
    using script::Method;
    static const script::Methods methods{
        {"GetTaskTmpl", Method<&TaskMgr::GetTaskTmpl>},
        {"GetTaskValue", Method<&TaskMgr::GetTaskValue>},
        {"checkHighlight", Method<&TaskMgr::checkHighlight>},
        {"GetChapterTmpl", Method<&TaskMgr::GetChapterTmpl>},
        {"GetChapterRelationTmpl", Method<&TaskMgr::GetChapterRelationTmpl>},
        {"GetCurrentChapterId", Method<&TaskMgr::GetCurrentChapterId>},
        {"GetChapterValue", Method<&TaskMgr::GetChapterValue>},
        {"HaveChapterReward", Method<&TaskMgr::HaveChapterReward>},
        {"taskTmpls", Field<[] { return RowsOfFolder("tasks"); }>},
        {"taskOwnerTmpl", Field<&Owners>},
        {"taskChapter", Field<&TaskMgr::GetChapterTmpl>},
        {"chapterRelationTmpl", Field<[] { return RowsOfFolder("taskchapters"); }>},
        {"quickTaskTmpl", Field<[] { return Tasks().PickQuickTask().tmpl; }>},
        {"quickTaskData", Field<[] { return Tasks().PickQuickTask().data; }>},
        {"quickTaskComplete", Field<[] { return Tasks().PickQuickTask().complete; }>},
    };
    return &methods;
}
