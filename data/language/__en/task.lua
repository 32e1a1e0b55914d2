return {
    ["领取奖励"] = "Take the reward",
    ["领取章节奖励"] = "Take the chapter's reward",
    ["接受任务：{1}"] = "New task: {1}",
    ["任务尚未完成"] = "The task is not done yet",
    ["没有更多章节"] = "There are no more chapters",
}
