{ -- The second team has no soldiers yet: leads to the team's page and its button for filling up.
    opt = { { type = 5, mgrName = "guide.guidemgr", funcName = "AddClientGuide", param = { {
        ["campaignmap.mapscene"] = { { at = "func_7", direction = "UP", hideMask = 1, sortId = 1 } },
        ["team.uiteam"] = {
            { at = "btTab_2", direction = "RIGHT", hideMask = 1, sortId = 2 },  -- the page opens with the first team
            {
                at = { "fill" }, direction = "DOWN", hideMask = 1, sortId = 2,
                filter = function()
                    local records = AppStatic:getManager("playerdata.playerdatamgr")
                    local team = records:GetPlayerDataOne("team", { pos = 2 })
                    return team and not records:GetPlayerDataOne("teamsoldier", { teamId = team.dataId })
                end,
            },
        },
    } } } },
}
