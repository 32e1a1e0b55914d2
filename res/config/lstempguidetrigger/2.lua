{ -- Story before the first battle that the player wins by winning two of three fights.
    triggerFunc = function()
        local battle = AppStatic:getManager("combat.combatmanager").field
        return AppStatic.component.viewUtil.FindSceneView("combat.uimultiprepare") and battle and battle.m_source == 4
            and battle.m_rules == 1
    end,
    openFunc = function() AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(8002) end,
}
