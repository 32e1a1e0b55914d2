{ -- A chapter's reward waits among the tasks. No other guide shows before it is taken, so this one also leads out of the screens where chapters end.
    ["city.uicity"] = { at = "btTask", direction = "RIGHT", gate = "chapter", hideMask = 1 },
    ["worldmap.mapscene"] = { at = "btTask", direction = "RIGHT", gate = "chapter", hideMask = 1 },
    ["campaignmap.mapscene"] = { at = "btTask", direction = "RIGHT", gate = "chapter", hideMask = 1 },
    ["task.uitask"] = {  -- first what tasks give
        { at = "btnTask", direction = "RIGHT", gate = "chapter", hideMask = 1 },
        { at = "btnChapter", direction = "RIGHT", gate = "chapter", hideMask = 1 },
    },
    ["city.uihallbuilding"] = { at = "btClose", direction = "DOWN", gate = "chapter", hideMask = 1 },
    ["hero.uiherolist"] = { at = "btnClose", direction = "DOWN", gate = "chapter", hideMask = 1 },
    ["war.season.uiseason"] = { at = "btClose", direction = "DOWN", gate = "chapter", hideMask = 1 },
    ["war.uiwarresult"] = { at = "btClose", direction = "DOWN", gate = "chapter", hideMask = 1 },
}
