return {
    -- The bag and the choice of equipment
    ["这里还没有物品"] = "Nothing here yet", ["宝箱"] = "Chests", ["道具"] = "Items", ["技能书"] = "Books", ["装备"] = "Equipment", ["选择装备"] = "Choose equipment", ["选择"] = "Choose",
    ["套装属性"] = "Set", ["不属于任何套装"] = "Belongs to no set", ["没有附加属性"] = "No extra attributes", ["{1}装备中"] = "Worn by {1}",
    -- New extra attributes
    ["点击属性可锁定"] = "Tap one to lock it", ["全部属性"] = "All attributes", ["保留原属性"] = "Keep the old", ["再次重铸"] = "Reforge again",
    ["随机{1}条"] = "{1} at random", ["没有可以洗练的附加属性"] = "No extra attribute left to reforge",
    -- Artifacts, runes, drawings
    ["可合成：{1}"] = "Makes: {1}", ["符文属性"] = "Runes", ["没有镶嵌符文"] = "No runes", ["合成材料"] = "Materials", ["镶嵌符文"] = "Set runes",
    ["需铁匠铺{1}级开启"] = "Opens with smithy level {1}",
}
