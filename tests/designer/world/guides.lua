-- Filters and triggers that fail.
return {
    tables = {
        ["guides/1"] = "for _, view in pairs(t) do if type(view) == 'table' then view.filter = function() return nothing.at.all end end end",
        ["lstempguidetrigger/3"] = "t.triggerFunc = 'function() return nothing.at.all end'",
        ["lstempguidetrigger/77"] = "t = {triggerFunc = 'function(', openFunc = 'function() end'}",
    },
    records = { lsTempData = { { type = 5, param = 77 }, { type = 5, param = 99 } } },
}
