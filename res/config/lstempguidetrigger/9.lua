{ -- Story before the repeated fight for the second outpost: the player has to move the archers.
    triggerFunc = function()
        local scene, battle = AppStatic.component.viewUtil.FindSceneView("combat.combatscene"), AppStatic:getManager("combat.combatmanager").field
        return scene and battle and battle.m_tMap.m_tConfig.id == 302 and scene.lostMostOf == 1102 and scene.m_nSceneStatus == 1
    end,
    openFunc = function() AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(10007) end,
}
