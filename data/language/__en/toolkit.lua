return {
    ["天"] = "d", ["时"] = "h", ["分"] = "m", ["秒"] = "s",
    ["正在加载..."] = "Loading...", ["没有更多了"] = "That is all",
    ["购买"] = "Buy", ["使用"] = "Use", ["最大"] = "All", ["取消"] = "Cancel", ["确定"] = "OK",
    ["今日已购买{1}次"] = "Bought {1} times today", ["立即获取钻石"] = "Get diamonds", ["物品不存在"] = "You have none",
    ["收集足够的魂石可以在【英雄】界面【英雄谱】中合成该英雄"] = "Enough soul stones call this hero, in the hero book",
}
