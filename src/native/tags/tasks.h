// Message tags of tasks, stories and guides, shared with the game server.
// A tag is its manager's base plus an offset; never change one.
#pragma once

namespace MSG_TAG {

enum : int {
    Mgr_Task = 11520,
    Task_ChapterTake = Mgr_Task + 1,
    Task_Complete = Mgr_Task + 2,
    Task_CompleteAll = Mgr_Task + 3,

    Mgr_Plot = 11776,
    Guide_Complete = Mgr_Plot + 1,
    Plot_Complete = Mgr_Plot + 2,
};

}  // namespace MSG_TAG
