// Lists of steps that take the player to where something is done: of tasks, stories, items and the server.
#pragma once
#include <memory>

#include "script/value.h"

class StepLists {
  public:
    void GoToTask(const script::Table& task);  // while the war rests, its tasks only tell until when
    void DoTaskTmplGoTo(const script::Table& list);
    void ResumeGoTo();                          // the list that a change of scene interrupted
    void TriggerOpt(const script::Value& opt);  // an id or a table with the list `opt`
    void CloseView(const std::string& viewName);
    void ClearUpView();

    // Runs the action of the first alternative that passes: true. An id or a table; 0 is no condition.
    bool TriggerCondition(const script::Value& condition);

  private:
    void StoreForResume(const script::Table& list);

    friend class TaskWatch;
    script::Table taskGotoForResume_;
};
StepLists& Steps();
bool IsRootSceneShown();  // one of the two maps or the home city
