-- The war's events: a card's text, a function that opens something.
return {
    tables = {
        ["liveness/liveactivity"] = [[for _, row in pairs(t) do row.acInfo = "function() AppStatic:createView('base.view.uialert', nil, 'more') end" break end]],
    },
}
