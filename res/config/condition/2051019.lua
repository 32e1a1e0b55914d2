{ -- The Tower of Trials in the 14th land: a story replaces the fight until the player has a team whose soldiers have a fight power above 10000.
    check = { function()
        local records = AppStatic:getManager("playerdata.playerdatamgr")
        local soldiers = AppStatic:getManager("soldier.soldiermanager")
        for _, team in pairs(records:GetPlayerDataAll("team")) do
            local power = 0
            for _, unit in pairs(records:GetPlayerDataAll("teamsoldier", { teamId = team.dataId })) do
                local kind = records:GetPlayerDataOne("soldier", { tmplId = unit.tmplId })
                power = power + soldiers:GetSoldierFightPower(unit.level, kind and kind.star or 0) * unit.amount
            end
            if power > 10000 then return false end
        end
        return true
    end },
    opt = { opt = { { type = 5, mgrName = "plot.plotmgr", funcName = "ForceOpenPlot", param = { 5025 } } } },
}
