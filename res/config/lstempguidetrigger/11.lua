{ -- The day's login has a gift for him, and the hand finds the way to it.
    triggerFunc = function()
        local guide = AppStatic:getManager("guide.guidemgr")
        return guide:_triggerGuideInfoByTmpl(guide:GetGuideTmpl(2))
    end,
    openFunc = function() AppStatic:getManager("guide.guidemgr"):AddClientGuide(2) end,
}
