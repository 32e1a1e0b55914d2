return {
    -- Text for a line about a building's effects in a city of the war. The second key is for the building's last level.
    warbuildingInfo = [[function(row, line)
        if line > 1 then return end
        local texts = {
            "守城部队 +{amt}<font color='#23EC39'>（下级 +{nextamt}）</font>", "城防耐久 +{durablePercent}%<font color='#23EC39'>（下级 +{nextdurablePercent}%）</font>",
            "每小时产出{cyName} {yield}<font color='#23EC39'>（下级 {nextyield}）</font>", "该种族部队 +{strength}%<font color='#23EC39'>（下级 +{nextstrength}%）</font>", "领主席位 {amt}<font color='#23EC39'>（下级 {nextamt}）</font>"}
        return texts[row.buildtype]
    end]],
    warbuildingMaxInfo = [[function(row, line)
        if line > 1 then return end
        return ({"守城部队 +{amt}", "城防耐久 +{durablePercent}%", "每小时产出{cyName} {yield}", "该种族部队 +{strength}%", "领主席位 {amt}"})[row.buildtype]
    end]],
}
