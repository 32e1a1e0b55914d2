{ -- The day's login has a gift for him, and the hand finds the way to it.
    triggerFunc = function()
        local guide = AppStatic:getManager("guide.guidemgr")
        return guide:_triggerGuideInfoByTmpl(guide:GetGuideTmpl(2))
    end,
    openFunc = function() AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(8015) end,
}
