{ -- Story about activity chests, on the war map, for players who have enough activity points for several chests.
    triggerFunc = function()
        local records = AppStatic:getManager("playerdata.playerdatamgr")
        local active = records:GetPlayerDataOne("liveness", { livPlayerId = records.m_nPlayerID })
        return AppStatic.component.viewUtil.FindSceneView("campaignmap.mapscene") and active and active.liveValue >= 400
    end,
    openFunc = function() AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(8012) end,
}
