-- The tables of the lands' places: their kinds and rewards.
local enemies, guards, ranks, writer = require("enemies"), require("guards"), require("soldierranks"), require("writer")
local floor, currency, bounty = math.floor, guards.currency, guards.bounty
local gold, coin, food, stone, iron, crystal, soldierium = 1, 2, 3, 4, 5, 6, 10
local troops = T("黑暗军团的前哨部队", "An outpost of the Dark Legion")

local function item(id, amount) return {type = 4, param = id, amount = amount} end
local function soldiers(kind, amount) return {type = 3, param = kind, amount = amount} end
local function hero(id) return {type = 2, param = id, amount = 1} end
local function chronicles(land, amount) return item(land < 9 and 195 or land < 18 and 196 or 197, amount) end

-- An outpost's table in the format of the game's own tools.
local function plainTable(row)
    local keys, out = {}, {}
    for key in pairs(row) do keys[#keys + 1] = key end
    table.sort(keys)
    for i, key in ipairs(keys) do out[i] = ('    ["%s"]=%s,'):format(key, type(row[key]) == "string" and '"' .. row[key] .. '"' or row[key]) end
    return "{\n" .. table.concat(out, "\n") .. "\n}"
end

-- Names of places: the land's name is followed by the kind. Fields are in the order coin, food, stone, iron.
local names = {
    respoint = {{"集市", "Market"}, {"粮仓", "Granary"}, {"采石场", "Quarry"}, {"矿坑", "Pit"}, {"驿站", "Post House"}, {"磨坊", "Mill"}, {"石料场", "Stone Yard"}, {"铁坑", "Iron Mine"}},
    monster = {{"狼穴", "Wolf Den"}, {"巨魔洞窟", "Troll Cave"}, {"蛛巢", "Spider Nest"}, {"蛇窟", "Snake Pit"}, {"鹫巢", "Vulture Roost"}, {"龙穴", "Drake Lair"}},
    transfer = {{"法阵", "Circle"}}, bootcamp = {{"佣兵营地", "Mercenary Camp"}}, attrschool = {{"贤者之塔", "Tower of Sages"}}, brush = {{"试炼之塔", "Tower of Trials"}},
    plot = {{"隐士小屋", "Hermit's Hut"}}, switch = {{"古老机关", "Old Mechanism"}},
}
local firstLand = {  -- the first land's places have individual names
    [20001] = {"河畔集市", "Riverside Market"}, [20002] = {"林间粮仓", "Forest Granary"}, [20003] = {"白石采石场", "Whitestone Quarry"}, [20004] = {"黑铁矿坑", "Black Iron Pit"},
    [60001] = {"狼穴", "Wolf Den"}, [60002] = {"巨魔洞窟", "Troll Cave"}, [30001] = {"古老法阵", "Ancient Circle"}, [70001] = {"佣兵营地", "Mercenary Camp"}, [80001] = {"贤者之塔", "Tower of Sages"},
    [90001] = {"试炼之塔", "Tower of Trials"}, [91001] = {"隐士小屋", "Hermit's Hut"}, [92001] = {"古老机关", "Old Mechanism"},
}
local portals = {[40000] = {"远方之门", "Gate to Far Lands"}, [40001] = {"归途之门", "Gate of Return"}}
local function nameOf(land, row, place)
    if place.hidden then return "0" end
    local own = place.kind == "playerfort" and {"主城", "City"} or place.kind == "simple" and row.landmark or portals[place.number] or land.id == 1 and firstLand[place.number]
    if own then return T(own[1], own[2]) end
    local kind = names[place.kind][place.number % 1000]
    return T(row.name[1]:sub(1, 6) .. kind[1], (row.short or row.name[2]:match("^%S+")) .. " " .. kind[2])
end
local descriptions = {
    simple = T("旅人以此辨认方向", "Travellers find their way by it"), brush = T("每一关都有更强的守卫", "Each stage has a stronger guard"), plot = T("一位隐士住在这里", "A hermit lives here"),
    switch = T("布满符文的石柱", "A pillar covered with runes"), monster = T("在附近游荡的野兽", "Beasts that roam about here"),
}
local ways = {[40000] = T("通往下一片大陆", "Leads to the next land"), [40001] = T("通往上一片大陆", "Leads to the land before")}

-- For each kind of place: the additional fields of its row, and its own tables.
local kinds = {}
function kinds.respoint(land, place, row)
    local i = place.number - 20000
    local kind = ({coin, food, stone, iron})[(i - 1) % 4 + 1]
    local yield = floor(({60, 50, 40, 25})[(i - 1) % 4 + 1] * 1.12 ^ (land.id - 1) + 0.5)
    row.param, row.monsterId = 100 * land.id + i, land.id * 10000 + 2020 + i
    guards.writeGuards(land.id, row.monsterId, place.district.level, 1, {garrison = "field"})
    -- three hours' yield
    writer.table("worldmap/respoint/" .. row.param, {yieldType = kind, yield = yield, yieldPeriod = 600, gatherTime = 3600, dropList = {currency(kind, 18 * yield)}})
end
function kinds.monster(land, place, row)
    local i = place.number - 60000
    local isLast = i == land.lairs
    local level = isLast and land.order[#land.order].level or place.district.level
    local b = bounty(level)
    row.param, row.monsterId = (isLast and 599 or 299) + land.id, land.id * 10000 + 2060 + i
    row.firstDropList = {currency(coin, 5 * b), currency(iron, b / 2), currency(soldierium, 10 + floor(level / 4)), chronicles(land.id, 1)}
    if isLast then  -- the last lair's first reward also contains a skill book, a different one in each land
        local book = land.id - 1
        table.insert(row.firstDropList, item(63000 + floor(book / 12) * 1000 + (floor(book / 3) % 4 + 1) * 100 + book % 3 + 1, 1))
    end
    local spirit = currency(soldierium, 5 + floor(level / 4))  -- two victories are enough for the second rank of a soldier type
    spirit.randamount = 2
    row.dropList = {currency(coin, 2 * b), spirit}
    place.captain = guards.writeGuards(land.id, row.monsterId, level, isLast and 3 or 1, {teams = isLast and level >= 12 and 3 or nil, garrison = not isLast and "field" or nil})
    writer.table("worldmap/mapmonsterlimit/" .. row.param, {countLimit = 5})
end
function kinds.bootcamp(land, _, row)  -- sells soldiers immediately, for coin only
    local kind = enemies.lands[land.id][3]
    local grade = kind >= 1500 and 3 or kind % 100 > 2 and 2 or 1
    local coins, food = ranks.training(grade, land.order[1].level)
    row.param = 200 + land.id
    if grade > 1 then row.dropList = {item(3000 + kind % 1000, 10 * grade)} end  -- badges that unlock the type
    writer.table("worldmap/bootcamp/" .. row.param, {soldierTmplId = kind, amount = 50 + 5 * land.id, time = 86400, level = 3, price = {[3] = {{type = 1, param = coin, value = coins + food}}}})
end
function kinds.attrschool(land, _, row)
    local lessons = {{attack = 5}, {defence = 5}, {magic = 5}, {soldiers = 20}, {attack = 5, defence = 5}, {magic = 5, soldiers = 20}}
    row.param = land.id
    writer.table("worldmap/attrschool/" .. land.id, lessons[(land.id - 1) % #lessons + 1])
end
function kinds.brush(land, _, row)
    local lowest, highest, stages = land.order[1].level, land.order[#land.order].level, {}
    row.param = land.id
    for s = 1, 20 do
        local level, id = floor(lowest + (s - 1) * (highest + 6 - lowest) / 19 + 0.5), land.id * 10000 + 4000 + s
        guards.writeGuards(land.id, id, level, 1)
        stages[s] = {id = s, monsterId = id, enemyDesc = T(("第%d关守卫"):format(s), ("Guard of stage %d"):format(s)), level = level,
            dropList = {currency(coin, 2 * bounty(level)), currency(iron, bounty(level) / 4), s % 5 == 0 and chronicles(land.id, 1) or nil}}
    end
    writer.table("worldmap/brush/" .. land.id, stages)
end
local guests = {[2] = hero(213), [3] = hero(232), [4] = hero(231), [5] = hero(212), [6] = hero(242), [7] = item(62502, 1), [8] = item(62602, 1)}
function kinds.plot(land, _, row)
    local amount, kind = 20 + 2 * land.order[1].level, enemies.lands[land.id][3]
    row.param = land.id == 1 and 8031 or row.id
    row.dropList = guests[land.id] and {guests[land.id]} or {soldiers(kind, amount), soldiers(1101, amount)}
end
function kinds.switch(land, _, row)
    row.param, row.opens = 8032, {}
    for _, place in ipairs(land.buildings) do if place.hidden and place.kind == "simple" then row.opens[1] = land.id * 1000000 + place.number end end
end
function kinds.simple(_, place, row)  -- landmarks have some ore
    if not place.hidden then writer.table("worldmap/ore/" .. row.id, {{id = row.id, type = 3, recoverTime = 60, recoverAmount = 5}}) end
end
function kinds.portal(land, place, row) row.param, row.enemyDesc = land.id + (place.number == 40000 and 1 or -1), ways[place.number] end

-- Stories that are shown instead of a visit or a fight, in addition to those of the outposts.
local warnings = {[2020001] = {"arrivalCondition", 2051001}, [2020002] = {"arrivalCondition", 2020012}, [14090001] = {"occupyCondition", 2051019}}

local function box(land, i, treasure)
    local b, level = bounty(treasure.district.level), land.order[#land.order].level
    local style, price, drops = 0, 0, {currency(({coin, food, stone, iron})[(i - 1) % 4 + 1], 2 * b)}
    if treasure.contents == "last" then
        style, price, drops = 2, 2 * bounty(level), {item(174, 1), currency(crystal, bounty(level) / 2), currency(gold, 50)}
    elseif treasure.contents == "door" then
        style, drops = 1, {chronicles(land.id, 2), item(1001, 10), currency(coin, 6 * b)}
    elseif treasure.contents == "passage" then
        style, drops = 2, {currency(crystal, b / 2), item(1001, 5), item(2101, 1)}
    end
    local row = {style = style, costType = price > 0 and coin or 0, costValue = price}
    for k, drop in ipairs(drops) do row["droptype" .. k], row["dropparam" .. k], row["dropamount" .. k] = drop.type, drop.param, drop.amount end
    writer.table("worldmap/maptreasureconst/" .. land.id * 1000 + i, row)
end

return function(land, row)
    for _, outpost in ipairs(land.order) do
        local id = land.id * 1000000 + 51000 + outpost.number
        writer.text("config/worldmap/building/" .. id .. ".lua", plainTable({
            action = 10, arrivalCondition = outpost.story and id or 0, buildingtype = "outpost", dropId = 0, dropreward = 0, enemyDesc = troops, firstDropId = 0, id = id,
            isOpen = 0, monsterId = land.id * 10000 + 1000 + outpost.number, name = T(("守卫(%d级)"):format(outpost.level), ("Outpost (Lv.%d)"):format(outpost.level)), occupyCondition = 0,
            param = 0, preBuildId = 0, token = 0}))
        guards.outpost(land.id, outpost, outpost.opens == land.opened[#land.opened])
    end
    land.lairs = 0
    for _, place in ipairs(land.buildings) do if place.kind == "monster" then land.lairs = land.lairs + 1 end end
    for _, place in ipairs(land.buildings) do
        if place.kind ~= "outpost" then
            local building = {id = land.id * 1000000 + place.number, buildingtype = place.kind, name = nameOf(land, row, place), enemyDesc = descriptions[place.kind],
                isOpen = place.kind == "playerfort" and 1 or 0, occupyCondition = 0, arrivalCondition = 0, monsterId = 0, param = 0, action = 10}
            if kinds[place.kind] then kinds[place.kind](land, place, building) end
            local warning = warnings[building.id]
            if warning then building[warning[1]] = warning[2] end
            writer.table("worldmap/building/" .. building.id, building)
        end
    end
    for i, treasure in ipairs(land.treasures) do box(land, i, treasure) end
end
