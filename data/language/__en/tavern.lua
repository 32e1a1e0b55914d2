return {
    ["精英招募"] = "Elite", ["传奇招募"] = "Legends", ["英雄一览"] = "All heroes", ["名将"] = "Commanders", ["传奇英雄"] = "Legends",
    ["今日剩余{1}次"] = "{1} left today", ["获得英雄或魂石，再招募{1}次后必有惊喜"] = "Heroes or souls; draws before a sure legend: {1}", ["本次免费"] = "Free now",
    ["招募一次"] = "Recruit 1", ["招募十次"] = "Recruit 10", ["再招募一次"] = "Once more", ["再招募十次"] = "Ten more",
    ["招募结果"] = "Recruits", ["剩余{1}次"] = "{1} left", ["半价"] = "Half price", ["魂石兑换"] = "Soul shop", ["魂石刷新"] = "New souls in",
    ["新货到来"] = "New goods in", ["魂石集齐后可兑换英雄"] = "Exchange enough souls for the hero",
    ["购买成功"] = "Bought", ["兑换成功"] = "Exchanged", ["功能暂未开放"] = "Not open yet",
}
