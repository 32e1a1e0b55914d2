-- Costs of improving heroes: stars, skill slots, prices, experience and training.
local function currency(kind, value) return {type = 1, param = kind, value = value} end
local function item(id, value) return {type = 4, param = id, value = value} end
local Coin, SkillExp, Soldierium = 2, 7, 10

local list = require "herolist"

-- Copies of a hero needed for the next star. A copy with stars also counts for the copies that those stars needed.
local copies = {1, 1, 2, 2, 3, 3}

local function stars(write)
    local rows, open = {}, {}
    for quality = 1, 6 do
        for pos, star in ipairs(list.slots[quality]) do table.insert(open, {quality = quality, pos = pos, star = star}) end
        local value = 1
        for star = 0, list.maxStar[quality] do
            local top = star == list.maxStar[quality]
            table.insert(rows, {
                quality = quality, star = star, talentGrow = 1000 + 100 * star + 20 * star * (quality - 1),
                amount = top and 0 or copies[star + 1], costValue = value,
                playerlevel = top and 0 or 10 * (star + 1), crystalCost = top and 0 or 500 * quality * (star + 1),
                soldiers = star > 0 and 5 * star * quality or nil,
            })
            value = value + (copies[star + 1] or 0)
        end
    end
    write("hero/skillposopen", open)
    write("hero/herostarupgrade", rows)
end

-- Writes the prices of skill levels. Level 0 is the price for learning a skill. Learning it and every fifth level also cost a book.
local function skills(write)
    local rows, exclusive = {}, {}
    for quality = 1, 6 do
        for level = 0, 29 do
            table.insert(rows, {
                quality = quality, level = level, heroLv = math.max(1, 3 * level),
                costtype1 = 1, costparam1 = Coin, costvalue1 = 500 * quality * (level + 1),
                costtype2 = 1, costparam2 = SkillExp, costvalue2 = level == 0 and 0 or 4 * quality * level,
                book = level % 5 == 0 and 1 + math.floor(level / 10) or 0,
            })
            if level > 0 then
                table.insert(exclusive, {quality = quality, level = level, cost = {
                    currency(Soldierium, 20 * quality * level), item(148 + math.max(3, math.min(quality, 5)), 1 + math.floor(level / 3))}})
            end
        end
    end
    write("hero/skillupgrade", rows)
    write("hero/exskillupgrade", exclusive)
end

-- Writes the experience that heroes need at each level. Heroes of a higher quality need more.
local function experience(write)
    local exp = {}
    for quality = 1, 6 do
        exp[quality] = {}
        for level = 1, 99 do exp[quality][level] = math.floor((40 * level + 6 * level * level) * (4 + quality) / 5) end
    end
    write("heroexp/exp", exp)
    write("hero/heroaddexp", {{itemid = 197}, {itemid = 196}, {itemid = 195}})
end

local function training(write)
    local rows = {}
    for level = 1, 10 do
        table.insert(rows, {buildLv = level, queueAmt = 1 + math.floor(level / 3), exp = 10 + 5 * level, time = 60})
    end
    write("herotrain/herotrain", rows)
    write("herotrain/herotraincrash", {
        {times = 1, cost = 0, exptime = 3600}, {times = 2, cost = 20, exptime = 3600},
        {times = 4, cost = 40, exptime = 3600}, {times = 7, cost = 80, exptime = 3600}})
end

return function(write)
    stars(write)
    skills(write)
    experience(write)
    training(write)
end
