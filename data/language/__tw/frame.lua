-- Exceptions from the automatic conversion (../traditional.lua).
return {
    ["简体中文"] = "简体中文", ["充 值"] = "儲 值",
    ["当前没有后备兵力，请去兵营造兵"] = "後備中沒有合適的士兵，請晉升老兵或再訓練",
}
