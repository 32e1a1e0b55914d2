return {
    ["updateTips"] = [[function() return {
        "The more stars a hero has, the more skills he can learn.", "Strong walls save soldiers.",
        "Soldier types counter each other: mix them well.", "Join an alliance to be helped by its members." } end]],
    ["简体中文"] = "简体中文", ["繁體中文"] = "繁體中文", ["繁体中文"] = "Trad. Chinese", ["泰文"] = "Thai", ["韩文"] = "Korean",
    ["获得{1}x{2}"] = "Received {1} x{2}",
    ["本次登录不再提示"] = "Don't ask until next login",
    ["{1}{2}"] = "{1} {2}",  -- amount and currency
    ["{1}：{2}/{3}"] = "{1}: {2}/{3}", ["，"] = ", ", ["{1}，{2}"] = "{1}: {2}",
}
