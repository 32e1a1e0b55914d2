{ -- Leads to the page of the second team and the button that fills it with soldiers, if the team has none yet.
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
