-- Limits of alliances at each level, and the chests for a week's devotion.
local function currency(kind, amount) return {type = 1, param = kind, amount = amount} end
local function item(id, amount) return {type = 4, param = id, amount = amount} end
local gold, coin, iron, silver = 1, 2, 5, 13
local ticket = 174  -- an item that draws a hero

return function(write)
    local levels = {}
    for level = 1, 10 do
        levels[level] = {member = 25 + 5 * level, exp = 1000 * level * (level + 1), warDeclare = 1 + math.floor(level / 3), force = 200 * level}
        local function band(rank, share, more)
            local drops = {currency(silver, share * 50 * level), currency(coin, share * 1000 * level)}
            for _, drop in ipairs(more or {}) do table.insert(drops, drop) end
            return {rank = rank, dropList = drops}
        end
        write("guild/devotereward/" .. level, {
            band(1, 10, {currency(gold, 50 + 10 * level), item(ticket, 2)}), band(2, 8, {currency(gold, 30 + 5 * level), item(ticket, 1)}),
            band(4, 6, {currency(gold, 10 + 3 * level)}), band(11, 4, {currency(iron, 400 * level)}), band(21, 2),
        })
    end
    write("guild/guild", levels)
end
