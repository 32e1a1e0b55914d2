return {
    ["camera disappear"] = "战斗已经结束",
}
