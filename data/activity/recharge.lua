-- Reward tiers of events for payments or spending. A reward group divides the players by level into bands. Each band has its own file with the same
-- goals and different rewards. The server chooses the player's band.
-- Given: groups 6 to 9 and 60 to 89, all bands, the kind of goal of groups 1, 11, 17, 19, 34, 10000 and 10010, and the number of tiers (667).
-- The game server has copies of these (docs/data.md).
local drops = require "drops"

local forms = {  -- the text before and after the number, in Chinese and English
    single = {"单笔充值", "元", "Buy ", " diamonds in one go"},
    days = {"累计充值", "天", "Top up on ", " days"},
    total = {"累计充值", "元", "Buy ", " diamonds in all"},
    spent = {"累计消耗", "钻石", "Spend ", " diamonds in all"},
    today = {"今日充值", "元", "Buy ", " diamonds today"},
    login = {"今日登录", "次", "Logins today: ", ""},
}
local prices = {[2] = 30, [3] = 6, [4] = 68, [5] = 198, [6] = 328, [7] = 648}  -- in yuan, by product id

local function name(form, figure)
    local before, after, englishBefore, englishAfter = unpack(forms[form])
    local function number(value) return "<font color='#008b00'>" .. value .. "</font>" end
    local inEnglish = after == "元" and figure * 10 or figure  -- yuan are converted to diamonds, so that the text fits prices in any currency
    return T(before .. number(figure) .. after, englishBefore .. number(inEnglish) .. englishAfter)
end

-- The first level of each band, by group. Groups that aren't listed have one band.
local bands = {[5] = {1, 30}}
for starts, groups in pairs {
    [{1, 40}] = {19, 21, 22, 33, 34},
    [{1, 40, 50}] = {25, 28, 37},
    [{1, 40, 66}] = {42, 43, 44, 46, 47},
    [{1, 41, 71}] = {52, 57, 58, 65, 66, 67, 70, 84},
    [{1, 31, 41, 51, 61, 71}] = {54, 55, 62, 64, 74, 76, 82, 83},
} do
    for _, group in ipairs(groups) do bands[group] = starts end
end
local function fileOf(group, band)
    return (group >= 5 and group <= 999 or group == 10000) and group * 10 + band - 1 or group
end
local function dropsOf(group, band, id) return 6000000 + 10 * (group <= 999 and group * 10 + band - 1 or group) + id end

local C, I = drops.currency, drops.item
local function grow(what, id, base, factors)  -- a reward whose amount is the band's base amount times the tier's factor
    return function(tier, band) return what(id, base[band] * factors[tier]) end
end
local function each(what, id, amounts)
    return function(tier) return what(id, amounts[tier]) end
end
local chronicles = function(amounts) return {each(I, 197, amounts), each(I, 196, amounts), each(I, 195, amounts)} end
local long = {150, 400, 800, 1500, 3000, 6000, 12000, 20000, 32000}
local single, daily = {3, 4, 5, 6, 7}, {0, 6}
local totals = {100, 300, 600, 1000, 1500}

