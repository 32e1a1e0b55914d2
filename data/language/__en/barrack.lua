return {
    -- The muster camp ("barrack" in the code), which players know as the Academy
    ["商店"] = "Shop", ["兑换"] = "Exchange", ["剩余 {1}"] = "{1} left", ["{1}折"] = [[function(tenths) return math.floor(100.5 - 10 * tenths) .. "% off" end]], ["已售完"] = "Sold out", ["商品刷新"] = "New goods in",
    ["稀有商品刷新"] = "Rare goods in", ["刷新"] = "Refresh", ["查看月卡"] = "Monthly cards",
    ["拥有全部月卡时，商品价格打八折"] = "Own all monthly cards to pay 20% less", ["月卡优惠中：商品价格已打八折"] = "Monthly cards: 20% off",
    ["刷新后将不会出现打折商品和神秘精要箱，是否刷新？"] = "After a refresh there are no discounts and no mystery chests. Refresh?",
    ["出现几率"] = "Chance", ["低"] = "low", ["中"] = "fair", ["高"] = "high",
    ["抽取一次"] = "Draw once", ["再抽一次"] = "Draw again", ["分解获得"] = "You get", ["拥有"] = "Owned", ["单价"] = "Price each",
    ["学院物品"] = "Items of the Academy", ["人族"] = "Human", ["其他"] = "Others", ["分解物品"] = "Take apart", ["批量分解"] = "Many at once", ["共获得{1}"] = "Gives {1}",
}
