-- The country's tasks, which begin when the player has chosen a country.
-- Given: everything except for the texts. The game server has copies of these (docs/data.md).
local goals, ways, columns = require "goals", require "ways", require "columns"
local readOwnField, countOwned, requests = goals.readOwnField, goals.countOwned, goals.requests
local shopping, helping = "Shop_Buy", "Country_HelpMember"
local boxes, liveness = readOwnField("wartreasure", "warPlayerId", "smallNum"), readOwnField("liveness", "livPlayerId", "liveValue")
local title, fiefs, rewards = readOwnField("warjoiner", "warPlayerId", "workId"), countOwned "warplyPowerCity", countOwned "warTaskGetReward"
local boxCity, fiefCity, enemyCity, season, shop, titles, help = ways.boxCity, ways.fiefCity, ways.enemyCity, ways.season, ways.countryShop, ways.titles, ways.countryHelp

return function(add)
    local land, all = goals.taskAdder(add, "【国战】", "[Country war] "), {62001}

    local coin = {icon = "currency/coin"}
    for _, row in ipairs(columns("id prevId text:s english:s goal:t value reward:t sort way:t fields:t?", {
        {65000, 0, "领取第三个宝箱", "Claim the third treasure chest", boxes, 3, {honor = 500}, 2, boxCity},
        {65025, 65000, "开辟第三块封地", "Open a third fief", fiefs, 3, {coin = 1000}, 2, fiefCity},
        {65003, 65025, "活跃度达到%d", "Reach %d activity points in one day", liveness, 180, {honor = 500}, 2, enemyCity, coin},
        {61101, 65003, "在国战商店兑换一次", "Buy once in the country's Exchange", requests(shopping), 1, {stone = 2000}, 12, shop},
        {65004, 61101, "活跃度达到%d", "Reach %d activity points in one day", liveness, 240, {honor = 500}, 12, enemyCity, coin},
        {61102, 65004, "再在国战商店兑换一次", "Buy once more in the country's Exchange", requests(shopping), 1, {stone = 2000}, 12, shop},
        {65021, 61102, "晋升为准男爵", "Become a baronet", title, 3, {honor = 500}, 16, titles},
        {65026, 65021, "开辟第四块封地", "Open a fourth fief", fiefs, 4, {coin = 1000}, 16, fiefCity},
        {65022, 65026, "晋升为男爵", "Become a baron", title, 4, {honor = 1000}, 16, titles},
        {65023, 65022, "晋升为子爵", "Become a viscount", title, 5, {coin = 2000}, 16, titles},
        {65001, 0, "领取第四个宝箱", "Claim the fourth treasure chest", boxes, 4, {honor = 500}, 10, boxCity},
        {65002, 65001, "领取第五个宝箱", "Claim the fifth treasure chest", boxes, 5, {honor = 500}, 13, boxCity},
        {65006, 65002, "领取第六个宝箱", "Claim the sixth treasure chest", boxes, 6, {honor = 1000}, 10, boxCity},
        {65007, 65006, "领取第七个宝箱", "Claim the seventh treasure chest", boxes, 7, {honor = 1000}, 10, boxCity},
        {65108, 65007, "完成%d个赛季征程任务", "Complete %d tasks of the season's journey", rewards, 6, {honor = 500}, 17, season},
        {65109, 65108, "完成%d个赛季征程任务", "Complete %d tasks of the season's journey", rewards, 9, {honor = 1000}, 17, season},
        {65110, 65109, "完成%d个赛季征程任务", "Complete %d tasks of the season's journey", rewards, 12, {honor = 1500}, 17, season},
    })) do
        table.insert(all, row.id)
        land(row.id, row.text, row.english, row.goal, row.value, row.reward,
            {prevId = row.prevId, sort = row.sort, ["goto"] = row.way, needsWar = true, icon = row.fields and row.fields.icon})
    end
    add {id = 62001, name = T("协助一次国家建设", "Help a lord of your country to build"), sort = 21, icon = "task/2", type = 3,
        param = requests(helping, "amount").param, value = 1, reward = goals.pay {coin = 1000, stone = 1000, {type = 8, param = 62003, value = 0}}, ["goto"] = help, needsWar = true}
    return all
end
