-- War events: instead of a text, a card has a function that opens a view.
return {
    tables = {
        ["liveness/liveactivity"] = [[for _, row in pairs(t) do row.acInfo = "function() AppStatic:createView('base.view.uialert', nil, 'more') end" break end]],
    },
}
