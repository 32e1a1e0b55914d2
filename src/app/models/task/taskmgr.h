// The player's tasks as the client needs them beside their records: templates, chapters, lights, and the
// lists of steps that take the player to where something is done. The server alone counts progress.
#pragma once
#include <map>

#include "app/models/support/config.h"
#include "app/models/support/records.h"
#include "engine/scheduler.h"
#include "packages/mvc/managers.h"

class TaskMgr final : public ManagerBase {
  public:
    void init() override;

    script::Table GetTaskTmpl(int64_t tmplId) { return taskTmpls_.Get(tmplId); }
    static int64_t GetTaskValue(const RecordPtr& task) { return task->Int("value"); }  // -1: completed
    static bool IsAimTask(int64_t tmplId) {
        return tmplId >= 1000 && tmplId <= 2000;
    }  // goals of the first seven days
    struct Lights {
        bool highlight1 = false, highlight2 = false;  // of the task button and of the quick task's bar
    };
    Lights checkHighlight();

    // Chapters.
    const std::map<int64_t, script::Table>& GetChapterTmpl();  // by id
    struct Relation {
        script::Table
            counts;  // tasks of each chapter on the task's chain, up to the task; none when it lies on none
        int64_t chapterId = 0;  // the task's own
    };
    Relation GetChapterRelationTmpl(int64_t taskTmplId);
    script::Table GetCurrentChapterId();           // the current chapter's row
    std::map<int64_t, int64_t> GetChapterValue();  // tasks done by chapter
    bool HaveChapterReward();

    // Lists of steps: of tasks, stories, items and the server.
    void DoTaskTmplGoTo(const script::Table& list);
    void ResumeGoTo();                          // the list that a change of scene interrupted
    void TriggerOpt(const script::Value& opt);  // an id or a table with the list `opt`
    void CloseView(const std::string& viewName);
    void ClearUpView();

    // Runs the action of the first alternative that passes: true. An id or a table; 0 is no condition.
    bool TriggerCondition(const script::Value& condition);

    // The one task that the player should do next.
    struct QuickTask {
        script::Table tmpl;     // none: there is nothing to do
        RecordPtr data;
        bool complete = false;  // its reward waits
        bool anyComplete = false;  // that of any task
        bool operator==(const QuickTask& other) const {
            return tmpl == other.tmpl && complete == other.complete;
        }
    };
    QuickTask PickQuickTask();

    const script::Methods* ScriptMethods() const override;

  private:
    void WatchFinishedTasks();
    void Finished(const RecordPtr& task, int64_t old, int64_t now);
    void StoreForResume(const script::Table& list);
    void WaitForScene(double elapsed);

    Templates taskTmpls_{"tasks"}, chapterRelationTmpl_{"taskchapters"};
    std::map<int64_t, int64_t> taskOwner_;  // chapter by task
    std::map<int64_t, script::Table> taskChapter_;
    std::map<int64_t, int64_t> taskCurrent_;  // template in progress by record
    bool knowsCurrent_ = false;

    script::Table taskGotoForResume_;
    std::weak_ptr<void> sceneLeft_;  // the root scene that ran when the list was stored
    engine::Scheduler::Id resumeTimer_ = 0;
    double sceneShown_ = 0;
};

inline TaskMgr& Tasks() { return GetManager<TaskMgr>(); }
