-- Rewards for payments: the first one, the growth plan, discounted goods.
-- Given: the first payment, and the rules of the discounted goods. The game server has copies of these (docs/data.md).
local drops = require "drops"
local C, I = drops.currency, drops.item

return function(write)
    write("activity/firstpay/firstpay", {{dropList = {drops.hero(514), I(100, 1), C(drops.ActionPt, 60), C(drops.Coin, 30000)}}})

    local tiers = {}
    for tier, level in ipairs {10, 15, 20, 25, 30, 35, 40, 50} do
        tiers[tier] = {playerLv = level, dropList = drops.sure {C(drops.Gold, 300 + 200 * tier)}}
    end
    write("payment/paygrowplan", tiers)

    -- Each 100 yuan paid on a day allow one cheap purchase from a short list.
    local rules = T("活动期间，每充值<font color='#008b00'>100</font>元可获得<font color='#008b00'>1</font>次购买机会，每日最多<font color='#008b00'>5</font>次，每日0点重置。",
        "During the event every <font color='#008b00'>1000</font> diamonds you buy allow <font color='#008b00'>1</font> purchase, at most <font color='#008b00'>5</font> a day. Renewed at 0:00.")
    local runs, day = {}, 86400
    for run = 1, 14 do
        local start = 1526860800 + (run - 1) * day
        local date = os.date("!%Y-%m-%d", start)
        runs[run] = {name = T("超值钜惠", "Great value"), desc = rules, beginTime = date .. (run == 1 and " 08:30:00" or " 00:00:00"), endTime = date .. " 23:59:59",
                     groupId = 300 + run, payment = 100, maxtimes = 5, criticaldesc = "", critical = 5, criticaltimes = 5, criticalgroupId = 1}
    end
    write("activity/greatvalue/greatvalue", runs)
    local goods = {}
    for run = 1, 14 do goods[300 + run] = {601 + run % 2, 603 + run % 2, 605 + run % 2, 607 + run % 2} end
    write("activity/greatvalue/greatvaluegoods", goods)
    write("activity/greatvalue/greatvaluecritical", {{critical = code("function(luck) return luck>=900 and 5 or luck>=500 and 2 or 1 end")}})

    -- The exchange of collected pieces for a gift card.
    write("specialactivity/jingdongcard", {{startDate = "2018/8/2 9:00:00", endDate = "2037/12/1 23:59:59", exchangeDate = "2037/12/31 23:59:59",
        costList = {{type = 4, param = 182}, {type = 4, param = 183}, {type = 4, param = 184}, {type = 4, param = 185}}}})

    -- A partner's page, opened by a button on the maps, and the gift for visiting it.
    write("specialactivity/ofo", {{url = "http://accounts.localhost:9080/partner.html", dropList = {C(drops.Gold, 100)}}})
end
