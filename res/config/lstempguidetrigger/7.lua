{ -- Story after the first fight in the lands with high losses. The fight for the second outpost has a story of its own (8.lua).
    triggerFunc = function()
        local result, battle = AppStatic.component.viewUtil.SearchUINode("combat.uicombatresult"), AppStatic:getManager("combat.combatmanager").field
        return result and battle and battle.m_tMap.m_tConfig.id ~= 302 and (result.lostShare or 0) > 0.3 and result.mayDoBetter
    end,
    openFunc = function() AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(10006) end,
}
