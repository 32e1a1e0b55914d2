return {
    ["快速选择"] = "Quick choice", ["白色装备"] = "White", ["绿色装备"] = "Green", ["蓝色装备"] = "Blue", ["紫色装备"] = "Purple", ["橙色无星"] = "Orange, no star",
    ["橙色一星"] = "Orange, one star", ["橙色二星"] = "Orange, two stars", ["获得铁矿 {1}"] = "Gives {1} iron", ["分解装备"] = "Melt down", ["请选择装备"] = "Choose some equipment",
    ["分解成功"] = "Melted down", ["放入一件3星装备"] = "Put in a piece with three stars", ["这里会列出可以获得的套装"] = "The sets that it may become part of", ["重铸套装"] = "Reforge",
    ["稀有"] = "Rare", ["没有3星装备，可通过【打造】获得"] = "No piece with three stars: forge one first", ["选  择"] = "Choose", ["取消选择"] = "Take out", ["保存成功"] = "Saved",
    ["请在左侧选择一张图纸"] = "Choose a drawing on the left", ["背包中没有套装图纸"] = "No set drawings in the bag", ["材料齐全"] = "All is there", ["可打造"] = "Can be made",
    ["合成"] = "Combine", ["图纸或符文不足，无法合成"] = "Not enough drawings or runes", ["符文不足，无法合成"] = "Not enough runes", ["石头不足，无法合成"] = "Not enough stone",
    ["请先添加合成所需的神器"] = "Add the artifact that it takes first", ["背包中没有这种神器"] = "There is no such artifact in the bag",
    ["今日剩余 {1} 次"] = "{1} left today", ["铁匠铺{1}级开启"] = "Opens with smithy level {1}", ["石头镌刻"] = "Engrave", ["钻石镌刻"] = "Engrave", ["镌刻"] = "Engrave", ["铭刻次数不足"] = "Not enough engravings left today",
    ["可能获得"] = "What it may give", ["三张同星级的图纸可以换取一件新的物品"] = "Three drawings of equal stars: one new item", ["换取"] = "Trade",
    ["点击左侧放入图纸"] = "Put in a drawing from the left", ["图纸星级不同，无法放入"] = "Its stars differ from the others", ["重置所需图纸已满，无法放入"] = "There are three already",
    ["图纸不足3张，无法重置"] = "It takes three drawings", ["选择宝物"] = "Choose a treasure", ["镶嵌"] = "Runes",
    ["全部卸下"] = "Take all out", ["镶嵌成功"] = "Set in",
}
