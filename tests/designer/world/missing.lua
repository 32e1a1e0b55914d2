-- Tables that don't exist, and tables that lack rows.
return {
    tables = {
        ["name/name"] = false,
        ["specialactivity/ofo"] = false,
        ["activity/firstpay/firstpay"] = false,
        ["combat/skill_privatebuilding"] = false,
        ["combat/skill_inspire"] = false,
        ["combat/buff_siege"] = false,
        ["test/broken"] = "t[1] = t.none.such",  -- fails when it is read
        ["activity/acttimedrop/activitytimedrop"] = "t = {}",
        ["guild/devotereward/"] = "t = nil",
        ["liveness/liveactivity"] = "for key, row in pairs(t) do if row.acType == 5 then t[key] = nil end end",
        ["payment/paytimelimit"] = "t[999] = {groupId = 99, startDate = '2020/1/1 00:00:00', endDate = '2040/1/1 00:00:00', isWeek = 0, payTimes = 1, dropList = {}}",
        ["shoptype/shop"] = "for _, shop in pairs(t) do shop.refreshHour = -1 end",
    },
    files = {
        ["config/payment/payment.json"] = function(text) return (text:gsub('\n{[^\n]*"type": 4},', "")) end,  -- no product for the grow plan
    },
}
