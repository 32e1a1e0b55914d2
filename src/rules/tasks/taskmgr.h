// Templates, chapters and highlights of the player's tasks. The tasks themselves are "task" records.
#pragma once
#include <map>

#include "config/tasks.h"
#include "record/names/guide.h"
#include "rules/managers.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class TaskMgr final : public ManagerBase {
  public:
    void init() override;

    config::task GetTaskTmpl(int64_t tmplId);
    // The task whose reward can be claimed, given a record's `completeTmplId`. Null if there is none or this
    // client doesn't know the task.
    config::task ClaimableTaskTmpl(int64_t completed);
    static int64_t GetTaskValue(const RecordPtr& task) { return task->Int("value"); }  // -1: completed
    // True for the goals of the first seven days.
    static bool IsAimTask(int64_t tmplId) { return tmplId >= 1000 && tmplId <= 2000; }
    struct Highlights {
        bool highlight1 = false, highlight2 = false;  // for the task button and the quick task's bar
        operator script::Results() const { return {highlight1, highlight2}; }
    };
    Highlights checkHighlight();

    // Chapters.
    const std::map<int64_t, script::Table>& GetChapterTmpl();  // by id
    struct Relation {
        // Number of tasks per chapter on the task's chain, up to this task. Null if the task isn't on a
        // chain.
        script::Table counts;
        int64_t chapterId = 0;  // chapter of the task
        operator script::Results() const { return {counts, chapterId}; }
    };
    Relation GetChapterRelationTmpl(int64_t taskTmplId);
    config::chapter GetCurrentChapterId();  // returns the row, not the id
    std::map<int64_t, int64_t> GetChapterValue();  // number of completed tasks by chapter
    bool HaveChapterReward();

    // True if the player's records already meet the task's goal.
    static bool IsReached(const config::task& task);
    // True if the task can only be done in the war, which is paused.
    static bool WaitsForWar(const config::task& task);

    // The one task that the player should do next.
    struct QuickTask {
        config::task tmpl;  // null if there is nothing to do
        PtrTo<record::task> data;
        bool complete = false;  // its reward can be claimed
        // `anyComplete`: a task of the current chapter has an unclaimed reward. `besideComplete`: a task of
        // another chapter has one. While the war is paused, all tasks count for `anyComplete`.
        bool anyComplete = false;
        bool besideComplete = false;
        bool operator==(const QuickTask& other) const {
            return tmpl == other.tmpl && complete == other.complete;
        }
    };
    QuickTask PickQuickTask();

    const script::Methods* ScriptMethods() const override;

  private:
    // Chapter by task.
    std::map<int64_t, int64_t> taskOwner_;
    std::map<int64_t, script::Table> taskChapter_;
};

inline TaskMgr& Tasks() { return GetManager<TaskMgr>(); }
