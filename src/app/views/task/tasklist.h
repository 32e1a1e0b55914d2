// Selects and sorts the tasks for the popup.
#pragma once
#include "app/controls/tableviewutil.h"

struct TaskList {
    ListRows rows;             // "task" records, and tables with `over` for finished tasks
    bool collectable = false;  // the reward of a listed task can be collected
};
TaskList ListTasks(int64_t chapterId, bool allChaptersDone);
bool HasTaskReward();
