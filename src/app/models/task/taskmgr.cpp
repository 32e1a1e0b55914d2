#include "app/models/task/taskmgr.h"

#include "app/controls/common/logicglobaldef.h"
#include "app/controls/component/listening.h"
#include "app/controls/message/messagedelegate.h"
#include "app/models/channel/gamedata.h"
#include "app/models/support/screens.h"
#include "base/log.h"

namespace {

const ManagerClass<TaskMgr> manager{"task.taskmgr"};

// What a record stands for on the bars: the task whose reward waits, else the one in progress.
script::Table ShownTmpl(TaskMgr& tasks, const RecordPtr& task) {
    script::Table tmpl =
        task->Int("completeTmplId") > 0 ? tasks.GetTaskTmpl(task->Int("completeTmplId")) : nullptr;
    return tmpl || task->Int("value") < 0 ? tmpl : tasks.GetTaskTmpl(task->Int("tmplId"));
}

}  // namespace

void TaskMgr::init() {
    MsgDelegate.AddMsgHandle(MSG_TAG::Base_ClientOpt, [this](const TqrNetMsg& message) {
        int64_t id = message.ReadLLong();
        if (id == 0 || ReadConfig("opt/" + std::to_string(id)))
            TriggerOpt(id);
        else
            printInfo("the server asks for the unknown list of steps %d",
                      id);  // it may be newer than this client
    });
    for (const script::Entry& row : ReadNeededConfig("chapterralation/taskchapterrelation").Entries())
        taskOwner_[row.value.AsTable().Int("id")] = row.value.AsTable().Int("chapterId");
    ListenPlayerDataChange({"task"}, [this](const std::string&, const Change&) { WatchFinishedTasks(); });
    ListenPlayerDataChange({"playerReset"}, [this](const std::string&, const Change&) {
        taskCurrent_.clear();
        knowsCurrent_ = false;
        taskGotoForResume_ = nullptr;
    });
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

// ---- finished tasks

void TaskMgr::WatchFinishedTasks() {
    bool compare = std::exchange(knowsCurrent_, true);
    for (const RecordPtr& task : AllRecords("task")) {
        int64_t now = task->Int("value") >= 0 ? task->Int("tmplId") : 0;
        int64_t old = std::exchange(taskCurrent_[task->dataId()], now);
        if (compare && old > 0 && old != now) Finished(task, old, now);
    }
}

void TaskMgr::Finished(const RecordPtr& task, int64_t old, int64_t now) {
    if (script::Table tmpl = GetTaskTmpl(old)) {
        GatherGameData(SmTp_TASK_COMPLETE, {}, tmpl.Text("name"), old);
        if (old == LogicGlobalDef.Int("Guide_Finish_Task")) GatherGameData(SmTp_GUIDE_FINISH);
    }
    if (task->Int("completeTmplId") != 0 || !Screens().flyReward)
        return;  // else they fly when the player takes them
    // The server may have moved the chain on by several tasks: the latest one's rewards come first.
    script::Table next = now ? GetTaskTmpl(now) : nullptr;
    int64_t id = now ? (next ? next.Int("prevId") : 0) : task->Int("tmplId");
    while (id > 0) {
        script::Table tmpl = GetTaskTmpl(id);
        if (!tmpl) return;
        for (const script::Entry& entry : tmpl.Sub("reward").Entries()) {
            script::Table reward = entry.value.AsTable();
            Screens().flyReward(Drop(reward), "btTaskBg");
        }
        if (id == old) return;
        id = tmpl.Int("prevId");
    }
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
        {"DoTaskTmplGoTo", Method<&TaskMgr::DoTaskTmplGoTo>},
        {"TriggerOpt", Method<&TaskMgr::TriggerOpt>},
        {"TriggerCondition", Method<&TaskMgr::TriggerCondition>},
        {"CloseView", Method<&TaskMgr::CloseView>},
        {"ClearUpView", Method<&TaskMgr::ClearUpView>},
    };
    return &methods;
}
