{ -- Story when the player first opens a walled city of another country, after the war's tutorial.
    triggerFunc = function()
        local records = AppStatic:getManager("playerdata.playerdatamgr")
        local war, player = AppStatic:getManager("campaignmap.campaignmapmgr"), records:GetPlayerDataOne("player")
        if not player or player.warGuide == 0 or not AppStatic.component.viewUtil.FindSceneView("war.uihintcitywar") then return false end
        local row = war:GetWarMapTmpl(war.openCityId)
        local me = records:GetPlayerDataOne("warjoiner", { warPlayerId = records.m_nPlayerID })
        local city = records:GetPlayerDataOne("warcity", { cityId = war.openCityId })
        return row and row.durable > 0 and me and city and me.countryId ~= city.countryId
    end,
    openFunc = function() AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(8013) end,
}