-- {groups with the same tiers, form (kind of goal), goals, rewards}. All groups of a row use the drop ids of the first one.
local families = {
    {{1}, "total", {30, 150, 400, 800, 1500, 3000, 5000, 8000}, {
        function(tier) return C(drops.Stone, 10000 * tier) end, function(tier) return C(drops.Coin, 10000 * tier) end,
        function(tier) return I(100, tier) end, function(tier) return tier >= 5 and drops.hero(({411, 421, 451, 513})[tier - 4]) or nil end}},
    {{2}, "today", {0, 30}, {each(C, drops.Gold, {20, 60})}},
    {{3}, "days", {2, 3, 5}, {each(C, drops.Gold, {100, 200, 500})}},
    {{4}, "single", {7}, {function() return drops.hero(513) end}},
    {{5}, "today", {6, 30, 98}, {grow(C, drops.Coin, {30000, 60000}, {1, 3, 8}), each(I, 100, {1, 2, 3})}},
    {{6}, "single", {7}, {each(I, 4053002, {1}), each(I, 3053002, {1}), each(I, 2053002, {1}), each(I, 1053002, {1})}},
    {{7}, "days", {2, 3, 4}, {each(I, 100, {1, 2, 3}), each(C, drops.Gold, {188, 388, 588})}},
    {{8}, "spent", {150, 400, 800, 1500, 3000, 6000, 10000, 15000, 21000, 30000},
        {each(C, drops.SkillExp, {150, 200, 300, 450, 800, 1500, 2000, 2500, 3000, 4500})}},
    {{9}, "single", {4, 5, 6, 7}, {each(C, drops.Coin, {300000, 900000, 1500000, 3000000})}},
    {{11}, "today", {0, 30}, {each(I, 174, {1, 2})}},
    {{17, 61, 73, 89}, "spent", long, {each(C, drops.SkillExp, {150, 200, 300, 450, 800, 1500, 2000, 2500, 3000})}},
    {{19}, "single", {3, 2, 4, 5, 6, 7}, {grow(C, drops.Coin, {40000, 80000}, {1, 4, 8, 20, 32, 60})}},
    {{53, 63, 75}, "days", {2, 4, 6}, {each(C, drops.Crystal, {20000, 40000, 80000})}},
    {{54, 64, 76, 83}, "single", single, {grow(C, drops.Coin, {120000, 200000, 300000, 480000, 700000, 1000000}, {1, 2, 6, 10, 20})}},
    {{55, 82}, "single", single, {grow(C, drops.Stone, {90000, 160000, 240000, 360000, 560000, 800000}, {1, 2, 6, 10, 20})}},
    {{57, 66}, "days", {5}, {function(_, band) return I(189 + band, 1) end}},
    {{58, 67}, "single", single, {function(tier, band) return I(1000 + band, ({10, 20, 45, 70, 150})[tier]) end}},
    {{59, 71}, "today", daily, {each(C, drops.Token, {10, 20})}},
    {{60, 72}, "days", {2, 4, 6}, {each(C, drops.Gold, {100, 300, 500})}},
    {{62, 74}, "today", daily, {grow(I, 142, {4, 8, 12, 32, 48, 96}, {1, 2})}},
    {{65}, "today", daily, {grow(C, drops.Iron, {20000, 50000, 80000}, {1, 2}), each(C, drops.Gold, {30, 60})}},
    {{68}, "today", daily, {each(C, drops.SkillExp, {50, 100})}},
    {{69}, "days", {2, 4, 6}, {each(I, 174, {1, 2, 3})}},
    {{70, 84}, "single", {3, 4, 5, 6}, {grow(C, drops.Iron, {20000, 50000, 80000}, {1, 2, 6, 10})}},
    {{77}, "today", {0, 30}, chronicles {5, 15}},
    {{78}, "days", {2, 4, 6}, chronicles {20, 40, 60}},
    {{79}, "total", {100, 200, 500, 1000, 2000, 4000}, {each(C, drops.SkillExp, {200, 300, 500, 800, 1500, 3000})}},
    {{80}, "today", daily, {function(tier) return tier == 1 and C(drops.Gold, 101) or I(174, 1) end}},
    {{81}, "days", {2, 4, 6, 8, 10, 12}, {each(C, drops.Gold, {200, 300, 400, 500, 600, 700})}},
    {{85}, "total", totals, chronicles {30, 60, 100, 130, 160}},
    {{86}, "total", totals, {each(C, drops.SkillExp, {250, 500, 750, 1000, 1250})}},
    {{87}, "total", totals, {each(C, drops.Gold, {500, 1000, 1500, 2000, 2500})}},
    {{88}, "total", totals, {each(C, drops.Soldierium, {120, 240, 360, 480, 600})}},
    {{34}, "single", {7}, {grow(C, drops.Gold, {1000, 2000}, {1})}},
    {{10000}, "total", {30, 100, 300, 800, 2000, 4000, 7000}, {function(tier) return C(drops.Gold, 100 * 2 ^ tier) end}},
    {{10010}, "total", {6, 30, 68, 198, 328, 648, 1500, 3000, 5000}, {
        function(tier) return C(drops.Coin, 20000 * tier * tier) end, function(tier) return C(drops.Stone, 15000 * tier * tier) end,
        function(tier) return C(drops.Iron, 8000 * tier * tier) end, function(tier) return I(174, tier) end}},
    {{10030}, "total", {30, 100, 300, 1000, 3000, 6000}, {each(C, drops.Crystal, {2000, 5000, 12000, 40000, 100000, 200000})}},
}

