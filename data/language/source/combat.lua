-- Forecasts for a fight, by the ratio of the player's fight power to the enemy's, with a warning if needed. A forecast stands for the same chance of
-- victory in all parts of the game. `tools/fight --forecast` measures these chances, and docs/battle.md lists the wanted ones.
return {
    ["战斗预测"] = [[function(ratio)
        if ratio >= 1.1 then return {"轻松"} end
        if ratio >= 0.95 then return {"占优"} end
        if ratio >= 0.8 then return {"势均力敌"} end
        if ratio >= 0.65 then return {"艰难", "敌人比你的部队强，确定要战斗吗？"} end
        return {"极难", "敌人远比你的部队强，确定要战斗吗？"}
    end]],
}
