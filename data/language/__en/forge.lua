return {
    ["打造"] = "Forge", ["空闲"] = "Empty", ["打造完成"] = "Finished", ["尚未开启"] = "Not open yet", ["当前没有打造加成"] = "No forge bonus now",
    ["材料不足"] = "Too few materials", ["打造加成"] = "Forge bonus", ["需铁匠铺{1}级"] = "Needs smithy level {1}",
    ["{1}月{2}日 {3} - {4}"] = "{1}/{2} {3} - {4}", ["打造成功"] = "Success!", ["开槽成功"] = "New anvil opened",
    ["是否要花费{1}{2}开启新打造位？"] = "Open a new anvil for {1} {2}?",
    ["装备打造"] = "Forging", ["装备分解"] = "Melting", ["套装重铸"] = "Sets", ["图纸升级"] = "Upgrading", ["宝物铭刻"] = "Engraving", ["神器"] = "Artifacts",
    ["符文"] = "Runes", ["图纸"] = "Drawings",
}
