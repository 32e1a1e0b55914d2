// Which tasks the popup lists, and in what order.
#pragma once
#include "app/controls/tableviewutil.h"

struct TaskList {
    ListRows rows;             // "task" records, and tables with `over` for finished tasks
    bool collectable = false;  // a reward waits in a listed row
};
TaskList ListTasks(int64_t chapterId, bool allChaptersDone);
bool HasTaskReward();
