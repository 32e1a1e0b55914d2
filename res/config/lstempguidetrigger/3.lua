{ -- The chapter's reward waits. This one needs no record and is asked every time.
    triggerFunc = function() return AppStatic:getManager("task.taskmgr"):HaveChapterReward() end,
    openFunc = function() AppStatic:getManager("guide.guidemgr"):AddClientGuide(1) end,
}
