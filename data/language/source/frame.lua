-- Texts that the code looks up by a key: messages for error codes, and lists of texts.
return {
    ["loginfailed:523"] = "您的账号已在其他设备上登录",
    ["updateTips"] = [[function() return {
        "英雄的星级越高，可学习的技能越多。", "城墙越坚固，防守时损失越少。", "不同兵种相互克制，注意搭配。",
        "加入联盟，可以得到盟友的帮助。" } end]],
}
