{ -- The first fight with fewer losses in another formation.
    triggerFunc = function()
        local result = AppStatic.component.viewUtil.SearchUINode("combat.uicombatresult")
        return result and result.lostBefore and result.lost < result.lostBefore
    end,
    openFunc = function()
        local result = AppStatic.component.viewUtil.SearchUINode("combat.uicombatresult")
        AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(10008, { before = result.lostBefore, now = result.lost })
    end,
}
