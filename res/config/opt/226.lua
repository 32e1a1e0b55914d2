{ -- The second team has no soldiers yet: to the team's page, and its automatic fill.
    opt = { { type = 5, mgrName = "guide.guidemgr", funcName = "AddClientGuide", param = { {
        ["campaignmap.mapscene"] = {
            acPot = { x = 0.5, y = 0 }, rect = { x = -50, y = 5, width = 100, height = 90 }, direction = "UP", hideMask = true,
            touchArea = { x = -45, y = 10, width = 90, height = 80 }, sortId = 1,
        },
        ["team.uiteam"] = {
            acPot = { x = 0.5, y = 0 }, rect = { x = 160, y = 20, width = 200, height = 80 }, direction = "DOWN", hideMask = true,
            touchArea = { x = 170, y = 30, width = 180, height = 60 }, sortId = 2,
            filter = function()
                local records = AppStatic:getManager("playerdata.playerdatamgr")
                local team = records:GetPlayerDataOne("team", { pos = 2 })
                return team and not records:GetPlayerDataOne("teamsoldier", { teamId = team.dataId })
            end,
        },
    } } } },
}
