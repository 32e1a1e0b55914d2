{ -- He meets them again: the story makes him move a stack.
    triggerFunc = function()
        local scene, battle = AppStatic.component.viewUtil.FindSceneView("combat.combatscene"), AppStatic:getManager("combat.combatmanager").field
        return scene and battle and battle.m_tMap.m_tConfig.id == 302 and scene.triesAgain and scene.m_nSceneStatus == 1
    end,
    openFunc = function() AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(10007) end,
}
