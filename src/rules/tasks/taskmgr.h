// The player's tasks beside their records: templates, chapters and lights.
#pragma once
#include <map>

#include "rules/managers.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class TaskMgr final : public ManagerBase {
  public:
    void init() override;

    script::Table GetTaskTmpl(int64_t tmplId) { return Config("tasks", tmplId); }
    // Whose reward waits by a record's `completeTmplId`: none, also when this client doesn't know it yet.
    script::Table WaitingTmpl(int64_t completed) { return completed > 0 ? GetTaskTmpl(completed) : nullptr; }
    static int64_t GetTaskValue(const RecordPtr& task) { return task->Int("value"); }  // -1: completed
    static bool IsAimTask(int64_t tmplId) {
        return tmplId >= 1000 && tmplId <= 2000;
    }  // goals of the first seven days
    struct Lights {
        bool highlight1 = false, highlight2 = false;  // of the task button and of the quick task's bar
        operator script::Results() const { return {highlight1, highlight2}; }
    };
    Lights checkHighlight();

    // Chapters.
    const std::map<int64_t, script::Table>& GetChapterTmpl();  // by id
    struct Relation {
        script::Table
            counts;  // tasks of each chapter on the task's chain, up to the task; none when it lies on none
        int64_t chapterId = 0;  // the task's own
        operator script::Results() const { return {counts, chapterId}; }
    };
    Relation GetChapterRelationTmpl(int64_t taskTmplId);
    script::Table GetCurrentChapterId();  // the current chapter's row
    std::map<int64_t, int64_t> GetChapterValue();  // tasks done by chapter
    bool HaveChapterReward();

    static bool IsReached(const script::Table& task);  // as far as his records tell
    static bool WaitsForWar(const script::Table& task);  // it is done there, and there is none now

    // The one task that the player should do next.
    struct QuickTask {
        script::Table tmpl;  // none: there is nothing to do
        RecordPtr data;
        bool complete = false;  // its reward waits
        bool anyComplete = false;  // that of any task among which it was picked
        bool besideComplete = false;  // that of another line, which the bar doesn't show
        bool operator==(const QuickTask& other) const {
            return tmpl == other.tmpl && complete == other.complete;
        }
    };
    QuickTask PickQuickTask();

    const script::Methods* ScriptMethods() const override;

  private:
    std::map<int64_t, int64_t> taskOwner_;  // chapter by task
    std::map<int64_t, script::Table> taskChapter_;
};

inline TaskMgr& Tasks() { return GetManager<TaskMgr>(); }
