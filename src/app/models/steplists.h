// Lists of steps that lead the player to where something can be done. They come from tasks,
// stories, items and the server.
#pragma once
#include <memory>

#include "config/names/tasks.h"
#include "script/value.h"

class StepLists {
  public:
    // Leads the player to the task. If the task has to wait for the war, only tells when the war continues.
    void GoToTask(const config::task& task);
    void DoTaskTmplGoTo(const script::Table& list);
    void ResumeGoTo();  // continues the list that a change of scene has interrupted
    void TriggerOpt(const script::Value& opt);  // an id or a table with the list `opt`
    void CloseView(const std::string& viewName);
    void ClearUpView();

    // Runs the action of the first alternative that passes, and returns true. `condition` is an id or a
    // table; 0 means no condition.
    bool TriggerCondition(const script::Value& condition);

  private:
    void StoreForResume(const script::Table& list);

    friend class TaskWatch;
    script::Table taskGotoForResume_;
};
StepLists& Steps();
bool IsRootSceneShown();  // root scenes are the two maps and the home city