-- Tiers for the groups that aren't listed above, which use these rows in turn: {form, goals, factors for the reward}.
local otherTiers = {
    {"today", {0, 6, 30}, {1, 2, 5}}, {"days", {2, 3, 5}, {3, 5, 9}}, {"total", {60, 300, 1000, 3000}, {2, 8, 24, 60}},
    {"spent", {200, 1000, 5000}, {1, 4, 20}}, {"single", {3, 4, 6}, {1, 8, 40}},
}
local known, kinds, last = {}, {}, {}
for _, family in ipairs(families) do
    for _, group in ipairs(family[1]) do known[group] = true end
end
local function addOther(group)
    if known[group] then return end
    local form, values, factors = unpack(otherTiers[group % #otherTiers + 1])
    local currency = ({drops.Coin, drops.Food, drops.Stone, drops.Iron})[group % 4 + 1]
    table.insert(families, {{group}, form, values, {grow(C, currency, {20000, 40000, 60000}, factors)}})
end
for group = 10, 59 do addOther(group) end
for group = 10020, 10026 do addOther(group) end

local tier = {  -- by reward group: ids and names that can't be derived from the tier's index and value
    id = {[34] = 4},
    name = {[10000] = function(value) return "${" .. value * 10 .. "}" end},
}
local function titleOf(group, form, value)
    if form == "today" and value == 0 then return name("login", 1) end
    if group == 10010 then
        local dollars = ({[6] = 0.99, [5000] = 825})[value] or math.floor(value * 16.5) / 100
        local text = "累计充值<font color='#008b00'>$" .. dollars .. "</font>"
        return T(text, "Top up <font color='#008b00'>$" .. dollars .. "</font> in all")
    end
    if tier.name[group] then
        local number = "<font color='#008b00'>" .. tier.name[group](value) .. "</font>"
        return T("累计充值" .. number .. "钻石", "Buy " .. number .. " diamonds in all")
    end
    return name(form, form == "single" and prices[value] or value)
end

return function(write)
    for _, family in ipairs(families) do
        local groups, form, values, rewards = unpack(family)
        for _, group in ipairs(groups) do
            kinds[group], last[group] = form, values[#values]
            local starts, rows = bands[group] or {1}, {}
            for band, first in ipairs(starts) do
                local file, tiers = fileOf(group, band), {}
                rows[band] = {gid = group, fromlevel = first, tolevel = (starts[band + 1] or 201) - 1, rechargegid = file}
                for place, value in ipairs(values) do
                    local id, list = tier.id[group] or place, {}
                    for _, reward in ipairs(rewards) do table.insert(list, reward(place, band)) end
                    tiers[place] = {gid = file, id = id, name = titleOf(group, form, value), value = value, dropId = dropsOf(groups[1], band, id),
                                    dropList = list}
                end
                if file == 850 then tiers[3].dropList = {tiers[3].dropList[3], tiers[3].dropList[2], tiers[3].dropList[1]} end
                write("activity/recharge/" .. file, tiers)
            end
            write("activity/rechargegroup/" .. group, rows)
        end
    end
    require "schedule"(write, kinds, last)
end
