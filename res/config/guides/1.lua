{ -- A chapter's reward waits among the tasks.
    ["city.uicity"] = { at = "btTask", direction = "RIGHT", gate = "chapter", hideMask = 1 },
    ["worldmap.mapscene"] = { at = "btTask", direction = "RIGHT", gate = "chapter", hideMask = 1 },
    ["campaignmap.mapscene"] = { at = "btTask", direction = "RIGHT", gate = "chapter", hideMask = 1 },
    ["task.uitask"] = {  -- first what tasks give
        { at = "btnTask", direction = "RIGHT", gate = "chapter", hideMask = 1 },
        { at = "btnChapter", direction = "RIGHT", gate = "chapter", hideMask = 1 },
    },
}
