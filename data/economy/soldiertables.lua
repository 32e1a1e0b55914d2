-- Tables shared by all soldier types: prices of levels, carrying capacity, fight power.
local ranks = require "soldierranks"

-- The second currency in the price of a soldier level: {currency, amount}. The ranks use them in turn, so that each resource of the city is needed at
-- times.
local besides = {{3, 190}, {4, 290}, {5, 145}}

-- Shared price tables: 0 common, 2 elite, 3 rare types. A new rank also costs soldierium.
local function prices(grade)
    local rows = {}
    for level, step in ipairs(ranks) do
        local row = {lvTag = step.rank, lvSubTag = step.step}
        local next = ranks[level + 1]
        if next then
            local kind, amount = unpack(besides[(step.rank - 1) % #besides + 1])
            row[1] = {type = 1, param = 2, value = 185 * grade * level * level}
            row[2] = {type = 1, param = kind, value = amount * grade * level * level}
            if next.rank > step.rank then row[3] = {type = 1, param = 10, value = 10 * grade * step.rank} end
        end
        rows[level] = row
    end
    return rows
end

return function(write)
    write("soldier/upgradelevel", {[0] = prices(1), [2] = prices(2), [3] = prices(3)})

    local carry, power = {}, {}
    for level = 1, #ranks do
        -- a full team can carry about as much as its owner's city yields in two hours
        carry[level] = {level = level, carry = math.floor(5 + level / 4)}
        power[level] = {}
        for star = 0, 5 do power[level][star] = math.floor((0.6 + 0.04 * level + 0.002 * level * level) * (1 + 0.1 * star) * 100) / 100 end
    end
    write("soldier/soldiercarry", carry)
    write("soldier/fightpower", power)
    write("soldier/starpower", {[0] = 0, 10, 25, 45, 70, 100})
end
