{ -- Story after the fight for the second outpost, if mostly archers have fallen. The tutorial's hand then leads to a fight with another formation.
    triggerFunc = function()
        local result, battle = AppStatic.component.viewUtil.SearchUINode("combat.uicombatresult"), AppStatic:getManager("combat.combatmanager").field
        return result and battle and battle.m_tMap.m_tConfig.id == 302 and not result.lostBefore and (result.lostShare or 0) > 0.1 and result.mayDoBetter and result.lostMostOf == 1102
    end,
    openFunc = function() AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(10005) end,
}
