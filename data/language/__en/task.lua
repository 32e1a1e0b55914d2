return {
    ["领取奖励"] = "Claim reward",
    ["领取章节奖励"] = "Claim the chapter reward",
    ["接受任务：{1}"] = "New task: {1}",
    ["任务尚未完成"] = "The task is not done yet",
    ["没有更多章节"] = "There are no more chapters",
    ["所有章节已完成"] = "All chapters done",
    ["继续完成剩余任务"] = "More tasks are waiting",
    ["章节进度 {1}/{2}"] = "Tasks done: {1}/{2}",
    ["章节已全部完成"] = "All chapters done",
    ["全部领取"] = "Claim all",

    -- Reminders, which are inserted into "My lord, {1}"
    ["您可以在王城开辟封地了：请在国战地图上点击王城。"] = "you can now open a fief in the capital. Tap it on the war map.",
    ["赛季任务的奖励可以领取了：请在国战地图上打开“赛季”。"] = "a season reward is waiting for you. Open Season on the war map.",
    ["您有银币可以建设封地所在的城市了：请在国战地图上点击它。"] = "you have silver to build up the city of your fief. Tap it on the war map.",
    ["您的爵位可以晋升了：请打开“国家”，再选择“爵位”。"] = "a higher title awaits you. Open Country, then Titles.",
    ["您的战车可以升级了：请打开“国家”，再选择“战车”。"] = "your chariot can be upgraded. Open Country, then Chariots.",
    ["活跃宝箱可以打开了：请在国战地图上打开“赛季”。"] = "an activity chest can be opened. Open Season on the war map.",

    ["已完成"] = "Done",
    ["章节进度尚未完成"] = "The chapter is not done yet",
    ["章节奖励已领取"] = "You have claimed this chapter's reward",
}
