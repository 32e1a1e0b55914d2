{ -- The first look at a walled city of another country, once the war's lessons are over.
    triggerFunc = function()
        local guide = AppStatic:getManager("guide.guidemgr")
        local records = AppStatic:getManager("playerdata.playerdatamgr")
        local war, player = guide:FindManager("campaignmap.campaignmapmgr"), records:GetPlayerDataOne("player")
        if not war or not player or player.warGuide == 0 or not guide:FindSceneView("war.uihintcitywar") then return false end
        local row = war:GetWarMapTmpl(war.openCityId)
        local me = records:GetPlayerDataOne("warjoiner", { warPlayerId = records.m_nPlayerID })
        local city = records:GetPlayerDataOne("warcity", { cityId = war.openCityId })
        return row and row.durable > 0 and me and city and me.countryId ~= city.countryId
    end,
    openFunc = function() AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(8013) end,
}
