return {
    ["领取奖励"] = "Claim reward",
    ["领取章节奖励"] = "Claim the chapter's reward",
    ["接受任务：{1}"] = "New task: {1}",
    ["任务尚未完成"] = "The task is not done yet",
    ["没有更多章节"] = "There are no more chapters",
    ["所有章节已完成"] = "All chapters done",
    ["继续完成剩余任务"] = "More tasks wait for you",
    ["章节进度 {1}/{2}"] = "Tasks done: {1}/{2}",
    ["章节已全部完成"] = "All chapters done",
    ["全部领取"] = "Claim all",

    ["已完成"] = "Done",
    ["章节进度尚未完成"] = "The chapter is not done yet",
    ["章节奖励已领取"] = "You have claimed this chapter's reward",
}
