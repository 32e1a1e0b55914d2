-- Texts that the code looks up by a key: warnings before teams are sent to a walled city, and the yields of posts in an alliance's city.
return {
    ["派遣1"] = "该城已进入城内战，守军等级远高于你，确定要出征吗？", ["派遣2"] = "该城有城墙守护，攻打它会有较大损失，确定要出征吗？",
    ["派遣3"] = "该城正在激烈的城内战中，你的部队可能全军覆没，确定要出征吗？", ["派遣4"] = "该城城防坚固，攻打它会有很大损失，确定要出征吗？",
    CityWorkHint = "城市职位每天带来的收益：", CityWork = "\n{1}：{2}",
}
