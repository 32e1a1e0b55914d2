-- Products that players buy for money. Prices are in hundredths: "CNY", and "USD" for channels that need it.
local writer, columns = require "writer", require "columns"

-- kind: 1 month card, 2 first purchase of a day, 3 first purchase, 4 growth plan, 5 product of a timed pack
local products = columns("id kind yuan cents diamonds name:s english:s fields:t", {
    {2, 3, 30, 499, 300, "一袋钻石", "Bag of Diamonds", {resid = "diamond2"}},
    {3, 2, 6, 99, 60, "一小袋钻石", "Pouch of Diamonds", {resid = "diamond1"}},
    {4, 3, 68, 999, 680, "一盒钻石", "Case of Diamonds", {resid = "diamond3"}},
    {5, 3, 198, 2999, 1980, "一箱钻石", "Chest of Diamonds", {resid = "diamond4", redValue = 100}},
    {6, 3, 328, 4999, 3280, "一车钻石", "Cart of Diamonds", {resid = "diamond5", redValue = 200}},
    {7, 3, 648, 9999, 6480, "一库钻石", "Vault of Diamonds", {resid = "diamond6", redValue = 500}},
    {9, 4, 98, 1499, 980, "成长计划", "Growth plan", {}},
    {101, 1, 88, 1299, 300, "至尊月卡", "Grand Monthly Card", {lastDay = 30, directCyType = 1, directCyValue = 880}},
    {102, 1, 30, 499, 100, "月卡", "Monthly Card", {lastDay = 30, directCyType = 1, directCyValue = 300}},
    {201, 5, 6, 99, 60, "新兵礼包", "Recruit's Pack", {exTmplId = 1}},
    {202, 5, 30, 499, 300, "军需礼包", "Supply Pack", {exTmplId = 2}},
    {203, 5, 68, 999, 680, "每周礼包", "Weekly Pack", {exTmplId = 3}},
})

local function json(value)
    if type(value) == "string" then return '"' .. value .. '"' end
    if type(value) ~= "table" then return tostring(value) end
    local names, fields = {}, {}
    for name in pairs(value) do table.insert(names, name) end
    table.sort(names)
    for _, name in ipairs(names) do table.insert(fields, '"' .. name .. '": ' .. json(value[name])) end
    return "{" .. table.concat(fields, ", ") .. "}"
end

return function(write)
    local templates, stores, rebates = {}, {}, {}
    for _, row in ipairs(products) do
        local id, fields = row.id, row.fields
        fields.id, fields.type, fields.title, fields.currencyValue = id, row.kind, T(row.name, row.english), row.diamonds
        fields.costmoney = {CNY = {symbol = "¥", value = row.yuan * 100}, USD = {symbol = "$", value = row.cents}}
        fields.iosProductId = "diamonds." .. id
        fields.productId = {default = "diamonds." .. id}
        table.insert(templates, json(fields))
        table.insert(stores, json {id = id, productId = {default = "diamonds." .. id}})
        rebates[id] = {dropList = {{param = id}}}
    end
    rebates[101].dropList = {{param = 102}, {param = 102}, {param = 102}}  -- month card 102, the only one that the page of refunds supports
    write("payment/yuchongzhireward", rebates)  -- the refund on a new server for each product bought on an earlier one
    writer.text("config/payment/payment.json", "[\n" .. table.concat(templates, ",\n") .. "\n]\n")
    writer.text("config/payment/payment_quessa.json", "[\n" .. table.concat(stores, ",\n") .. "\n]\n")

    local function drops(gold, item, amount)  -- contents of a pack; `gold` must equal the diamonds that events count for the pack's product
        return {{type = 1, param = 1, amount = gold, randamount = 0, const = true}, {type = 4, param = item, amount = amount, randamount = 0, const = true}}
    end
    local forever = {startDate = "2018/1/1 0:0:0", endDate = "2037/12/31 23:59:59"}
    write("payment/paytimelimit", {
        {groupId = 1, isWeek = 0, payTimes = 1, startDate = forever.startDate, endDate = forever.endDate, dropList = drops(60, 196, 8)},
        {groupId = 1, isWeek = 0, payTimes = 3, startDate = forever.startDate, endDate = forever.endDate, dropList = drops(300, 1001, 25)},
        {groupId = 2, isWeek = 1, payTimes = 1, startDate = forever.startDate, endDate = forever.endDate, dropList = drops(680, 197, 9)},
    })
end
