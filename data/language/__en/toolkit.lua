return {
    ["天"] = "d ", ["时"] = "h ", ["分"] = "m ", ["秒"] = "s",
    ["正在加载..."] = "Loading...", ["没有更多了"] = "That's all",
    ["剪切"] = "Cut", ["粘贴"] = "Paste", ["全选"] = "Select all",
    ["使用"] = "Use", ["最大"] = "Max", ["确定"] = "OK",
    ["今日已购买{1}次"] = "Bought today: {1}", ["立即获取钻石"] = "Buy diamonds", ["物品不存在"] = "You have none",
    ["收集足够的魂石可以在【英雄】界面【英雄谱】中合成该英雄"] = "Exchange enough souls for this hero in the hero book",
    ["领主之名"] = "Name your lord", ["输入名字"] = "Type a name", ["随机"] = "Random", ["本次改名免费"] = "This change is free",
    ["消耗{1}钻石"] = "Costs {1} diamonds", ["改名成功"] = "Name changed", ["名称不合法，请重新起名"] = "This name can't be used",
    ["请勿包含特殊符号"] = "Only letters and digits, please", ["只能使用数字和英文字母"] = "Only Latin letters and digits",
    ["请勿超过{1}个字符"] = "At most {1} characters", ["不能少于{1}个字符"] = "At least {1} characters", ["需要"] = "Needs",
}
