{ -- Story before the first battle of three fights, in which two victories are enough.
    triggerFunc = function()
        local battle = AppStatic:getManager("combat.combatmanager").field
        return AppStatic.component.viewUtil.FindSceneView("combat.uimultiprepare") and battle and battle.m_source == 4
            and battle.m_rules == 1
    end,
    openFunc = function() AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(8002) end,
}
