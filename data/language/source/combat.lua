-- Forecasts for a fight by the player's share of the fight power, in relation to the enemy's, and a warning if needed. Each word stands for the same
-- chance of victory everywhere: `tools/fight --forecast` measures it, docs/battle.md lists the results.
return {
    ["战斗预测"] = [[function(ratio)
        if ratio >= 1.1 then return {"轻松"} end
        if ratio >= 0.95 then return {"占优"} end
        if ratio >= 0.8 then return {"势均力敌"} end
        if ratio >= 0.65 then return {"艰难", "敌人比你的部队强，确定要战斗吗？"} end
        return {"极难", "敌人远比你的部队强，确定要战斗吗？"}
    end]],
}
