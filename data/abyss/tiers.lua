-- Twelve tiers of fifteen layers. The last tier has the guards of the one before it.
local ranks = {{"青铜", "Bronze"}, {"白银", "Silver"}, {"黄金", "Gold"}, {"铂金", "Platinum"}}
local steps = {"I", "II", "III"}
local honours = {3000, 9900, 18150, 23940, 35040, 43200, 58080, 69480, 89040, 104850, 130560, 151740}
local layers, honor, skillExp = 15, 11, 7
local highestSoldier = 75
local function reward(currency, amount)
    return {{type = 1, param = currency, amount = amount, randamount = 0, const = true}}
end

-- Who guards: the hero, and the soldiers behind it. Teams of a layer follow one another in this order.
local heroes = {111, 221, 312, 421, 211, 451, 311, 411, 513, 514, 521, 611}
local troops = {{1101, 1104, 1102, 1103, 1201}, {1201, 1102, 1103, 1104, 1101}, {1104, 1103, 1101, 1201, 1102}}
local function guards(tier) return tier == 1 and 2 or tier <= 3 and 3 or 4 end
local function strength(level, layer) return math.floor((20 + 5 * level) * (1 + 0.05 * layer)) end  -- a lord of that level just wins

local function writeGuards(write, monsterId, tier, layer, level)
    local monster = {level = level}
    for slot = 1, 5 do
        local id = monsterId * 10 + slot
        monster["team" .. slot] = slot <= guards(tier) and id or 0
        if slot <= guards(tier) then
            local soldiers, star = {}, math.floor(tier / 3)
            for place = 1, math.min(5, 2 + math.ceil((tier + layer / 5) / 2)) do
                soldiers[place] = {tmplId = troops[(tier + layer + slot) % 3 + 1][place], level = math.min(highestSoldier, level), star = star, count = strength(level, layer), initpos = place}
            end
            local hero = heroes[(tier + layer + 3 * slot) % #heroes + 1]
            write("combatteam/" .. id, {
                name = T("深渊守卫", "Abyss Guard"), soldiers = soldiers, weapons = {},
                hero = {tmplId = hero, star = hero < 200 and 0 or star, level = level, soldiers = strength(level, layer), skills = {}}})
        end
    end
    write("worldmap/monster/" .. monsterId, monster)
end

return function(write)
    local tiers = {}
    for id, amount in ipairs(honours) do
        local rank, step = ranks[math.ceil(id / 3)], steps[(id - 1) % 3 + 1]
        tiers[id] = {
            id = id, name = T(rank[1] .. step .. "深渊", rank[2] .. " Abyss " .. step), warLevel = id + 1, icon = math.ceil(id / 3) + 1,
            dropId = 6620001 + id * 100, dropList = reward(honor, amount)}
        local rows, guardsOf = {}, math.min(id, #honours - 1)
        for layer = 1, layers do
            local level, amount = 13 + 6 * id + math.min(5, math.floor((layer - 1) * 5 / 9)), 10 + 10 * id + 5 * math.floor((layer - 1) / 2)
            local monsterId = 802000 + 1000 * guardsOf + layer
            rows[layer] = {
                abyssId = id, layer = layer, level = level, monsterId = monsterId, fieldId = 4, maxTime = 90,
                name = T(("%s%s%d层守卫"):format(rank[1], step, layer), ("%s %s, Layer %d Guards"):format(rank[2], step, layer)),
                dropId = 6599900 + id * 100 + layer, dropList = reward(skillExp, amount),
                quickDropId = 6609900 + id * 100 + layer, quickDropList = reward(skillExp, amount)}
            if id == guardsOf then writeGuards(write, monsterId, id, layer, level) end
        end
        write("abyss/abysslayer/" .. id, rows)
    end
    write("abyss/abyss", tiers)
end
