{
    opt = {
        function() return AppStatic:getManager("soldier.soldiermanager"):HaveSoldierCanUpgrade() end,
        { type = 5, mgrName = "plot.plotmgr", funcName = "ForceOpenPlot", param = { 6017 } },
    },
}
