{
    check = { function()
        local war = AppStatic:getManager("guide.guidemgr"):FindManager("guide.guidewarmgr")
        return war and war.isGuide and not war:checkCityOwnCountry(3002)
    end },
    opt = { opt = { { type = 5, mgrName = "plot.plotmgr", funcName = "ForceOpenPlot", param = { 6043 } } } },
}
