{ -- Guide to the gift for today's login, if the gift is available and the tutorial's hand can lead to it.
    triggerFunc = function()
        local guide = AppStatic:getManager("guide.guidemgr")
        return guide:_triggerGuideInfoByTmpl(guide:GetGuideTmpl(2))
    end,
    openFunc = function() AppStatic:getManager("guide.guidemgr"):AddClientGuide(2) end,
}
