-- What a fight will probably be like, by the share of the own fight power in the enemy's; then a warning, if there is need of one. By what
-- `tools/fight --forecast 300` prints, a lord wins about 97, 85, 55, 20 and 1 of a hundred such fights.
return {
    ["战斗预测"] = [[function(ratio)
        if ratio >= 1.3 then return {"轻松"} end
        if ratio >= 1.1 then return {"占优"} end
        if ratio >= 0.9 then return {"势均力敌"} end
        if ratio >= 0.75 then return {"艰难", "敌人比你的部队强，确定要战斗吗？"} end
        return {"极难", "敌人远比你的部队强，确定要战斗吗？"}
    end]],
}
