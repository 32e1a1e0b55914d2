{
    check = { function()
        local war = AppStatic:getManager("guide.guidewarmgr")
        return war.isGuide and not war:checkCityOwnCountry(3002)
    end },
    opt = { opt = { { type = 5, mgrName = "plot.plotmgr", funcName = "ForceOpenPlot", param = { 6043 } } } },
}
