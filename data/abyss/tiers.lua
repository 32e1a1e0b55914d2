-- The abyss: twelve tiers of fifteen layers. The last tier has the same guards as the one before it.
-- Given: the tiers, and layers 1, 10 and 11 of each except for the guards' teams. The game server has copies of these (docs/data.md).
local enemies = require "enemies"

local ranks = {{"青铜", "Bronze"}, {"白银", "Silver"}, {"黄金", "Gold"}, {"铂金", "Platinum"}}
local steps = {"I", "II", "III"}
local honours = {3000, 9900, 18150, 23940, 35040, 43200, 58080, 69480, 89040, 104850, 130560, 151740}
local layers, honor, skillExp = 15, 11, 7
local function reward(currency, amount)
    return {{type = 1, param = currency, amount = amount, randamount = 0, const = true}}
end

-- The guards are the armies of the lands in turn. Each army is led by its land's ruler. Each layer gives its guards a different bonus. In the last
-- layer, one of the rulers has a strike skill.
local strikes = {70011, 70021, 70031}
local shares = {0.65, 0.8, 0.8, 0.8, 0.8, 0.8, 0.8, 0.8, 0.75, 0.6, 0.5}  -- factor for the number of soldiers, by tier
local function guards(tier) return tier == 1 and 2 or tier <= 3 and 3 or 4 end
-- Soldiers in each stack of the guards. Players need weeks of training for the last tiers.
local function strength(level, layer) return math.floor((20 + 5 * level) * (1 + layer * layer / 30)) end

local function team(tier, layer, slot, level)
    local strike = layer == layers and slot == guards(tier) and strikes[math.min(3, math.ceil(tier / 4))] or nil
    local army = enemies.ruler(2 * tier - 1 + (layer + slot) % 6, level, strike, math.floor(strength(level, layer) * shares[tier]))
    table.insert(army.hero.skills, {tmplId = enemies.bonusSkills[(layers * (tier - 1) + layer - 1) % #enemies.bonusSkills + 1], level = math.ceil(tier / 4)})
    army.name = T("深渊守卫", "Abyss Guard")
    return army
end

local function writeGuards(write, monsterId, tier, layer, level)
    local monster = {level = level}
    for slot = 1, 5 do
        local id = monsterId * 10 + slot
        monster["team" .. slot] = slot <= guards(tier) and id or 0
        if slot <= guards(tier) then write("combatteam/" .. id, team(tier, layer, slot, level)) end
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
