-- What a fight will probably be like, by the share of the own fight power in the enemy's; then a warning, if there is need of one. Power leaves out formations
-- and what a grown city does for its soldiers: by `bench_formations` and `bench_pace` even fights are won more often than not, one of four hard ones, and
-- hardly a very hard one.
return {
    ["战斗预测"] = [[function(ratio)
        if ratio >= 1.3 then return {"轻松"} end
        if ratio >= 1.1 then return {"占优"} end
        if ratio >= 0.65 then return {"势均力敌"} end
        if ratio >= 0.5 then return {"艰难", "敌人比你的部队强，确定要战斗吗？"} end
        return {"极难", "敌人远比你的部队强，确定要战斗吗？"}
    end]],
}
