{ -- Story after the first repeated fight in which another formation has reduced the losses.
    triggerFunc = function()
        local result = AppStatic.component.viewUtil.SearchUINode("combat.uicombatresult")
        return result and result.lostBefore and result.lost < result.lostBefore
    end,
    openFunc = function()
        local result = AppStatic.component.viewUtil.SearchUINode("combat.uicombatresult")
        AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(10008, { before = result.lostBefore, now = result.lost })
    end,
}
