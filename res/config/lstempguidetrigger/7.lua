{ -- The first fight on the lands that has cost much.
    triggerFunc = function()
        local result = AppStatic:getManager("guide.guidemgr"):SearchUINode("combat.uicombatresult")
        return result and result.wasDear
    end,
    openFunc = function() AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(10006) end,
}
