{ -- Guide to a chapter's reward, as soon as it can be taken. This trigger needs no record and is checked every time.
    triggerFunc = function() return AppStatic:getManager("task.taskmgr"):HaveChapterReward() end,
    openFunc = function() AppStatic:getManager("guide.guidemgr"):AddClientGuide(1) end,
}
